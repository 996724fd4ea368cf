/*
 * Reads the key and value rows of one table into a style object and a set of terrain colours. All
 * of it runs when the module loads, so a missing or unusable cell stops the import with an error
 * that names the key, instead of showing up later as a badly drawn map.
 */
import { numericValue } from './table/cells';
import { rawRows } from './table/tables';

/* Colours and measures of the small map that a new game is chosen on. */

const cells = new Map(rawRows('world_setup_preview').map(({ key, value }) => [key, value]));

/**
 * A missing key is read as an empty cell, and the reader decides by returning undefined that a
 * value won't do. If a key occurs twice, the last row counts.
 */
function required<T>(key: string, read: (cell: string) => T | undefined): T {
  const value = read(cells.get(key)?.trim() ?? '');
  if (value === undefined) throw new Error(`world_setup_preview.csv: invalid ${key}`);
  return value;
}

const words = (key: string): string => required(key, (cell) => cell || undefined);
const amount = (key: string, max = Infinity): number =>
  required(key, (cell) => {
    // An empty cell is refused before numericValue sees it. Zero is refused as well, and with a
    // max of 1 an opacity of 1.2 throws while 1 passes.
    const value = cell === '' ? Number.NaN : numericValue(cell);
    return Number.isFinite(value) && value > 0 && value <= max ? value : undefined;
  });

export const previewStyle = {
  background: words('background_color'),
  frame: words('frame_color'),
  label: words('label_color'),
  labelOutline: words('label_outline_color'),
  start: words('start_color'),
  startOutline: words('start_outline_color'),
  statusBackground: words('status_background_color'),
  padding: amount('padding_px'),
  territoryOpacity: amount('territory_opacity', 1),
  borderOpacity: amount('border_opacity', 1),
  borderWidth: amount('border_width_px'),
  capitalRadius: amount('capital_radius_px'),
  capitalOutlineWidth: amount('capital_outline_width_px'),
  startRadius: amount('start_radius_px'),
  startInnerRadius: amount('start_inner_radius_px'),
  startOutlineWidth: amount('start_outline_width_px'),
  labelFont: `bold ${amount('label_font_px')}px ${words('label_font_family')}`,
  labelHeight: amount('label_font_px') + 2 * amount('label_padding_px'),
  labelGap: amount('label_gap_px'),
  labelPadding: amount('label_padding_px'),
  labelOutlineWidth: amount('label_outline_width_px'),
  labelCollisionGap: amount('label_collision_gap_px'),
  pixelRatioLimit: amount('pixel_ratio_limit'),
};

/**
 * Also the colour for a type that is undefined or not in the list below.
 */
const plains = words('terrain_PLAINS');
/**
 * A new type needs its name here and a terrain_ row in the table; with the name alone, loading
 * fails.
 */
const terrains = new Map(
  ['PLAINS', 'FOREST', 'MOUNTAIN', 'SWAMP', 'SNOW', 'DESERT'].map((type) => [type, words(`terrain_${type}`)]),
);

export const terrainColour = (type: string | undefined): string => terrains.get(type ?? '') ?? plains;
