/*
 * Reads the glow's widths, opacities and core colour once, as the module loads, so a share above 1
 * stops the import and never reaches a draw.
 */
import { requireAmounts, settingsTable } from '../../data/table/settings';

const table = 'combat_attack_line_settings';
const complaint = `${table}: invalid `;

function readGlow() {
  const widths = requireAmounts(table, ['outerGlowWidthPx', 'innerGlowWidthPx', 'colorWidthPx', 'coreWidthPx'], complaint);
  const shares = requireAmounts(
    table,
    ['outerGlowOpacity', 'innerGlowOpacity', 'colorOpacity', 'coreOpacity', 'endWidthRatio'],
    complaint,
  );
  // 1 still passes; 1.2 throws with the name of the first such field. Widths get no upper limit
  // here.
  const tooLarge = Object.entries(shares).find(([, value]) => value > 1);
  if (tooLarge) throw new Error(complaint + tooLarge[0]);
  return { ...widths, ...shares, coreColor: settingsTable(table).readConfigText('coreColor', '#ffffff') };
}

/** The light along the way of a blow. */
export const glow = readGlow();
