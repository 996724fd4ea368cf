/*
 * Lets the player pick an unlocked blueprint on the left and forge from it on the right. The tab
 * holds the chosen id and the last forged item, while costs and permission are quoted again from
 * the party and the city's price modifier on each render. Forging goes through perform, and its
 * result travels back up to the tab through onForged. The right pane also shows the base item's
 * numbers, the socket odds and the affixes that may turn up.
 */
import { useState } from 'react';
import { affixPoolForRule, scaledAffixRange, type AffixDefinition, type AffixTag } from '../../../crafting/affixes';
import { forgeItem, getForgeQuote, listUnlockedBlueprints } from '../../../crafting/forge';
import { socketWeightsFor } from '../../../crafting/gems';
import { forgedAffixChanceByTier } from '../../../data/items/affixes';
import type { BlueprintDefinition } from '../../../data/items/blueprints';
import { equipmentTemplatesById } from '../../../data/items/catalogue';
import { itemTypeLabel, weaponClassLabel } from '../../../data/items/labels';
import type { ItemInstance, ItemTemplate } from '../../../data/items/types';
import { AffixList } from '../../../ui/items/AffixList';
import { ResourceAmount } from '../../../ui/ResourceIcon';
import { perform, useCity, useParty } from '../cityState';
import { Box, ItemRow, MaterialName, Need, Nothing, Outcome, Title } from './parts';
import { patternNumbers } from './patternNumbers';

export function ForgeTab() {
  const party = useParty();
  const { priceModifier } = useCity();
  const blueprints = listUnlockedBlueprints(party);
  const [chosenId, setChosenId] = useState<string | null>(null);
  // Kept here rather than in Blueprint so that the result stays visible while the player looks
  // through other blueprints.
  const [forged, setForged] = useState<ItemInstance | null>(null);
  // Only the id is stored, and the blueprint is looked up anew on each render. With no choice yet,
  // or an id no longer in the list, the first blueprint is used; with an empty list this is
  // undefined and both panes show their empty texts.
  const chosen = blueprints.find(({ id }) => id === chosenId) ?? blueprints[0];
  return (
    <>
      <section className="panel pane stock">
        <div className="scroll list">
          {blueprints.map(({ id, resultName, tier, baseTemplateId }) => (
            <ItemRow
              key={id}
              item={equipmentTemplatesById.get(baseTemplateId)!}
              name={resultName}
              rarity={tier}
              isChosen={id === chosen?.id}
              onChoose={() => setChosenId(id)}
            >
              <ResourceAmount id="gold">{getForgeQuote(party, id, priceModifier).fee}</ResourceAmount>
            </ItemRow>
          ))}
          {!chosen && <p className="nothing">暂无图谱</p>}
        </div>
      </section>
      {chosen ? <Blueprint blueprint={chosen} forged={forged} onForged={setForged} /> : <Nothing>请先选中图谱</Nothing>}
    </>
  );
}

interface BlueprintProps {
  readonly blueprint: BlueprintDefinition;
  /** The item that was forged last, even if after another blueprint. */
  readonly forged: ItemInstance | null;
  /**
   * Called only after a successful forging, so a failed one leaves the earlier result in place.
   */
  readonly onForged: (item: ItemInstance) => void;
}

/**
 * Shows one blueprint with its costs and the forge button. The quote decides whether the button
 * works, and its reason becomes the button's text when it does not.
 */
function Blueprint({ blueprint, forged, onForged }: BlueprintProps) {
  const { priceModifier } = useCity();
  const { fee, materials, canCraft, reason } = getForgeQuote(useParty(), blueprint.id, priceModifier);
  // The assertion relies on each blueprint naming a base template that exists in the catalogue;
  // the list in ForgeTab relies on the same.
  const pattern = equipmentTemplatesById.get(blueprint.baseTemplateId)!;
  const forge = () => {
    // The action works on the party and city that perform hands to it, not on the values captured
    // by this render, so the price modifier is read at the time of forging.
    const done = perform((party, city) => forgeItem(party, blueprint.id, city.priceModifier), '打造失败');
    // A falsy result means that nothing was forged; reading forgedItem without this check would
    // then throw.
    if (done) onForged(done.forgedItem);
  };
  return (
    <section className="panel pane sheet work">
      <Title item={pattern} name={blueprint.resultName} rarity={blueprint.tier}>
        <span className="label end">
          工费 <ResourceAmount id="gold">{fee}</ResourceAmount>
        </span>
      </Title>
      <div className="scroll">
        <Box title="材料">
          {materials.map(({ materialId, owned, required }) => (
            <Need key={materialId} owned={owned} required={required}>
              <MaterialName id={materialId} />
            </Need>
          ))}
        </Box>
        <Pattern pattern={pattern} blueprint={blueprint} />
        {blueprint.affixCount > 0 && <AffixPool blueprint={blueprint} />}
        {forged && <Forged key={forged.id} item={forged} />}
      </div>
      <footer className="deed">
        <button type="button" className="btn main" disabled={!canCraft} onClick={forge}>
          {canCraft ? '打 造' : reason}
        </button>
      </footer>
    </section>
  );
}

