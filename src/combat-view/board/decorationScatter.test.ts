/*
 * Runs the scattering on generated battlefields and tries the hashes, the hex overlap and the
 * table parsing on their own. The first suite scatters once per ground type with seed 7, and its
 * tests read that one layout, either cell by cell or as a list without repeats. The thaw test
 * builds its own snowy field, since it needs patches with their companions. Most expectations rest
 * on the rows of the real tables, so a changed row can move the numbers here.
 */
import { describe, expect, test } from 'vitest';
import { buildStandaloneEnvironment } from '../../combat/field/environment';
import { generateBattlefield } from '../../combat/field/generateBattlefield';
import { rawRows } from '../../data/table/tables';
import type { TerrainGrid } from '../../combat/types';
import { decorationHash01, decorationOverlapsCell, decorationSeed, scatterGroundDecorations } from './decorationScatter';
import { parseDecorationCompanions, parseDecorationScatterRules } from './decorationTables';

const fieldOf = (terrainType: string, seed: number): TerrainGrid =>
  generateBattlefield({
    terrainType,
    environment: buildStandaloneEnvironment(terrainType),
    encounterKind: 'ROAMING',
    units: [],
    gridRange: 15,
    seed,
  });

describe.each(['PLAINS', 'SNOW', 'SWAMP'])('what lies on %s', (terrainType) => {
  const grid = fieldOf(terrainType, 7);
  const layout = scatterGroundDecorations(grid, 7);
  // A decoration that reaches over several cells is the same object in each of their lists, so a
  // Set counts it once.
  const placed = [...new Set([...layout.values()].flat())];

  test('lies in the same places for the same seed, and in others for another', () => {
    const placesOf = (seed: number) =>
      [...scatterGroundDecorations(grid, seed).values()].flat().map(({ id, xHex }) => `${id} ${xHex}`);
    expect(placesOf(7)).toEqual([...layout.values()].flat().map(({ id, xHex }) => `${id} ${xHex}`));
    expect(placesOf(8)).not.toEqual(placesOf(7));
    // With an empty layout the loops in the tests below would check nothing and pass.
    expect(placed.length).toBeGreaterThan(50);
  });

  test('stays on free ground of its own kind and level', () => {
    for (const [key, list] of layout) {
      const cell = grid.get(key)!;
      for (const { anchorKey, groundHeight, config } of list) {
        const anchor = grid.get(anchorKey)!;
        expect(cell).toMatchObject({ groundType: anchor.groundType, groundHeight });
        // Either field alone makes a cell occupied, as it does for `isFree` in the scattering.
        expect(cell.objectType ?? cell.multiHexObjectId).toBeUndefined();
        expect(config.groundTypes).toContain(cell.groundType);
      }
    }
  });

  test('keeps its distance from others of its layer; patches lie under small things', () => {
    const small = placed.filter(({ config }) => config.placementLayer === 'MICRO');
    // Takes each pair once. Pairs on different levels are left out, because spacing is kept only
    // within a level.
    const nearest = small.flatMap((a, i) =>
      small
        .slice(i + 1)
        .flatMap((b) => (a.groundHeight === b.groundHeight ? [Math.hypot(a.xHex - b.xHex, a.yHex - b.yHex)] : [])),
    );
    // Companions are in this list too. They pass the same spacing check as the sown ones, so the
    // same bound holds for them.
    expect(Math.min(...nearest)).toBeGreaterThanOrEqual(terrainType === 'SNOW' ? 0.68 : 0.44);
    for (const list of layout.values()) {
      const layers = list.map(({ config }) => config.placementLayer);
      // The last patch must come before the first small thing: PATCH, PATCH, MICRO gives 1 < 2.
      // Without a patch the left side is -1, and without small things the right side is the
      // length, so both cases pass.
      expect(layers.lastIndexOf('PATCH')).toBeLessThan(layers.includes('MICRO') ? layers.indexOf('MICRO') : layers.length);
    }
  });
});

