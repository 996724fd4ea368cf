/*
 * While an attack is selected, this works out which numbers belong above which units and paints
 * them. The entry point gathers two lists, the chances to hit and the risks to others, and turns
 * both into the same small record, so that one routine can draw them in two looks. The risks come
 * from the preview of the blow: its obstruction and scatter candidates are weighed against the
 * odds of the main shot. Positions are in board units, so the camera must already be applied to
 * the context.
 */
import { getAttackHitBreakdown, isAttackAbility } from '../../combat/engine/services';
import { findUnitAtHex, isActiveUnit, unitOccupiesHex } from '../../combat/rules/footprint';
import { hexKey } from '../../combat/rules/hex';
import type { CombatState, CombatUnit } from '../../combat/types';
import type { Ability } from '../../data/abilities';
import { uiConfig } from '../../data/uiConfig';
import { settingsStore } from '../../platform/settings';
import { onceForEachBlow, previewAttack, shownOdds } from '../previewAttack';
import { attackTarget } from '../selection';
import { isSiegeMachine, landmarks, pawnStand } from '../units/pawnBox';
import type { BoardContext, BoardFrame } from './frame';
import type { Point } from './hexGeometry';

/* The numbers above units while an attack is selected: the chance to hit those in reach, and the risk of hitting others instead. */

interface Pill {
  readonly unit: CombatUnit;
  readonly text: string;
  readonly color: string;
}

/**
 * Sizes are in board units. A larger `offsetY` moves the pill down, and `line` is the width of its
 * border.
 */
interface PillLook {
  readonly size: number;
  readonly height: number;
  readonly offsetY: number;
  readonly fill: string;
  readonly line: number;
}

const chanceLook: PillLook = {
  size: 14,
  height: 20,
  offsetY: uiConfig.combatAttackHitChancePillOffsetYPx,
  fill: 'rgba(0,0,0,0.8)',
  line: 1.5,
};
const riskLook: PillLook = {
  size: 12,
  height: 18,
  offsetY: uiConfig.combatAttackScatterRiskPillOffsetYPx,
  fill: 'rgba(0,0,0,0.82)',
  line: 1.3,
};

/** True when there was something to draw. */
export function drawAttackPreviewPills(context: BoardContext, frame: BoardFrame): boolean {
  const { state, ui, activeUnit, isPlayerTurn } = frame;
  const ability = ui.selectedAbility;
  if (!isPlayerTurn || !activeUnit || !ability || !isAttackAbility(ability)) return false;
  const chosen = attackTarget(state, ui);
  // This list is empty once a target is chosen, because `chancePills` gives odds only while the
  // player is still choosing.
  const chances = chancePills(frame).filter(({ unit }) => !hasFloatingText(unit, frame));
  // A chosen target goes before the hovered hex, and hovering counts only over an enemy. With
  // neither, there is no shot to work out risks for.
  const target = chosen ?? (ui.hoveredHex && findUnitAtHex(state.units, ui.hoveredHex, ({ team }) => team === 'ENEMY'));
  const risks = target ? riskPills(frame, activeUnit, target, ability) : [];
  for (const pill of chances) drawPill(context, frame, pill, chanceLook);
  // Drawn second, so a risk lies on top where two pills overlap.
  for (const pill of risks) drawPill(context, frame, pill, riskLook);
  return chances.length + risks.length > 0;
}

/**
 * The player's own units pass even on hexes outside the visible set. Only the hex of `combatPos`
 * is looked up, also for a unit that covers several, and a hex without a land cell doesn't count
 * as cut away.
 */
function isInSight(unit: CombatUnit, { visible, land }: BoardFrame): boolean {
  const key = hexKey(unit.combatPos);
  return isActiveUnit(unit) && (unit.team === 'PLAYER' || visible.has(key)) && !land.byKey.get(key)?.isCutAway;
}

/** Texts that rise from a struck unit take the same place, so its odds give way to them. */
const hasFloatingText = (unit: CombatUnit, { view }: BoardFrame): boolean =>
  view.presentation.texts.getState().some(({ x: q, y: r }) => unitOccupiesHex(unit, { q, r }));

/** In the view that shows a block of numbers at every unit, that block holds the odds. Siege machines have none there. */
function chancePills(frame: BoardFrame): Pill[] {
  const { state, ui } = frame;
  if (!ui.layout.isMobile || attackTarget(state, ui)) return [];
  const hasBlocks = settingsStore.getState().combatUnitDisplayMode === 'status';
  const odds = shownOdds(state, ui);
  return state.units.flatMap((unit) => {
    // A unit without an entry in the odds gets no pill.
    const preview = odds.get(unit.id);
    if (!preview || !isInSight(unit, frame) || (hasBlocks && !isSiegeMachine(unit))) return [];
    return [{ unit, text: preview.chanceText, color: preview.color }];
  });
}

