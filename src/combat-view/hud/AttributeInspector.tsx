/*
 * Lays out a modal sheet about one unit, in two columns on a compact landscape screen and in one
 * otherwise. The stat rows, states and perks arrive ready-made from the parent, which also owns
 * whether the summary of modifiers is open; traits and gear are read from the unit itself. The
 * stat rows are used twice: for the adjustment beside each bar, and for the summary that names
 * their sources. The only state kept here is the equipment slot whose details are open.
 */
import './inspector.css';
import { type CSSProperties, type ReactNode, useState } from 'react';
import { remainingFatigue } from '../../combat/engine/units';
import { moraleLabels } from '../../combat/rules/morale';
import type { CombatUnit } from '../../combat/types';
import { getTurnStartAp } from '../../data/creatures';
import { equipmentSlotLabels } from '../../data/items/labels';
import type { EquipmentSlot } from '../../data/items/types';
import type { Perk } from '../../data/perks';
import { findTraits } from '../../data/traits';
import { healthColor } from '../../ui/health';
import { EquipmentSlotButton } from '../../ui/items/EquipmentSlotButton';
import { TraitName } from '../../ui/TraitName';
import { ItemDetailCard } from '../../ui/items/ItemDetailCard';
import { StatBar } from '../../ui/items/StatBar';
import { statGuide } from '../../ui/items/statGuide';
import { CombatRosterMarkBadge } from './CombatRosterMarkBadge';
import { HudIcon } from './HudIcon';
import type { CombatStatKey, CombatStatRow } from './statRows';
import { type CombatStatusEntry, moraleStatusEntry, statusIcon } from './statuses';
import { rosterMarkOf, unitRoleLabel } from './unitFacts';

interface Props {
  readonly unit: CombatUnit;
  /**
   * Each row carries a base value, a current value and the sources behind it. A stat without a row
   * is still drawn, with no adjustment.
   */
  readonly statRows: readonly CombatStatRow[];
  readonly statuses: readonly CombatStatusEntry[];
  readonly perks: readonly Perk[];
  readonly isAttributeSummaryVisible: boolean;
  /**
   * Width of one column in CSS pixels, so the sheet asks for twice this when it has two.
   */
  readonly widthPx: number;
  /**
   * A fraction of the parent's height, not a percentage: 0.85 becomes a limit of 85%.
   */
  readonly maxHeightRatio: number;
  /**
   * Smallest width and height of the close button, in CSS pixels.
   */
  readonly touchTargetPx: number;
  readonly isCompactLandscape: boolean;
  /**
   * Called to ask for a change of isAttributeSummaryVisible. The parent must pass the new value
   * back, as no copy is held here.
   */
  readonly onToggleAttributeSummary: () => void;
  readonly onClose: () => void;
}

/** One of the player's own people in full: gear, numbers and what changes them, states, skills. */
export function AttributeInspector(props: Props) {
  const { unit, statRows, statuses, perks, isAttributeSummaryVisible, isCompactLandscape, onToggleAttributeSummary } = props;
  const columns = isCompactLandscape ? 2 : 1;
  // Dividing by 16 turns pixels into rem, so the sheet grows with the root font size. With 400 px
  // a column it is 25rem wide, or 50rem with two columns, but never wider than the parent less
  // 16px.
  const size: CSSProperties = {
    width: `min(${(columns * props.widthPx) / 16}rem, 100% - 16px)`,
    maxHeight: `${Math.round(props.maxHeightRatio * 100)}%`,
  };
  return (
    <section
      className="inspector panel mounted"
      role="dialog"
      aria-modal="true"
      aria-label="战斗人物详情"
      data-combat-touch-guard="attribute-inspector"
      data-testid="combat-attribute-inspector"
      data-columns={columns}
      style={size}
    >
      <Head unit={unit} touchTargetPx={props.touchTargetPx} onClose={props.onClose} />
      <div className="scroll">
        <section>
          <Traits ids={unit.traits} />
          <Gear key={unit.id} unit={unit} dense={isCompactLandscape} />
        </section>
        <section>
          <div className="heading">
            <h3>人物属性</h3>
            {!isCompactLandscape && <small className="label">点按属性名旁的 ? 可查看说明</small>}
            <button
              type="button"
              className="chip end"
              aria-expanded={isAttributeSummaryVisible}
              data-testid="combat-attribute-summary-toggle"
              onClick={onToggleAttributeSummary}
            >
              {isAttributeSummaryVisible ? '隐藏修正' : '查看修正'}
            </button>
          </div>
          <Attributes unit={unit} rows={statRows} dense={isCompactLandscape} />
          {isAttributeSummaryVisible && <Summary rows={statRows} />}
          <Chips title="当前状态" fallback="无特殊状态">
            {statuses.map((status) => (
              <span key={status.id} className="tag" data-tone={status.tone} title={status.label}>
                <HudIcon icon={statusIcon(status)} /> {status.label}
                {status.badge && ` ${status.badge}`}
              </span>
            ))}
          </Chips>
          {perks.length > 0 && (
            <Chips title="专精">
              {perks.map(({ id, name, description, icon }) => (
                <span key={id} className="tag" title={description}>
                  <HudIcon icon={icon} /> {name}
                </span>
              ))}
            </Chips>
          )}
        </section>
      </div>
    </section>
  );
}

