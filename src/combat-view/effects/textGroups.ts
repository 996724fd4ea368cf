import type { FloatingTextRequest } from '../../combat/engine/events';
import { choice, flag, indexById, number, readTable, text } from '../../data/table/schema';
import { requireAmounts, settingsTable } from '../../data/table/settings';

/*
 * The texts that rise over a hex. A request becomes an entry, and entries that come together form a group. Groups over the same hex that
 * overlap in time take different lanes, one above the other.
 */

const styleIds = [
  'damage',
  'critical',
  'armor',
  'armor_break',
  'shield',
  'shield_break',
  'heal',
  'miss',
  'block',
  'status',
] as const;
type TextStyleId = (typeof styleIds)[number];

const styles = readTable('combat_text_styles', {
  id: choice(styleIds, 'status'),
  fontSizePx: number(),
  color: text(),
  label: text(),
  enterMs: number(),
  settleMs: number(),
  holdMs: number(),
  exitMs: number(),
  startScale: number(1),
  peakScale: number(1),
  risePx: number(),
  driftPx: number(),
  /** A stroke of ink lies behind the text. */
  ink: flag(),
  priority: number(),
});
export type CombatTextStyle = (typeof styles)[number];
const stylesById = indexById(styles);
const textStyle = (id: TextStyleId): CombatTextStyle => stylesById.get(id)!;

export const totalMs = ({ enterMs, settleMs, holdMs, exitMs }: CombatTextStyle): number => enterMs + settleMs + holdMs + exitMs;

const table = settingsTable('combat_text_settings');
const word = (key: string): string => table.readConfigText(key, '');

export const combatTextSettings = {
  ...requireAmounts(
    'combat_text_settings',
    [
      'labelFontPx',
      'outlinePx',
      'shadowBlurPx',
      'rowGapPx',
      'columnGapPx',
      'secondaryDelayMs',
      'mergeWindowMs',
      'maxLanes',
      'maxGroups',
      'groupGapMs',
      'anchorGapPx',
      'fallbackHeadOffsetPx',
      'safeMarginPx',
      'maxWidthPx',
      'minFontScale',
      'maxFontScale',
      'layerZIndex',
      'inkWidthPercent',
      'inkHeightPercent',
      'largeSizeScale',
    ],
    'combat_text_settings.csv: invalid ',
  ),
  inkAsset: word('inkAsset'),
  fontFamily: word('fontFamily'),
  criticalLabelColor: word('criticalLabelColor'),
  outlineColor: word('outlineColor'),
  shadowColor: word('shadowColor'),
};
const settings = combatTextSettings;

export interface FloatingTextEntry {
  readonly id: number;
  readonly text: string;
  readonly style: CombatTextStyle;
  readonly color: string;
  readonly sizeScale: number;
  /** After the group's start. */
  readonly delayMs: number;
}

/** Times are milliseconds on the page's clock. */
export interface FloatingTextGroup {
  readonly id: number;
  readonly x: number;
  readonly y: number;
  readonly lane: number;
  readonly createdAt: number;
  readonly startAt: number;
  readonly expiresAt: number;
  readonly entries: readonly FloatingTextEntry[];
}

const styleOfType: Readonly<Record<FloatingTextRequest['type'], TextStyleId>> = {
  damage: 'damage',
  intercept: 'damage',
  critical: 'critical',
  heal: 'heal',
  miss: 'miss',
  block: 'block',
  morale: 'status',
};

function styleOf({ text, type, resource }: FloatingTextRequest): TextStyleId {
  const isLossOfGear = text.includes('🛡') && /-\d/.test(text);
  if (!isLossOfGear) return styleOfType[type];
  const gear = resource === 'shield' ? 'shield' : 'armor';
  return text.includes('💥') ? `${gear}_break` : gear;
}

const pictographs = /\p{Extended_Pictographic}|\u{FE0F}|\u{200D}/gu;

function shownText(text: string): string {
  const plain = text.replace(pictographs, '').trim();
  return word(`label_${text.trim()}`) || word(`label_${plain}`) || plain || word('label_fallback');
}

export type NumberedText = FloatingTextRequest & { readonly id: number };

