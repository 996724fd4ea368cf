/*
 * Builds the body of a recruit's sheet: a suggested role with a verdict on the stats, the traits,
 * one bar per stat, the perks of the background and the story. Everything is derived from the one
 * recruit on each render; nothing here holds state or changes the game. Traits and perks are both
 * turned into word objects, so that one component can show and explain them.
 */
import { recommendRecruitRole } from '../../city/recruitRoles';
import { getBackgroundPerkGroups, perksById, type PerkGroup } from '../../data/perks';
import { findTraits } from '../../data/traits';
import { getValuationStat, personStats } from '../../people/mercenary';
import { assessRecruitStats } from '../../people/recruits';
import type { Mercenary, ValuationKey } from '../../people/types';
import { StatBar } from '../../ui/items/StatBar';
import { TraitName } from '../../ui/TraitName';
import { ExplainedWords } from './ExplainedWords';

/**
 * Turns the tone of the verdict into a CSS class; a neutral one looks like an ordinary label.
 */
const tones = { positive: 'good', negative: 'bad', neutral: 'label' } as const;

/** The recommended role, traits, stats, perks and story of a recruit. */
export function RecruitDetail({ recruit }: { readonly recruit: Mercenary }) {
  const role = recommendRecruitRole(recruit);
  const { label, tone } = assessRecruitStats(recruit);
  return (
    <div className="scroll candidate">
      <p className="role">
        <b>推荐定位：{role.label}</b> <span className="label">· {role.reason}</span>{' '}
        <span className={`mark ${tones[tone]}`}>{label}</span>
      </p>
      <ExplainedWords words={traitWords(recruit)} />
      <div className="stats">
        {personStats.map(({ stat, roll }) => (
          <StatBar key={stat} {...measures[stat]} val={getValuationStat(recruit, stat)} stars={recruit.stars[roll]} />
        ))}
      </div>
      <Gifts recruit={recruit} />
      <section>
        <h3 className="label">身世</h3>
        <p className="tale">“{recruit.backgroundStory}”</p>
      </section>
    </div>
  );
}

/**
 * The top of each bar's scale differs by stat: 50 points are the whole scale of melee defense but
 * only half of that of melee skill. The Record type demands a row for every valuation stat, so a
 * new one fails to compile until it is added here.
 */
const measures: Readonly<
  Record<ValuationKey, { readonly label: string; readonly maxPossible: number; readonly colorBar?: string }>
> = {
  maxHp: { label: '生命', maxPossible: 120, colorBar: 'var(--health)' },
  maxFatigue: { label: '体力', maxPossible: 140, colorBar: 'var(--stamina-fill)' },
  resolve: { label: '胆识', maxPossible: 80 },
  initiative: { label: '先手', maxPossible: 160 },
  meleeSkill: { label: '近战命中', maxPossible: 100 },
  rangedSkill: { label: '远程命中', maxPossible: 100 },
  meleeDefense: { label: '近战防御', maxPossible: 50 },
  rangedDefense: { label: '远程防御', maxPossible: 50 },
};

/**
 * The spread comes first, so that the rendered name and the tone win over the trait's own keys.
 * Every type other than positive is toned as bad.
 */
const traitWords = ({ traits }: Mercenary) =>
  findTraits(traits).map((trait) => ({
    ...trait,
    name: <TraitName trait={trait} />,
    tone: trait.type === 'positive' ? ('good' as const) : ('bad' as const),
  }));

/**
 * An id without a perk becomes an empty array, which flatMap drops. Places are counted after that,
 * so if the base perk is missing, the advanced one stands at 0 and carries the group's name.
 */
const giftWords = ({ name, basePerkId, advancedPerkId }: PerkGroup) =>
  [basePerkId, advancedPerkId]
    .flatMap((id) => perksById.get(id) ?? [])
    .map((perk, place) => ({ ...perk, heading: place === 0 ? `${name}：` : undefined }));

function Gifts({ recruit }: { readonly recruit: Mercenary }) {
  // A background without perk groups gets no section at all, not even the heading.
  const groups = getBackgroundPerkGroups(recruit);
  if (!groups) return null;
  return (
    <section>
      <h3 className="label">出身专长 · 每项需学习，公共训练均可学习</h3>
      <ExplainedWords words={[groups.primary, groups.secondary].flatMap(giftWords)} />
    </section>
  );
}
