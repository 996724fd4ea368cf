/*
 * Draws ring marks on the ground: a steady pair around the unit on turn, and a short animation for
 * each death. Both lift the flat position of a hex by the height of its ground. `drawDeathRings`
 * also removes finished effects from the view's list, so it changes state as well as painting.
 */
import { isActiveUnit } from '../../combat/rules/footprint';
import { hexKey } from '../../combat/rules/hex';
import { liftAt } from './cells';
import type { BoardContext, BoardFrame } from './frame';
import { figureRing } from '../units/pawnBox';
import { hexToPixel, hexYScale } from './hexGeometry';

/** Two flat rings for the unit whose turn it is, around the one that every figure stands on. */
export function drawActiveUnitRing(context: BoardContext, { activeUnit, land, visible }: BoardFrame): void {
  if (!activeUnit || !isActiveUnit(activeUnit)) return;
  const key = hexKey(activeUnit.combatPos);
  // Only enemies are hidden by missing sight; a unit of another team keeps its ring.
  const isHidden = activeUnit.team === 'ENEMY' && !visible.has(key);
  if (isHidden || land.byKey.get(key)?.isCutAway) return;
  const { x, y } = hexToPixel(activeUnit.combatPos);
  const { width, height } = figureRing();
  const ring = (distance: number, color: string, line: number): void => {
    context.strokeStyle = color;
    context.lineWidth = line;
    context.beginPath();
    context.ellipse(x, y - liftAt(land, key), width / 2 + distance, height / 2 + distance * hexYScale, 0, 0, Math.PI * 2);
    context.stroke();
  };
  ring(3, '#fbbf24', 3);
  ring(8, 'rgba(251, 191, 36, 0.4)', 1);
}

const deathRingMs = 800;

/** A ring that widens and fades where a unit fell. */
export function drawDeathRings(context: BoardContext, { view, land, now }: BoardFrame): void {
  const { deathEffects } = view;
  const fading = deathEffects.filter(({ startTime }) => now - startTime < deathRingMs);
  // Replaces the contents but keeps the array itself, so that the view goes on holding the same
  // list.
  deathEffects.splice(0, deathEffects.length, ...fading);
  for (const effect of fading) {
    // An effect that starts later than `now` counts as just begun. Halfway, at 400 ms, the share
    // is 0.5: radius 35, opacity 0.3 and line width 1.5.
    const share = Math.max(0, now - effect.startTime) / deathRingMs;
    const { x, y } = hexToPixel(effect);
    const top = y - liftAt(land, hexKey(effect));
    const radius = 15 + 40 * share;
    context.save();
    context.globalAlpha = (1 - share) * 0.6;
    context.shadowColor = '#ef4444';
    context.shadowBlur = 15 * (1 - share);
    context.strokeStyle = '#ef4444';
    context.lineWidth = 3 * (1 - share);
    context.beginPath();
    context.arc(x, top, radius, 0, Math.PI * 2);
    context.stroke();
    // Multiplies the ring's opacity, so the inner disc fades along with it at half its strength.
    context.globalAlpha *= 0.5;
    context.fillStyle = 'rgba(239, 68, 68, 0.3)';
    context.beginPath();
    context.arc(x, top, radius * 0.6, 0, Math.PI * 2);
    context.fill();
    context.restore();
  }
}
