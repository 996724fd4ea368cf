/*
 * Crafts a gem from two materials that the player picks by hand or takes from a known recipe. The
 * pair is what both the quote and the crafting work from; choosing a recipe only fills it, and
 * changing a material by hand takes the mark off the recipe. The quote already contains the recipe
 * of an untried pair, so the result is named only when the party's discoveries include its key.
 * The gem made last stays on view below the bench until another replaces it.
 */
import './gems.css';
import { useState } from 'react';
import { craftGem, gemMaterialCount, gemRecipeKey, getGemCraftQuote } from '../../../crafting/gemCrafting';
import {
  formatGemEffectValue,
  gemDisplayName,
  gemMaterials,
  gemMaterialsById,
  gemRecipes,
  gemsById,
  gemSlotLabel,
} from '../../../crafting/gems';
import type { GemInstance } from '../../../data/items/types';
import { Dialog } from '../../../ui/Dialog';
import { GemMaterialIcon } from '../../../ui/items/ItemIcon';
import { perform, useCity, useParty } from '../cityState';

type Pair = readonly [first: string, second: string];

/** Makes a gem of two materials. The result of a pair is unknown until the band has tried it. */
export function GemWorkshopTab() {
  const party = useParty();
  const { priceModifier } = useCity();
  const [pair, setPair] = useState<Pair>(['', '']);
  /** Null while the player chooses the materials himself. */
  const [recipeId, setRecipeId] = useState<string | null>(null);
  // The place of the material being chosen, or null while the picker is closed. Compare it with
  // null, because place 0 is falsy.
  const [picking, setPicking] = useState<0 | 1 | null>(null);
  // Its id is the key of the card below, so each new gem mounts a fresh card instead of altering
  // the old one.
  const [made, setMade] = useState<GemInstance | null>(null);

  // The keys stored in the party must be built in the same way as gemRecipeKey builds them, or a
  // discovered recipe would still look unknown.
  const isKnown = (key: string) => party.discoveredGemRecipeKeys.includes(key);
  // Filtered from the full table, so the list follows the table's order and not that of discovery.
  const known = gemRecipes.filter(({ materialA, materialB }) => isKnown(gemRecipeKey(materialA, materialB)));
  // The city's price modifier is part of the quote. When there is no quote, the bench shows a fee
  // of 0 and the button is disabled.
  const quote = getGemCraftQuote(party, ...pair, priceModifier);
  // Without the second test the bench would give away the result before the first attempt. While
  // this is undefined the result reads as an unknown gem.
  const gem = quote && isKnown(gemRecipeKey(...pair)) ? gemsById.get(quote.recipe.gemId) : undefined;

  // Sets both together, so that the marked recipe and the materials on the bench cannot drift
  // apart.
  const choose = (id: string | null, next: Pair) => {
    setRecipeId(id);
    setPair(next);
  };
  // Inside perform the party and city are read from the store at the click; only the pair comes
  // from the render.
  const craft = () => {
    const done = perform((now, city) => {
      const crafted = craftGem(now, ...pair, city.priceModifier);
      // The spread keeps the gem beside the next party. Since perform returns the very object it
      // was given, the gem can be read from its result below.
      return { ...crafted, message: describe(crafted.gem, crafted.firstDiscovery) };
    }, '宝石制作失败');
    // After a refusal this is null, and the gem made before stays on view.
    if (done) setMade(done.gem);
  };

  return (
    <div className="panes workshop">
      <section className="panel pane recipes">
        <header className="head">
          <h2>配方</h2>
          <span className="end label">已知 {known.length}</span>
        </header>
        <div className="scroll list">
          <button type="button" className="row" aria-current={recipeId === null} onClick={() => choose(null, ['', ''])}>
            自由配制
          </button>
          {known.map((recipe) => (
            <button
              key={recipe.recipeId}
              type="button"
              className="row"
              aria-current={recipe.recipeId === recipeId}
              onClick={() => choose(recipe.recipeId, [recipe.materialA, recipe.materialB])}
            >
              <GemMaterialIcon gemId={recipe.gemId} />
              <span className="who">
                <b>{gemsById.get(recipe.gemId)?.name ?? recipe.gemId}</b>
                <small className="label">{gemsById.get(recipe.gemId)?.description}</small>
              </span>
            </button>
          ))}
        </div>
      </section>
      <section className="panel pane sheet bench">
        <div className="scroll">
          <div className="pair">
            {pair.map((materialId, place) => (
              <button
                key={place}
                type="button"
                className="well material"
                aria-label={`选择第${place + 1}份材料`}
                onClick={() => setPicking(place as 0 | 1)}
              >
                {materialId ? <Material id={materialId} /> : <span className="label">点击选材</span>}
              </button>
            ))}
          </div>
          <div className="well result">
            {gem && <GemMaterialIcon gemId={gem.id} />}
            <span className="who">
              <small className="label">配制结果</small>
              <b>{gem?.name ?? '未知宝石'}</b>
              {gem && <small>{gem.description}</small>}
            </span>
            <span className="end fee">
              <small className="label">工费</small>
              <b>{quote?.fee ?? 0} 金</b>
            </span>
          </div>
          {quote?.reason && <p className="warning">⚠ {quote.reason}</p>}
          {made && <Made key={made.id} gem={made} />}
        </div>
        <footer className="deed">
          <button type="button" className="btn main" disabled={!quote?.canCraft} onClick={craft}>
            配 制
          </button>
        </footer>
      </section>
      {picking !== null && (
        <MaterialPicker
          onClose={() => setPicking(null)}
          onPick={(materialId) => {
            // The other place keeps its material: for the pair A and B, a new C at place 0 gives C
            // and B. The recipe mark is cleared even if the new pair matches a known recipe.
            choose(null, picking === 0 ? [materialId, pair[1]] : [pair[0], materialId]);
            setPicking(null);
          }}
        />
      )}
    </div>
  );
}