test('grass grows in many thawed patches, and never far from them', () => {
  const layout = scatterGroundDecorations(fieldOf('SNOW', 11), 11);
  const placed = [...new Set([...layout.values()].flat())];
  const patches = placed.filter(({ config }) => config.id.startsWith('SNOW_THAW_PATCH'));
  // A companion's id starts with its parent's id, which ties each tuft to its own patch.
  const grassIn = ({ id }: (typeof patches)[number]) => placed.filter((other) => other.id.startsWith(`${id}:SNOW_THAW_GRASS:`));
  expect(patches.filter((patch) => grassIn(patch).length > 0).length).toBeGreaterThan(patches.length * 0.4);
  for (const patch of patches) {
    // The distance is drawn as a multiple of the patch's scale, so the limit grows with the patch.
    for (const { xHex, yHex } of grassIn(patch))
      expect(Math.hypot(xHex - patch.xHex, yHex - patch.yHex)).toBeLessThanOrEqual(0.85 * patch.scale);
  }
});

test('the hashes are the same numbers on every device', () => {
  // Exact equality works because the hash uses 32-bit integers and divides by a power of two.
  // Zeros in every argument stay 0 through all the steps.
  expect([decorationHash01(0, 0, 0, 0), decorationHash01(1, 0, 0, 0)]).toEqual([0, 0.5081244609318674]);
  expect(decorationSeed(0, 'abc')).toBe(-1498097120);
});

test('a circle touches a hex across its edge, not across its corner', () => {
  const touches = (xHex: number, yHex: number) => decorationOverlapsCell({ xHex, yHex, footprintRadiusHex: 0.2 }, { x: 0, y: 0 });
  // The flat edge lies at y = 0.866, so (0, 1) is 0.134 away and touches, while (0, 1.1) is 0.234
  // away and doesn't. The point (0.95, 0.8) is within the bounding box but about 0.36 from the
  // slanted edge.
  expect([touches(0, 0), touches(0, 1), touches(1.1, 0), touches(0.95, 0.8), touches(0, 1.1)]).toEqual([
    true,
    true,
    true,
    false,
    false,
  ]);
});

describe('a bad row stops the start and names its fault', () => {
  const [rule, other] = rawRows('combat_decoration_scatter');
  // Each row spoils one field of a sound rule. The dense multiplier 0.01 is a proper number and
  // fails only because it is below the sparse one.
  test.each([
    [{ ...rule, enabled: 'yes' }, 'enabled for PLAINS_PATCH'],
    [{ ...rule, id: ' ' }, 'id (missing or duplicate) for (missing id)'],
    [{ ...rule, placementLayer: 'SKY' }, 'placementLayer for PLAINS_PATCH'],
    [{ ...rule, denseMultiplier: '0.01' }, 'denseMultiplier for PLAINS_PATCH'],
    [{ ...rule, densityPower: '' }, 'densityPower for PLAINS_PATCH'],
  ])('%#', (row, fault) => {
    expect(() => parseDecorationScatterRules([row])).toThrow(`combat_decoration_scatter.csv: invalid ${fault}`);
  });

  test('two rows with the same id, or with the same ground and layer', () => {
    expect(() => parseDecorationScatterRules([rule!, rule!])).toThrow('id (missing or duplicate)');
    // The second row keeps its own id, so only the pair of ground and layer can clash.
    expect(() => parseDecorationScatterRules([rule!, { ...other, placementLayer: 'PATCH' }])).toThrow(
      'groundType/placementLayer',
    );
  });

  test('companions', () => {
    const [companion] = rawRows('combat_decoration_companions');
    // The untouched row must pass first, which shows that the error below comes from `countMax`
    // alone.
    expect(parseDecorationCompanions([companion!])).toHaveLength(1);
    expect(() => parseDecorationCompanions([{ ...companion, countMax: '0' }])).toThrow(
      'Invalid combat_decoration_companions.csv',
    );
  });
});
