/*
 * Picks one hex from the battle and UI state and describes it in sections: attack odds, terrain,
 * the unit there and the cost of moving. The attack and move sections need an active unit on the
 * player's turn; terrain and unit facts are shown on other turns too. Each section works out its
 * own facts from the state and may draw nothing.
 */
import './hexBox.css';
import type { ReactNode } from 'react';
import { isPlayerTurn } from '../../combat/engine/turnOrder';
import { activeUnit, findUnit, isUnitInPlay } from '../../combat/engine/units';
import { findUnitAtHex } from '../../combat/rules/footprint';
import { cellAt, hexKey } from '../../combat/rules/hex';
import { hasPerk } from '../../combat/rules/perkEffects';
import { checkZocAtPosition } from '../../combat/rules/zoneOfControl';
import { isSelfAbility } from '../../combat/skills/dispatch';
import type { CombatState, CombatUnit, Hex } from '../../combat/types';
import type { Ability } from '../../data/abilities';
import type { BattleUi } from '../battleUi';
import { inspectUnit } from '../orders';
import { type AttackPreview, previewAttack } from '../previewAttack';
import { movePreview, previewHex, visibleHexes } from '../selection';
import { useBattle, useBattleUi, useBattleView } from '../useBattle';
import { iconOrDefault } from './AbilityPicture';
import { HexBox } from './HexBox';
import { describeCell, hitFormula, shieldSplitText } from './hexFacts';
import { hitNotes } from './hitBreakdown';
import { HudIcon } from './HudIcon';
import { unitWeaponName } from './unitFacts';
import { UnitHoverDetails } from './UnitHoverDetails';

/** With a mouse: everything about the hex under it, or about the unit that a click has pinned. */
export function HexTooltip() {
  const state = useBattle((state) => state);
  const ui = useBattleUi((ui) => ui);
  const hex = tooltipHex(state, ui);
  // The visibility test guards the whole box. Units are looked up in the full battle state, so
  // without it the box would also describe a unit standing on a hex out of sight.
  return hex && visibleHexes(state).has(hexKey(hex)) ? <Box state={state} ui={ui} hex={hex} /> : null;
}

interface BoxProps {
  readonly state: CombatState;
  readonly ui: BattleUi;
  readonly hex: Hex;
}

const places = ['right', 'left'];

function Box({ state, ui, hex }: BoxProps) {
  const view = useBattleView();
  // Undefined outside the player's turn, which removes the attack and move sections and also keeps
  // the character sheet from being opened.
  const actor = isPlayerTurn(state) ? activeUnit(state) : undefined;
  const unit = findUnitAtHex(state.units, hex);
  // Goes both to the box and to the unit details, and the two must agree: a box that lets taps
  // through to the board couldn't take a tap on the button inside it. Scenario units are left out
  // even though they are on the player's team.
  const opensDetail = actor !== undefined && unit?.team === 'PLAYER' && !unit.isScenarioUnit;
  return (
    <HexBox className="hex-box" places={places} state={state} unit={unit} opensUnit={opensDetail}>
      {actor && unit?.team === 'ENEMY' && ui.selectedAbility && (
        <AttackSection state={state} attacker={actor} target={unit} ability={ui.selectedAbility} />
      )}
      <TerrainSection state={state} hex={hex} />
      {unit && (
        <Section>
          <UnitHoverDetails unit={unit} onOpenCharacterDetail={opensDetail ? () => inspectUnit(view, unit.id) : undefined} />
        </Section>
      )}
      {actor && <MoveSection state={state} ui={ui} mover={actor} />}
    </HexBox>
  );
}

/** With an ability selected, the hex of its target. Without one, the hex of a pinned unit comes before the one under the mouse. */
export function tooltipHex(state: CombatState, ui: BattleUi): Hex | null {
  const { selectedAbility, hoveredHex, lastTappedHex, inspectedUnitId } = ui;
  // A self ability has no target hex, so the tooltip disappears while it is selected. For other
  // abilities the hex under the mouse comes before the last one tapped, and a pinned unit is
  // ignored so that the odds follow the pointer.
  if (selectedAbility) return isSelfAbility(selectedAbility) ? null : (hoveredHex ?? lastTappedHex);
  const pinned = findUnit(state, inspectedUnitId ?? undefined);
  // The position is read from the current state, so the box follows a pinned unit when it moves. A
  // pinned unit that is out of play or not on the player's team falls through to the hovered hex.
  if (isUnitInPlay(pinned) && pinned.team === 'PLAYER') return pinned.combatPos;
  return previewHex(ui) ?? lastTappedHex;
}

const Section = ({ children }: { readonly children: ReactNode }) => <section>{children}</section>;

interface AttackProps {
  readonly state: CombatState;
  readonly attacker: CombatUnit;
  readonly target: CombatUnit;
  readonly ability: Ability;
}

