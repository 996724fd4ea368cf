/*
 * Reads the look of borders from one settings table as the module loads, and throws there if a
 * dash or gap isn't positive.
 */
import { requireNumbers, settingsTable } from '../../data/table/settings';

const keys = [
  'simplify_tiles',
  'smooth_passes',
  'smooth_step_tiles',
  'dash_tiles',
  'gap_tiles',
  'gap_width_ratio',
  'band_tiles',
  'band_min_px',
  'band_max_px',
  'band_alpha',
  'outline_px',
  'outline_alpha',
  'seam_px',
  'seam_alpha',
  'miter_limit',
] as const;

const colors = settingsTable('nation_border_settings');

export const nationBorderSettings = {
  ...requireNumbers('nation_border_settings', keys, 'nation_border_settings.csv: invalid '),
  seam_color: colors.readConfigText('seam_color', ''),
  /** For owners that aren't in the table of nations. */
  fallback_color: colors.readConfigText('fallback_color', ''),
};

// The negated test catches NaN too. With both lengths at zero, dashPolyline would switch between
// them forever without moving on.
if (!(nationBorderSettings.dash_tiles > 0 && nationBorderSettings.gap_tiles > 0))
  throw new Error('Nation border dash and gap lengths must be positive');