/**
 * The side label is fixed text for the player's side, so this head suits only units of that side.
 * The maximum of action points is what the unit gets at the start of a turn, and the current
 * number may differ from it in either direction.
 */
const Head = ({ unit, touchTargetPx, onClose }: Pick<Props, 'unit' | 'touchTargetPx' | 'onClose'>) => (
  <header className="head">
    <div>
      <p className="who">
        <CombatRosterMarkBadge mark={rosterMarkOf(unit)} size="md" />
        <b data-testid="combat-attribute-inspector-unit-name">{unit.name}</b>
        <span className="side" data-side="ours">
          我方
        </span>
      </p>
      <p className="facts">
        {unitRoleLabel(unit)} · Lv.{unit.level} · <HudIcon icon={statusIcon(moraleStatusEntry(unit.morale))} />{' '}
        {moraleLabels[unit.morale]} ·{' '}
        <b className="warn">
          行动点 {unit.currentAP}/{getTurnStartAp(unit)}
        </b>
      </p>
    </div>
    <button
      type="button"
      className="btn quiet sign end"
      aria-label="关闭战斗人物详情"
      title="关闭"
      data-testid="combat-attribute-inspector-close"
      style={{ minWidth: touchTargetPx, minHeight: touchTargetPx }}
      onClick={onClose}
    >
      <i className="i i-close" />
    </button>
  </header>
);

/**
 * Draws nothing when no traits are found, so no empty line is left above the gear. Any type other
 * than 'positive' gets the debuff tone.
 */
function Traits({ ids }: { readonly ids: readonly string[] }) {
  const traits = findTraits(ids);
  if (traits.length === 0) return null;
  return (
    <p className="tags">
      {traits.map((trait) => (
        <span key={trait.id} className="tag" data-tone={trait.type === 'positive' ? 'buff' : 'debuff'} title={trait.description}>
          <TraitName trait={trait} />
        </span>
      ))}
    </p>
  );
}

/**
 * The order in which the slots are drawn. A slot left out of this list would not be shown, even
 * with an item in it.
 */
const slots: readonly EquipmentSlot[] = ['ammo', 'helmet', 'accessory', 'mainHand', 'armor', 'offHand'];

/** Gear can only be looked at here. Use the unit as `key`, so that another one starts with no item chosen. */
function Gear({ unit: { equipment }, dense }: { readonly unit: CombatUnit; readonly dense: boolean }) {
  const [chosen, setChosen] = useState<EquipmentSlot>();
  // The slot is remembered, not the item, so the details follow whatever the slot holds now and
  // close when it is empty. Empty slots get no click handler and therefore can't be chosen; a
  // second tap on the chosen slot clears it.
  const item = chosen && equipment[chosen];
  return (
    <>
      <div className="heading">
        <h3>当前装备</h3>
        <small className="label">点击装备查看详情</small>
      </div>
      <div className="gear">
        {slots.map((slot) => (
          <EquipmentSlotButton
            key={slot}
            label={equipmentSlotLabels[slot]}
            item={equipment[slot]}
            showSlotLabel
            dense={dense}
            isSelected={slot === chosen}
            onClick={equipment[slot] ? () => setChosen(slot === chosen ? undefined : slot) : undefined}
            testId={`combat-attribute-equipment-${slot}`}
          />
        ))}
      </div>
      {item && (
        <div className="well" data-testid="combat-attribute-equipment-detail">
          <div className="heading">
            <h3>装备详情</h3>
            <button type="button" className="btn quiet sign end" aria-label="关闭装备详情" onClick={() => setChosen(undefined)}>
              <i className="i i-close" />
            </button>
          </div>
          <ItemDetailCard
            item={item}
            dense={dense}
            interactionHint="战斗中仅可查看装备；更换、卸下和锁定装备请返回营地。"
            testId="combat-attribute-equipment-detail-content"
          />
        </div>
      )}
    </>
  );
}

