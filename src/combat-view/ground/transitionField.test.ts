/*
 * Checks how hexes are chosen for blending, how their masks share out each pixel, and how tile
 * size and settings are bounded. Small terrains of keyed cells go through the transition field,
 * whose blended hexes then feed the mask builder.
 */
import { describe, expect, test } from 'vitest';
import { fitTileSide } from './transitionCache';
import { buildTransitionMasks, HexTransitionField, type TransitionCell } from './transitionField';
import { groundTransitionSettings as settings, parseGroundTransitionSettings } from './transitionSettings';

const cell = (groundType: string, groundHeight = 0): TransitionCell => ({ groundType, groundHeight });
const types = ['PLAINS', 'SNOW', 'SWAMP'];

describe('which hexes blend', () => {
  const blended = (...cells: readonly (readonly [string, TransitionCell])[]): string[] =>
    [...new HexTransitionField(cells, types).blendedHexes()].map(({ q, r, materials }) => `${q},${r} ${materials.join('+')}`);

  // Cells sit at 0,0 and 1,0, which are neighbours. LAVA isn't in `types`, so the field treats its
  // hex as empty.
  test.each([
    ['those beside other ground on their level', [cell('SNOW'), cell('PLAINS')], ['0,0 PLAINS+SNOW', '1,0 PLAINS+SNOW']],
    ['not across a step', [cell('SNOW'), cell('PLAINS', 1)], []],
    ['not with a ground that never blends', [cell('SNOW'), cell('LAVA')], []],
    ['not beside the same ground', [cell('SNOW'), cell('SNOW')], []],
  ])('%s', (_, [left, right], expected) => {
    expect(blended(['0,0', left!], ['1,0', right!])).toEqual(expected);
  });
});

test('the masks of a hex cover it wholly, each near its own ground', () => {
  const field = new HexTransitionField(
    [
      ['-1,0', cell('SNOW')],
      ['0,0', cell('PLAINS')],
      ['1,0', cell('SWAMP')],
      ['1,-1', cell('SWAMP', 2)],
    ],
    types,
  );
  const hex = [...field.blendedHexes()].find(({ q }) => q === 0)!;
  const masks = buildTransitionMasks(field, settings, 9, hex);
  // Masks follow the hex's alphabetical materials, so this unpacking relies on that order. The
  // raised SWAMP at 1,-1 adds nothing, being on another level.
  const [plains, snow, swamp] = masks.map((mask) => (x: number, y: number) => mask[(y * settings.maskSamples + x) * 4 + 3]!);
  for (let y = 0; y < settings.maskSamples; y++) {
    // Exactly 255, without tolerance: the last ground with any weight takes whatever rounding left
    // over.
    for (let x = 0; x < settings.maskSamples; x++) expect(plains!(x, y) + snow!(x, y) + swamp!(x, y)).toBe(255);
  }
  const middle = settings.maskSamples / 2;
  expect(plains!(middle, middle)).toBeGreaterThan(128);
  // The neighbour at -1,0 lies left and slightly up, the one at 1,0 right and slightly down, hence
  // the shifted rows.
  expect(snow!(1, middle - 8)).toBeGreaterThan(128);
  expect(swamp!(settings.maskSamples - 2, middle + 8)).toBeGreaterThan(128);
});

test('tiles shrink until those of the whole battlefield fit', () => {
  // Holds only while the pixel budget is at least 96 × 160² = 2,457,600 and below 400 × 80² =
  // 2,560,000.
  expect([96, 200, 400].map((count) => fitTileSide(count, settings))).toEqual([160, 80, 40]);
});

test('settings are kept within bounds; a missing number stops the start', () => {
  const row = { enabled: 'true', supportRadiusHex: '1.34', edgeWarpHex: '0', edgeNoiseScaleHex: '9', maskSamples: '100' };
  // An empty `cacheUsageRatio` becomes 1, whereas an empty `supportRadiusHex` throws.
  const whole = { ...row, maxTilePixels: '160', cacheTiles: '128', cacheUsageRatio: '' };
  expect(parseGroundTransitionSettings([whole])).toMatchObject({
    edgeWarpHex: 0,
    edgeNoiseScaleHex: 2,
    maskSamples: 64,
    cacheUsageRatio: 1,
  });
  expect(() => parseGroundTransitionSettings([{ ...whole, supportRadiusHex: '' }])).toThrow(
    'combat_ground_transitions.csv: invalid supportRadiusHex',
  );
});
