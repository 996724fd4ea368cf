import { useMemo } from 'react';
import { statRowLabels } from '../../../camp/levelUps';
import { buildStatBreakdown, getDisplayedStat } from '../../../camp/statBreakdown';
import type { Mercenary, RollKey } from '../../../people/types';
import { ConsumableIcon } from '../../../ui/ConsumableIcon';
import { healthColor } from '../../../ui/health';
import { StatBar } from '../../../ui/items/StatBar';
import { useCampLayout } from '../campLayout';
import { show, useCamp } from '../campState';

interface Attribute {
  readonly key: RollKey;
  /** Fills the bar. */
  readonly scale: number;
  readonly color?: string;
  readonly description: string;
}

const attributes: readonly Attribute[] = [
  { key: 'hp', scale: 120, description: '角色可承受的伤害。归零后将倒地濒死。' },
  {
    key: 'fatigue',
    scale: 150,
    color: 'var(--stamina-fill)',
    description: '决定可持续作战能力。技能、移动和装备负重都会消耗体力。',
  },
  { key: 'resolve', scale: 100, color: '#4c8468', description: '影响士气检定与恐惧抗性。越高越不容易溃逃。' },
  { key: 'initiative', scale: 160, description: '影响回合出手先后与部分技能效果。越高越容易抢先行动。' },
  { key: 'meleeSkill', scale: 100, description: '决定近战攻击命中率。数值越高，近战更稳定。' },
  { key: 'rangedSkill', scale: 100, description: '决定远程攻击命中率。弓弩与投掷武器主要受此影响。' },
  { key: 'meleeDefense', scale: 50, description: '降低敌方近战命中率。贴身缠斗时尤为关键。' },
  { key: 'rangedDefense', scale: 50, description: '降低敌方远程命中率。对抗弓弩火力时生存更高。' },
];

interface Props {
  readonly member: Mercenary;
}

/** His eight numbers as they count in battle. */
export function MemberStats({ member }: Props) {
  const isExplained = useCamp((camp) => camp.areModifiersShown);
  const { form, scale } = useCampLayout();
  const { statAdjustments } = useMemo(() => buildStatBreakdown(member), [member]);
  const isCompact = form === 'compact';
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
        {attributes.map(({ key, scale: maxPossible, color, description }) => (
          <StatBar
            key={key}
            label={statRowLabels[key]}
            val={key === 'hp' ? member.hp : getDisplayedStat(member, key)}
            maxPossible={maxPossible}
            stars={member.stars[key]}
            adjustments={statAdjustments[key]}
            description={description}
            colorBar={key === 'hp' ? healthColor(member.hp / member.maxHp) : color}
            dense={isCompact}
            compactFontScale={scale}
          />
        ))}
      </div>
    </section>
  );
}

const typeNames = { trait: '特质', perk: '专精', equipment: '装备' } as const;

/** All that changes them. */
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