function riskPills(frame: BoardFrame, attacker: CombatUnit, target: CombatUnit, ability: Ability): Pill[] {
  const risks = [...strayRisks(frame.state, attacker, target, ability)];
  // 0.005 is the smallest risk that rounds up to 1%, so no pill ever reads 0%. Units on the
  // attacker's own side get a colour of their own.
  return risks
    .filter(([unit, risk]) => risk >= 0.005 && isInSight(unit, frame))
    .map(([unit, risk]) => ({
      unit,
      text: `射偏${Math.round(risk * 100)}%`,
      color: unit.team === attacker.team ? '#fb7185' : '#f59e0b',
    }));
}

/**
 * Keyed by the unit object itself, not by its id, so look-ups need the units of the same state.
 */
type Risks = ReadonlyMap<CombatUnit, number>;
const noRisk: Risks = new Map();

/** The chance of a shot to hit each other unit: one that stands in its way, or one beside the target when it misses. */
export const strayRisks = onceForEachBlow(workOutRisks);

/**
 * Adds up two separate ways to hit someone else: the shot is stopped on its way, or it passes,
 * misses and scatters. Results are fractions from 0 to 1.
 */
function workOutRisks(state: CombatState, attacker: CombatUnit, target: CombatUnit, ability: Ability): Risks {
  const { isInRange, fireAnalysis, breakdown } = previewAttack(state, attacker, target, ability);
  if (!isInRange || !fireAnalysis || fireAnalysis.sightBlocked) return noRisk;
  const { obstructionBlockChance, obstructionCandidates, redirectHitPenalty } = fireAnalysis;
  const { scatterCandidates, scatterChance, scatterHitPenalty } = fireAnalysis;
  // The breakdown counts in percent and takes a modifier, hence the division and the minus sign.
  const hits = (unit: CombatUnit, penalty: number): number =>
    getAttackHitBreakdown(attacker, unit, state, ability, -penalty).final / 100;

  const risks = new Map<CombatUnit, number>();
  // Sums rather than sets, since a unit may both stand in the way and be a scatter candidate.
  const add = (unit: CombatUnit, risk: number): void => void risks.set(unit, (risks.get(unit) ?? 0) + risk);
  // Candidates that aren't units count here too, so their share of the blocked shots goes to
  // nobody. With a block chance of 0.4, a unit of weight 1 and another obstacle of weight 3, the
  // unit gets 0.4 × 1/4 = 0.1, times its own hit chance.
  const totalWeight = obstructionCandidates.reduce((sum, { weight }) => sum + weight, 0);
  for (const candidate of obstructionBlockChance > 0 && totalWeight > 0 ? obstructionCandidates : []) {
    if (candidate.kind !== 'UNIT') continue;
    add(candidate.unit, obstructionBlockChance * (candidate.weight / totalWeight) * hits(candidate.unit, redirectHitPenalty));
  }
  // The part of all shots that gets past the obstacles and then misses. With a block chance of 0.4
  // and 70% to hit, it is 0.6 × 0.3 = 0.18; a scatter chance of 0.5 over two candidates leaves
  // 0.045 for each, before their own hit chance.
  const missShare = (1 - obstructionBlockChance) * (1 - breakdown.final / 100);
  for (const unit of scatterCandidates) {
    add(unit, ((missShare * scatterChance) / scatterCandidates.length) * hits(unit, scatterHitPenalty));
  }
  return risks;
}

/** Over the head, in board units. */
function pillAnchor({ state, land }: BoardFrame, unit: CombatUnit): Point {
  const { x, y } = pawnStand(state, unit, land);
  const { head } = landmarks(unit);
  return { x: x + head.x, y: y + head.y };
}

function drawPill(context: BoardContext, frame: BoardFrame, { unit, text, color }: Pill, look: PillLook): void {
  const { x, y } = pillAnchor(frame, unit);
  // The font must be set before the text is measured, or the width would be that of the previous
  // font. Only the text follows `fontScale`; the pill's height stays fixed.
  context.font = `bold ${Math.round(look.size * frame.ui.layout.fontScale)}px sans-serif`;
  const width = context.measureText(text).width + 12;
  // The pill's lower edge lies at the head plus `offsetY`, so a taller look grows upwards.
  const top = y - look.height + look.offsetY;
  context.beginPath();
  context.roundRect(x - width / 2, top, width, look.height, 5);
  context.fillStyle = look.fill;
  context.fill();
  context.strokeStyle = color;
  context.lineWidth = look.line;
  context.stroke();
  context.fillStyle = color;
  context.textAlign = 'center';
  context.textBaseline = 'middle';
  context.fillText(text, x, top + look.height / 2);
}