export function toFloatingTextEntry(request: NumberedText): FloatingTextEntry {
  const style = textStyle(styleOf(request));
  const isStatus = style.id === 'status';
  return {
    id: request.id,
    text: shownText(request.text),
    style,
    color: isStatus ? request.color : style.color,
    sizeScale: isStatus && request.size === 'lg' ? settings.largeSizeScale : 1,
    delayMs: 0,
  };
}

const isStatus = ({ style }: FloatingTextEntry): boolean => style.id === 'status';
export const isMainText = ({ style }: FloatingTextEntry): boolean => ['damage', 'critical', 'heal'].includes(style.id);
export const isGearText = ({ style }: FloatingTextEntry): boolean => /^(armor|shield)/.test(style.id);

/** Texts of the same hex together, in the order in which the hexes first come up. */
export function textsByHex<Text extends FloatingTextRequest>(texts: readonly Text[]): readonly (readonly Text[])[] {
  const groups = new Map<string, Text[]>();
  for (const text of texts) {
    const key = `${text.x},${text.y}`;
    const group = groups.get(key);
    if (group) group.push(text);
    else groups.set(key, [text]);
  }
  return [...groups.values()];
}

/**
 * Adds new texts. Words that come right after a group over the same hex join it. All others form a new group, in the lane that is free
 * first.
 */
export function mergeFloatingTextGroups(
  groups: readonly FloatingTextGroup[],
  requests: readonly NumberedText[],
  now: number,
): readonly FloatingTextGroup[] {
  const merged = groups.filter(({ expiresAt }) => expiresAt > now);
  for (const together of textsByHex(requests)) {
    const { id, x, y } = together[0]!;
    const entries = together.map(toFloatingTextEntry).sort((a, b) => b.style.priority - a.style.priority);
    const here = merged.filter((group) => group.x === x && group.y === y);
    const last = here.at(-1);
    if (last && entries.every(isStatus) && now - last.createdAt <= settings.mergeWindowMs) {
      merged[merged.indexOf(last)] = timed({ ...last, entries: [...last.entries, ...entries] });
      continue;
    }
    const { lane, startAt } = firstFreeLane(here, now);
    merged.push(timed({ id, x, y, lane, createdAt: now, startAt, entries }));
  }
  return merged.slice(-settings.maxGroups);
}

function firstFreeLane(here: readonly FloatingTextGroup[], now: number): { lane: number; startAt: number } {
  const lanes = Array.from({ length: settings.maxLanes }, (_, lane) => {
    const ends = here.filter((group) => group.lane === lane).map(({ expiresAt }) => expiresAt + settings.groupGapMs);
    return { lane, startAt: Math.max(now, ...ends) };
  });
  return lanes.reduce((best, lane) => (lane.startAt < best.startAt ? lane : best));
}

/** Words wait until the number beside them has been seen. */
function timed(group: Omit<FloatingTextGroup, 'expiresAt'>): FloatingTextGroup {
  const hasNumber = group.entries.some(isMainText);
  const entries = group.entries.map((entry) => ({
    ...entry,
    delayMs: hasNumber && isStatus(entry) ? settings.secondaryDelayMs : 0,
  }));
  const lasting = Math.max(...entries.map(({ delayMs, style }) => delayMs + totalMs(style)));
  return { ...group, entries, expiresAt: group.startAt + lasting };
}

export interface TextAnchor {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

/** How far a group of this height reaches above the lower edge of the lowest lane, once it has risen. */
export const reachOf = ({ lane, entries }: FloatingTextGroup, height: number, laneHeight: number, scale: number): number =>
  lane * laneHeight + height + Math.max(...entries.map(({ style }) => style.risePx)) * scale;

/**
 * Where the middle of a group's lower edge goes, kept inside the layer. `width` is that on the page, after scaling. `reach` is the
 * farthest of all groups over the hex, so that they move down together at the upper edge.
 */
export function placeTextGroup(
  group: FloatingTextGroup,
  anchor: TextAnchor,
  width: number,
  { reach, laneHeight }: { readonly reach: number; readonly laneHeight: number },
): { readonly x: number; readonly y: number } {
  const margin = settings.safeMarginPx;
  const base = Math.max(margin + reach, Math.min(anchor.height - margin, anchor.y - settings.anchorGapPx));
  const x = Math.max(margin + width / 2, Math.min(anchor.width - margin - width / 2, anchor.x));
  return { x, y: base - group.lane * laneHeight };
}