interface PatternProps {
  readonly pattern: ItemTemplate;
  readonly blueprint: BlueprintDefinition;
}

/** The details of the plain item on which a blueprint is based. */
function Pattern({ pattern, blueprint: { tier } }: PatternProps) {
  const { type, value, weight, description } = pattern;
  const weaponClass = weaponClassLabel(pattern);
  // weaponClass may be empty, and then its entry is falsy and is filtered out before joining, so
  // no stray separator appears. The socket odds further down use the position in the weights as
  // the number of sockets: weights of 60, 30 and 10 would read 0槽 60% · 1槽 30% · 2槽 10%.
  const facts = [itemTypeLabel(type), weaponClass && `类别 ${weaponClass}`, `价值 ${value}`, `负重 ${weight}`];
  return (
    <Box title="详情">
      <p>{facts.filter(Boolean).join(' · ')}</p>
      <p className="tale">「{description}」</p>
      <p className="label">
        宝石槽概率：
        {socketWeightsFor('FORGED', tier)
          .map((weight, count) => `${count}槽 ${weight}%`)
          .join(' · ')}
      </p>
      <ul className="numbers">
        {patternNumbers(pattern).map(({ label, value, tone }, place) => (
          <li key={place}>
            {label} <b data-tone={tone}>{value}</b>
          </li>
        ))}
      </ul>
    </Box>
  );
}

/**
 * The position in this list is the sort rank in the affix pool. A tag left out would get -1 from
 * indexOf and come before the others.
 */
const tagOrder: readonly AffixTag[] = ['offense', 'defense', 'utility'];

/**
 * Each difference of 0 is falsy and hands over to the next test: first the tag, then the higher
 * weight, then the name in Chinese collation. Two offense affixes of weights 10 and 40 therefore
 * appear with 40 first.
 */
const byKindAndWeight = (a: AffixDefinition, b: AffixDefinition): number =>
  tagOrder.indexOf(a.tag) - tagOrder.indexOf(b.tag) || b.weight - a.weight || a.name.localeCompare(b.name, 'zh-CN');

/**
 * Gives the values an affix can roll under this blueprint, after scaling by its multiplier.
 */
function rangeOf({ type, valueMin, valueMax }: AffixDefinition, multiplier: number): string {
  const unit = type === 'percent' ? '%' : '';
  const range = scaledAffixRange(valueMin, valueMax, multiplier);
  // The Set drops a repeated end, so a fixed value is shown once: a percent affix with 3 and 5
  // reads +3% ~ +5%, and with 4 and 4 just +4%.
  return [...new Set(range)].map((value) => `+${value}${unit}`).join(' ~ ');
}

/** The affixes that a forged item may get. Those that the band has never had are shown as `???`. */
function AffixPool({ blueprint }: { readonly blueprint: BlueprintDefinition }) {
  // A party without this list counts as having discovered nothing, so the whole pool reads ???.
  // Hidden affixes keep their sorted place and still show how many there are.
  const { discoveredAffixIds = [] } = useParty();
  // The table holds fractions, so 0.35 becomes 35. A tier without an entry counts as 0%. This is
  // the chance for each slot, not for the item as a whole.
  const chance = Math.round(100 * (forgedAffixChanceByTier.get(blueprint.tier) ?? 0));
  return (
    <Box title="随机词条池" note={`每个词条位 ${chance}% · 最多 ${blueprint.affixCount} 条`}>
      <ul className="pool">
        {affixPoolForRule(blueprint)
          .sort(byKindAndWeight)
          .map((affix) => (
            <li key={affix.id}>
              {discoveredAffixIds.includes(affix.id) ? (
                <>
                  {affix.name} <b className="end">{rangeOf(affix, blueprint.affixValueMultiplier)}</b>
                </>
              ) : (
                '???'
              )}
            </li>
          ))}
      </ul>
    </Box>
  );
}

/**
 * Blueprint keys this by the item's id, so forging again mounts a new one instead of updating the
 * old, even when both items look alike.
 */
function Forged({ item }: { readonly item: ItemInstance }) {
  // Missing sockets and affixes count as none. The text for no affixes needs both the main affix
  // and the random ones to be absent.
  const { name, rarity, socketCount = 0, damage, mainAffix, affixes = [] } = item;
  return (
    <Outcome title="成品">
      <p className="name" data-rarity={rarity}>
        {name}
      </p>
      {socketCount > 0 && <p>宝石槽：{socketCount} 个（初始为空）</p>}
      {damage && <p>伤害 {damage.join(' - ')}</p>}
      {mainAffix || affixes.length > 0 ? (
        <AffixList mainAffix={mainAffix} affixes={affixes} compact />
      ) : (
        <p className="label">本次未获得词条</p>
      )}
    </Outcome>
  );
}