/**
 * The key ties four sources together: the unit's stats, its stars, the guide's scale and
 * description, and the matching stat row. A new entry needs its key in all but the last. Health
 * and fatigue are missing here because they have bars of their own, drawn above these from current
 * values.
 */
const battleStats: readonly (readonly [key: CombatStatKey, label: string, color: string])[] = [
  ['resolve', '胆识', '#a855f7'],
  ['initiative', '当前先手', '#10b981'],
  ['meleeSkill', '近战命中', '#f59e0b'],
  ['rangedSkill', '远程命中', '#f97316'],
  ['meleeDefense', '近战防御', '#94a3b8'],
  ['rangedDefense', '远程防御', '#94a3b8'],
];

/** `statGuide` describes initiative as it counts outside a battle. */
const initiativeNow = '影响本场战斗的行动顺序；疲劳与趔趄会降低当前先手。';

interface AttributesProps {
  readonly unit: CombatUnit;
  readonly rows: readonly CombatStatRow[];
  readonly dense: boolean;
}

/**
 * Health and remaining fatigue show the current value, while the battle stats show the unit's own
 * number with the battle's change passed separately. Bar lengths are measured against the guide's
 * scale and not against the unit's maximum, which keeps units comparable. The health colour does
 * use the unit's maximum: 30 of 60 is coloured as 0.5, whatever the scale.
 */
function Attributes({ unit, rows, dense }: AttributesProps) {
  const { hp, maxHp, maxFatigue, stars, stats } = unit;
  const breath = remainingFatigue(unit);
  return (
    <div className="attributes">
      <StatBar
        label="生命值"
        val={hp}
        maxPossible={statGuide.hp.scale}
        stars={stars.hp}
        dense={dense}
        colorBar={healthColor(hp / maxHp)}
        description={`当前生命 ${hp}/${maxHp}。归零后将倒地濒死。`}
      />
      <StatBar
        label="剩余体力"
        val={breath}
        maxPossible={statGuide.fatigue.scale}
        stars={stars.fatigue}
        dense={dense}
        colorBar="var(--stamina-fill)"
        description={`当前剩余 ${breath}/${maxFatigue}。技能、移动和装备负重都会消耗体力。`}
      />
      {battleStats.map(([key, label, color]) => {
        const row = rows.find((row) => row.key === key);
        // Only the net difference is shown: a base of 60 and a current value of 50 give -10. Zero,
        // or a missing row, passes an empty list so that no adjustment of 0 appears.
        const change = row ? row.currentValue - row.baseValue : 0;
        return (
          <StatBar
            key={key}
            label={label}
            val={stats[key]}
            maxPossible={statGuide[key].scale}
            stars={stars[key]}
            adjustments={change === 0 ? [] : [{ label: '战斗修正', value: change }]}
            description={key === 'initiative' ? initiativeNow : statGuide[key].description}
            colorBar={color}
            dense={dense}
            testId={`combat-attribute-value-${key}`}
          />
        );
      })}
    </div>
  );
}

/**
 * Lists the sources behind each changed stat, where the bars above only give the net number.
 * Changes that cancel each other out are therefore still named here, although the bar shows no
 * adjustment.
 */
function Summary({ rows }: { readonly rows: readonly CombatStatRow[] }) {
  // The first source is treated as the starting value and isn't printed, so a row needs a second
  // one to count as changed. Three sources give a line with the last two.
  const changed = rows.filter(({ sources }) => sources.length > 1);
  return (
    <div className="well summary" data-testid="combat-attribute-summary">
      <h3>战斗属性修正</h3>
      {changed.map(({ key, label, currentValue, sources }) => (
        <p key={key}>
          {label} <b className="num">{currentValue}</b>
          <span className="label">{sources.slice(1).join(' · ')}</span>
        </p>
      ))}
      {changed.length === 0 && <p>当前没有额外的战斗属性修正。</p>}
      <p className="label">目标、武器、距离和遮挡等临场因素仍以攻击预览为准。</p>
    </div>
  );
}

interface ChipsProps {
  readonly title: string;
  readonly fallback?: string;
  /**
   * Has to be an array, as its length decides between the chips and the fallback. The states pass
   * a fallback for an empty list; the perks pass none, because their whole block is left out when
   * there are none.
   */
  readonly children: readonly ReactNode[];
}

const Chips = ({ title, fallback, children }: ChipsProps) => (
  <>
    <div className="heading">
      <h3>{title}</h3>
    </div>
    <p className="tags">{children.length > 0 ? children : <span className="label">{fallback}</span>}</p>
  </>
);