/**
 * For a gem missing from the table the description is left out, since join writes undefined as
 * empty text. The caller chooses the separator: none in the message, a space on the card.
 */
const effectOf = ({ gemId, value }: GemInstance, between: string): string =>
  [gemsById.get(gemId)?.description, formatGemEffectValue(gemId, value)].join(between);

/**
 * The text for the player after crafting; a first success is announced as a discovered recipe.
 */
const describe = (gem: GemInstance, isFirst: boolean): string =>
  `${isFirst ? '发现配方' : '制成'}：${gemDisplayName(gem)}，${effectOf(gem, '')}`;

/**
 * Reads the party itself, so the count follows each craft both on the bench and in the picker. A
 * count of 0 is marked bad but does not prevent picking.
 */
function Material({ id }: { readonly id: string }) {
  const count = gemMaterialCount(useParty(), id);
  return (
    <>
      <GemMaterialIcon materialId={id} />
      <b>{gemMaterialsById.get(id)?.name ?? id}</b>
      <small className={count > 0 ? 'good' : 'bad'}>持有 {count}</small>
    </>
  );
}

const Made = ({ gem }: { readonly gem: GemInstance }) => (
  <article className="well made" data-quality={gem.qualityId}>
    <GemMaterialIcon gemId={gem.gemId} />
    <span className="who">
      <b>{gemDisplayName(gem)}</b>
      <small>{effectOf(gem, ' ')}</small>
      <small className="label">适用：{gemSlotLabel(gem.gemId)}</small>
    </span>
  </article>
);

interface PickerProps {
  readonly onClose: () => void;
  readonly onPick: (materialId: string) => void;
}

/**
 * Offers every material of the table, held or not, and leaves it to the quote to say whether the
 * pair can be crafted. It does not close itself after a pick; the parent's onPick does that.
 */
const MaterialPicker = ({ onClose, onPick }: PickerProps) => (
  <Dialog
    title="选择材料"
    label="选择宝石材料"
    onDismiss={onClose}
    className="picker"
    actions={
      <button type="button" className="btn quiet" onClick={onClose}>
        关闭
      </button>
    }
  >
    <div className="choices">
      {gemMaterials.map(({ id }) => (
        <button key={id} type="button" className="well material" onClick={() => onPick(id)}>
          <Material id={id} />
        </button>
      ))}
    </div>
  </Dialog>
);
