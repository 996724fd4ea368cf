/*
 * Shows a member's stats as bars and, in a separate section, the sources that modify them. Both
 * parts draw on `buildStatBreakdown`: the bars take its adjustments per stat, the list its summary
 * entries. The header's button flips `areModifiersShown` in the shared camp state, so whoever lays
 * out the sheet can show or hide the list.
 */
import { useMemo } from 'react';
import { statRowLabels } from '../../../camp/levelUps';
import { buildStatBreakdown, getDisplayedStat } from '../../../camp/statBreakdown';
import { levelUpStatKeys } from '../../../people/mercenary';
import type { Mercenary, RollKey } from '../../../people/types';
import { ConsumableIcon } from '../../../ui/ConsumableIcon';
import { healthColor } from '../../../ui/health';
import { StatBar } from '../../../ui/items/StatBar';
import { statGuide } from '../../../ui/items/statGuide';
import { useCampLayout } from '../campLayout';
import { show, useCamp } from '../campState';

/**
 * Stats without an entry pass `undefined` and leave the colour to `StatBar`. Health has none
 * because its colour changes with its level.
 */
const colors: Readonly<Partial<Record<RollKey, string>>> = { fatigue: 'var(--stamina-fill)', resolve: '#4c8468' };

interface Props {
  readonly member: Mercenary;
}

/** The eight stats as they count in battle. */
export function MemberStats({ member }: Props) {
  const isExplained = useCamp((camp) => camp.areModifiersShown);
  const { form, scale } = useCampLayout();
  // The breakdown is rebuilt only when `member` is another object. A member changed in place would
  // keep showing the old adjustments.
  const { statAdjustments } = useMemo(() => buildStatBreakdown(member), [member]);
  const isCompact = form === 'compact';
  // Health is the exception among the bars: it shows the current `hp` and not a displayed stat,
  // and takes its colour from the share left, so 30 of 60 gives `healthColor(0.5)`. The bar's
  // length is still measured against the guide's scale, not against `maxHp`.
  return (
    <section className="attributes">
      <header>
        <h3>人物属性</h3>
        {!isCompact && <small className="label">点按属性名旁的 ? 可查看说明</small>}
        <button
          type="button"
          className="btn quiet end"
          aria-expanded={isExplained}
          onClick={() => show({ areModifiersShown: !isExplained })}
        >
          {isExplained ? '隐藏修正' : '查看修正'}
        </button>
      </header>
      <div className="bars">
        {levelUpStatKeys.map((key) => (
          <StatBar
            key={key}
            label={statRowLabels[key]}
            val={key === 'hp' ? member.hp : getDisplayedStat(member, key)}
            maxPossible={statGuide[key].scale}
            stars={member.stars[key]}
            adjustments={statAdjustments[key]}
            description={statGuide[key].description}
            colorBar={key === 'hp' ? healthColor(member.hp / member.maxHp) : colors[key]}
            dense={isCompact}
            compactFontScale={scale}
          />
        ))}
      </div>
    </section>
  );
}

/**
 * A new type of modifier needs a name here, or its badge has no text to show.
 */
const typeNames = { trait: '特质', perk: '专精', equipment: '装备' } as const;

/** Lists what modifies the stats. */
export function Modifiers({ member }: Props) {
  const { form } = useCampLayout();
  const entries = useMemo(() => buildStatBreakdown(member).summaryEntries, [member]);
  return (
    <section className="modifiers">
      <h3>属性修正总览</h3>
      {form !== 'compact' && <small className="label">属性条已计入可直接结算的战斗修正，条件效果统一列在这里</small>}
      {entries.length === 0 && <p>当前没有额外的属性修正来源。</p>}
      {entries.map(({ id, iconId, type, name, timing, details }) => (
        <article key={id} className="well">
          <header>
            {iconId && <ConsumableIcon templateId={iconId} name={name} />}
            <span className="badge" data-type={type}>
              {typeNames[type]}
            </span>
            <b>{name}</b>
            <small className="label end">{timing}</small>
          </header>
          <p>{details.join(' · ')}</p>
        </article>
      ))}
    </section>
  );
}
