/*
 * Lets the player choose a smelting recipe and how many times to run it, then shows what came out.
 * The tab owns the chosen id and the last result; the wanted count belongs to the recipe pane and
 * starts again with each recipe. Every cost, yield and limit comes from getRefineQuote, asked
 * first for the limit and then for the count in use. Refining runs through perform, and a
 * successful result is passed up with the recipe's label.
 */
import { useState } from 'react';
import {
  getEnabledSmeltingRecipes,
  getRefineQuote,
  refineMaterials,
  type RefineResult,
  type SmeltingRecipe,
} from '../../../crafting/refine';
import { clamp } from '../../../data/numbers';
import { ResourceAmount, ResourceIcon } from '../../../ui/ResourceIcon';
import { perform, useParty } from '../cityState';
import { Box, MaterialName, materialName, MaterialIcon, Need, Nothing, Outcome, Title, Yield } from './parts';

/**
 * The label is stored with the result because the result stays on screen after another recipe is
 * chosen, when the current recipe's label would be the wrong one.
 */
interface Refined extends RefineResult {
  readonly label: string;
}

export function RefineTab() {
  const party = useParty();
  const recipes = getEnabledSmeltingRecipes();
  const [chosenId, setChosenId] = useState<string | null>(null);
  // Lives above Recipe, which is keyed by recipe id and loses its own state on each change of
  // recipe.
  const [refined, setRefined] = useState<Refined | null>(null);
  // Before any choice, or if the stored id is not among the enabled recipes, the first one is
  // used. It is undefined only when no recipe is enabled.
  const chosen = recipes.find(({ recipeId }) => recipeId === chosenId) ?? recipes[0];
  return (
    <>
      <section className="panel pane stock">
        <div className="scroll list">
          {recipes.map((recipe) => (
            <button
              key={recipe.recipeId}
              type="button"
              className="row"
              aria-current={recipe === chosen}
              onClick={() => setChosenId(recipe.recipeId)}
            >
              <MaterialIcon id={recipe.toMaterialId} />
              <span className="who">
                <b className={getRefineQuote(party, recipe.recipeId).canRefine ? 'warn' : 'label'}>{recipe.label}</b>
                <small className="label">
                  {materialName(recipe.fromMaterialId)} x{recipe.fromQty} → {materialName(recipe.toMaterialId)} x{recipe.toQty}
                </small>
              </span>
              <ResourceAmount id="gold" className="end">
                {recipe.goldCost}
              </ResourceAmount>
            </button>
          ))}
          {!chosen && <p className="nothing">暂无熔炼配方</p>}
        </div>
      </section>
      {chosen ? (
        <Recipe key={chosen.recipeId} recipe={chosen} refined={refined} onRefined={setRefined} />
      ) : (
        <Nothing>请先选中熔炼配方</Nothing>
      )}
    </>
  );
}

interface RecipeProps {
  readonly recipe: SmeltingRecipe;
  readonly refined: Refined | null;
  readonly onRefined: (refined: Refined) => void;
}

/**
 * Shows the costs, the yield and the count slider for one recipe. The key set by RefineTab makes a
 * change of recipe mount this anew, so the count goes back to 1.
 */
function Recipe({ recipe: { recipeId, label }, refined, onRefined }: RecipeProps) {
  const party = useParty();
  // What the slider was last set to, not what will be refined; the limit is applied below.
  const [wanted, setWanted] = useState(1);
  // Asked without a count, just to learn the limit. With a limit of 0 the slider runs from 0 to 1,
  // stands at 0 and is disabled; with a limit of 1 it is disabled too, as there is nothing to
  // choose.
  const { maxRefineCount: max } = getRefineQuote(party, recipeId);
  // The limit can shrink after refining, so the count is fitted to it on every render: 8 wanted
  // with a limit of 5 gives 5, and 2 once the limit is 2. A limit of 0 needs its own case, since
  // the lower bound of 1 would otherwise allow a refining that cannot be paid for.
  const count = max > 0 ? clamp(wanted, 1, max) : 0;
  // The second quote is for the fitted count, so the totals, the reason and the button all speak
  // of the same number of runs.
  const quote = getRefineQuote(party, recipeId, count);
  const { fromMaterial, toMaterial, fromOwned, totalFromQty, totalToQty, totalGoldCost, canRefine, reason } = quote;
  const refine = () => {
    // Uses the party that perform passes in, but the count shown on the button when it was
    // pressed.
    const done = perform((now) => refineMaterials(now, recipeId, count), '熔炼失败');
    // A failed refining leaves the earlier result on screen. The label is added here because this
    // is the last place that knows which recipe was run.
    if (done) onRefined({ ...done, label });
  };
  return (
    <section className="panel pane sheet work">
      <Title item={toMaterial} name={label} rarity={toMaterial.materialTier ?? toMaterial.rarity} />
      <div className="scroll">
        <Box title="消耗">
          <Need owned={fromOwned} required={totalFromQty}>
            <MaterialName id={fromMaterial.id} />
          </Need>
          <Need owned={party.gold} required={totalGoldCost}>
            <span>
              <ResourceIcon id="gold" decorative /> 金币
            </span>
          </Need>
        </Box>
        <Box title="产出">
          <p className="need">
            <MaterialName id={toMaterial.id} />
            <b className="num">x{totalToQty}</b>
          </p>
          <p className="tale">「{toMaterial.description}」</p>
        </Box>
        {refined && (
          <Outcome
            key={refined.materialItem.id}
            title={`本次获得 · ${refined.label}${refined.refineCount > 1 ? ` x${refined.refineCount}次` : ''}`}
          >
            <Yield items={[refined.materialItem]} />
          </Outcome>
        )}
        {!canRefine && reason && <p className="warning">{reason}</p>}
      </div>
      <footer className="deed refining">
        <label className="times">
          次数 <b className={`num ${count > 0 ? 'good' : ''}`}>x{count}</b>
          <input
            type="range"
            className="range"
            aria-label="熔炼次数"
            min={Math.min(1, max)}
            max={Math.max(1, max)}
            value={count}
            disabled={max <= 1}
            onChange={({ target }) => setWanted(target.valueAsNumber)}
          />
          <small className="label">最多 {max} 次</small>
        </label>
        <button type="button" className="btn main" disabled={!canRefine || count === 0} onClick={refine}>
          {!canRefine || count === 0 ? '无法熔炼' : count > 1 ? `熔 炼 x${count}` : '熔 炼'}
        </button>
      </footer>
    </section>
  );
}