function AttackSection({ state, attacker, target, ability }: AttackProps) {
  const preview = previewAttack(state, attacker, target, ability);
  // The order of these checks decides what is said. Out of range or with warnings, the section
  // stays silent; a blocked line of sight gets its own message; any other refusal is silent again.
  // Testing the refusal first would hide the message about sight whenever a preview carries both.
  if (!preview.isInRange || preview.warnings.length > 0) return null;
  if (preview.sightBlocked) {
    return (
      <Section>
        <b className="bad">视线被阻挡，无法射击</b>
      </Section>
    );
  }
  if (preview.refusal) return null;
  const { chanceText, color, shield, breakdown, danger } = preview;
  const weapon = unitWeaponName(target);
  return (
    <Section>
      <p className="attack">
        <HudIcon icon={iconOrDefault(ability)} />
        <b className="bad">
          {ability.name} → {target.name}
        </b>
      </p>
      <p>
        {shield ? '命中:' : '命中率:'}
        <b className="odds" style={{ color }}>
          {chanceText}
        </b>
      </p>
      {danger && <b className="bad">{danger}</b>}
      {shield ? (
        <p className="label">{shieldSplitText(shield)}</p>
      ) : (
        <p className="label terms">
          {hitFormula(breakdown).map((term) => (
            <span key={term}>{term} </span>
          ))}
        </p>
      )}
      {weapon && <p className="label">敌方武器: {weapon}</p>}
      {!shield && <Circumstances {...preview} />}
    </Section>
  );
}

/**
 * Used only when the odds aren't split by a shield; the caller leaves it out otherwise. Each bonus
 * appears only above zero, and without a fire analysis the chance of obstruction counts as 0. That
 * chance is a fraction: 0.35 is shown as 35%.
 */
function Circumstances({ breakdown, fireAnalysis }: AttackPreview) {
  const { surroundBonus, beastPackAuraBonus } = breakdown;
  const blockChance = fireAnalysis?.obstructionBlockChance ?? 0;
  return (
    <>
      {surroundBonus > 0 && <b className="warn">+ 合围 +{surroundBonus}%</b>}
      {beastPackAuraBonus > 0 && <b className="bad">+ 头狼号令 +{beastPackAuraBonus}%</b>}
      {hitNotes(breakdown).map(({ label, value }) => (
        <b key={label} className="warn">
          {label} {value}
        </b>
      ))}
      {blockChance > 0 && <b className="warn">火线遮挡：{Math.round(blockChance * 100)}% 偏射</b>}
    </>
  );
}

function TerrainSection({ state, hex }: { readonly state: CombatState; readonly hex: Hex }) {
  const cell = cellAt(state.terrainGrid, hex);
  const facts = cell && describeCell(cell);
  if (!facts) return null;
  const { name, objectName, terrain } = facts;
  // The active unit of either side, unlike the actor in Box, so height is also compared during the
  // enemy's turn.
  const viewer = activeUnit(state);
  const from = viewer && cellAt(state.terrainGrid, viewer.combatPos);
  // Height relative to the active unit: a hex at 3 seen from 1 gives +2. Going down, the number
  // brings its own minus sign, so only the upward text adds a plus. Without a unit to compare
  // with, 0 hides both labels.
  const step = from ? cell.height - from.height : 0;
  return (
    <Section>
      <p className="terrain">
        <b>{name}</b>
        {objectName && <b className="object">+{objectName}</b>}
        <small className="label">
          ({hex.q}, {hex.r})
        </small>
        {step > 0 && <b className="good">↑高地+{step}</b>}
        {step < 0 && <b className="bad">↓低地{step}</b>}
        {!terrain.passable && <b className="bad">🚫不可通行</b>}
      </p>
      {terrain.passable && terrain.description && <p className="label">{terrain.description}</p>}
      {terrain.coverValue > 0 && <p className="object">掩体 {terrain.coverValue}%</p>}
    </Section>
  );
}

interface MoveProps {
  readonly state: CombatState;
  readonly ui: BattleUi;
  readonly mover: CombatUnit;
}

function MoveSection({ state, ui, mover }: MoveProps) {
  const plan = movePreview(state, ui);
  // A plan can exist with a cost that isn't finite; it then shows a dash, like having no plan. The
  // warning about the zone of control below depends on the plan alone and can still appear beside
  // that dash.
  const canPay = plan && Number.isFinite(plan.cost.apCost);
  return (
    <Section>
      <p>
        {canPay ? `移动消耗: ${plan.cost.apCost} 行动点 / ${plan.cost.fatigueCost} 体力` : '移动消耗: -'}
        {canPay && hasPerk(mover, 'pathfinder') && ' 🧭'}
      </p>
      {plan?.stop.enteredEnemyZoC && (
        <div className="danger">
          <b className="warn">⚠️路径将进入敌方控制区！</b>
          <p>将在进入控制区第一格停步（不触发截击）</p>
          <p>单位会停在进入控制区的第一格</p>
          {checkZocAtPosition(mover, mover.combatPos, state).canUseFootwork && (
            <p className="good">💨 可使用"脱身"技能安全撤离</p>
          )}
        </div>
      )}
      <p className="keys label">
        <kbd>右键</kbd> 移动 <i>|</i> <kbd>左键</kbd> 攻击
      </p>
    </Section>
  );
}
