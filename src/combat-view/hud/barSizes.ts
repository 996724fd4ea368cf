/*
 * Turns the configured sizes of the action bar, the compact or roomy set, and the player's scale
 * into CSS custom properties in rem.
 */
import type { CSSProperties } from 'react';
import { uiConfig } from '../../data/uiConfig';
import type { BattleLayout } from '../battleUi';

/**
 * Three decimals at most, without trailing zeros: 1.5 gives `1.5rem`.
 */
const rem = (value: number): string => `${Number(value.toFixed(3))}rem`;

/** The measures of the action bar at the player's own scale of its pictures. The style sheet keeps them large enough for a finger. */
export function barSizes(
  { isCompactLandscape: isCompact }: Pick<BattleLayout, 'isCompactLandscape'>,
  scale: number,
): CSSProperties {
  const pick = <T>(compact: T, roomy: T): T => (isCompact ? compact : roomy);
  // Zero at scale 1, which leaves the configured gaps as they are, and negative below it. At 1.5
  // the roomy column gap grows by 0.5 × 0.28 = 0.14rem.
  const change = scale - 1;
  const controlIcon = Math.round(scale * pick(uiConfig.combatControlIconSizeCompactPx, uiConfig.combatControlIconSizePx));
  const circle = scale * pick(uiConfig.combatSkillButtonSizeCompactRem, uiConfig.combatSkillButtonSizeRem);
  const columnGap = pick(uiConfig.combatSkillGridGapXCompactRem, uiConfig.combatSkillGridGapXRem) + change * pick(0.12, 0.28);
  const rowGap = pick(uiConfig.combatSkillGridGapYCompactRem, uiConfig.combatSkillGridGapYRem) + change * pick(0.12, 0.22);
  // Wide enough for the circle and its margin, but never below a minimum that moves with the
  // scale: roomy at 1.5, 2.25 + 0.3 = 2.55rem.
  const slot = Math.max(
    circle + pick(uiConfig.combatSkillSlotExtraWidthCompactRem, uiConfig.combatSkillSlotExtraWidthRem),
    pick(1.9, 2.25) + change * pick(0.35, 0.6),
  );
  // The cast is needed because `CSSProperties` doesn't know custom properties.
  return {
    '--control-icon': rem(controlIcon / 16),
    '--control-width': rem(Math.max(pick(3.4, 3.85), controlIcon / 16 + pick(0.45, 0.65))),
    '--ability': rem(circle),
    '--ability-icon': rem(Math.round(scale * pick(uiConfig.combatSkillIconSizeCompactPx, uiConfig.combatSkillIconSizePx)) / 16),
    '--slot': rem(slot),
    '--column-gap': rem(Math.max(pick(0.05, 0.06), columnGap)),
    '--row-gap': rem(Math.max(pick(0.3, 0.42), rowGap)),
    '--per-row': uiConfig.combatSkillsPerRow,
  } as CSSProperties;
}
