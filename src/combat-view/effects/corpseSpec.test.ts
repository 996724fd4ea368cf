/*
 * Runs forty generated fighters through buildCorpseSpec and checks the key, pose, layer order and
 * picture paths that come out, without touching a canvas. One case hands the specs on to
 * layOutCorpse with an invented footprint and tests the resulting matrices against the hex. Poses
 * and picture rows come from the game's own tables, so a change of data can break these cases as
 * well as a change of code. The last case stands apart and feeds measureFootprint hand-painted
 * pixels.
 */
import { describe, expect, it } from 'vitest';
import type { CombatUnit } from '../../combat/types';
import { stringSeededRandom } from '../../data/random';
import { generateMercenary } from '../../people/generation';
import { drawnHexRadius, hexYScale } from '../board/hexGeometry';
import { apply, fitScaleInHex, measureFootprint } from './corpseGeometry';
import { type CorpsePicture, layOutCorpse } from './corpseLayout';
import { buildCorpseSpec, corpseSettings, leavesCorpse } from './corpseSpec';

/**
 * The id also seeds the generator, so a given id brings the same man in each run. `more` is spread
 * last and wins over the defaults, even over `isDead`.
 */
const fighter = (id: string, more: Partial<CombatUnit> = {}): CombatUnit =>
  ({
    ...generateMercenary(id, { rng: stringSeededRandom(id), formationIndex: 0 }),
    id,
    team: 'ENEMY',
    combatPos: { q: 2, r: -1 },
    isDead: true,
    ...more,
  }) as CombatUnit;

const band = Array.from({ length: 40 }, (_, place) => fighter(`man ${place}`));

describe('the fallen', () => {
  it('always lie the same way on the same hex, and another way on another', () => {
    const [man] = band as [CombatUnit];
    expect(buildCorpseSpec({ ...man })).toEqual(buildCorpseSpec(man));
    // The key is the JSON of the whole spec. Moving the man turns the seed `man 0:2:-1` into `man
    // 0:3:-1`, which draws jitter and offset anew even if the pose stays.
    expect(buildCorpseSpec({ ...man, combatPos: { q: 3, r: -1 } })!.key).not.toBe(buildCorpseSpec(man)!.key);
  });

  it('lie in every pose, weapons under the body', () => {
    const specs = band.map((man) => buildCorpseSpec(man)!);
    expect(new Set(specs.map(({ poseId }) => poseId))).toEqual(new Set(['supine', 'side', 'slumped', 'prone']));
    for (const { layers } of specs) {
      const slots = layers.map(({ source }) => source.slot);
      expect(slots).not.toContain('pawn_base');
      expect(slots.indexOf('mainHand')).toBeLessThan(slots.indexOf('body_base'));
    }
  });

  it('have their eyes closed where there is a picture for it', () => {
    const faceOf = (headNeckId: string) => {
      const [man] = band as [CombatUnit];
      const spec = buildCorpseSpec({ ...man, appearance: { ...man.appearance, headNeckId } } as CombatUnit)!;
      return spec.layers.find(({ source }) => source.slot === 'head_neck')!;
    };
    const face = faceOf('tk_head_neck_young');
    expect(face.assetPath).toMatch(/head_young_dead/);
    // The dead face replaces only `assetPath`; `source` still carries the living picture, which is
    // what gets drawn if the other is missing.
    expect(face).toMatchObject({ useOriginalAlpha: true, fallbackAssetPath: face.source.assetPath });
    expect(faceOf('tk_head_neck_weird_crooked').assetPath).not.toMatch(/dead/);
  });

  it('of beasts lie on their side', () => {
    const wolf = fighter('wolf', { unitType: 'BEAST', aiConfig: ['BEAST_WOLF'] } as Partial<CombatUnit>);
    expect(buildCorpseSpec(wolf)).toMatchObject({ poseId: 'beast_side' });
  });

  it('leave nothing when they fled, were devoured or were never alive', () => {
    const remains = [{}, { isDead: false }, { hasEscaped: true }, { corpseRemoved: true }, { isCombatStructure: true }];
    expect(remains.map((fate) => leavesCorpse(fighter('x', fate)))).toEqual([true, false, false, false, false]);
  });

  it('stay within their hex, whatever they carry', () => {
    const size = corpseSettings.sourceSize;
    const pawnArtSize = 220;
    const tall = [-1, 1].flatMap((x) => [-1, 1].map((y) => ({ x: x * 40, y: y * 150 })));
    const picture = {
      image: { width: size, height: size } as never,
      footprint: { center: { x: 0, y: 0 }, axisDegrees: 90, outline: tall },
    } satisfies CorpsePicture;
    // Board pixels turned into canvas units: a canvas `size` wide is drawn 220 wide, so a board
    // pixel is size / 220 units.
    const room = ((drawnHexRadius - corpseSettings.hexInsetPx) * size) / pawnArtSize;
    for (const man of band) {
      const spec = buildCorpseSpec(man)!;
      const pictures = spec.layers.map(() => picture);
      const plan = layOutCorpse(spec, pictures, picture.footprint, pawnArtSize);
      // Dividing y by hexYScale undoes the flattening of the board, so the corners can be held
      // against an even hex.
      const onGround = [...plan.body, ...plan.equipment].flatMap(({ matrix }) =>
        tall.map((point) => apply(matrix, point)).map(({ x, y }) => ({ x, y: y / hexYScale })),
      );
      expect(fitScaleInHex(onGround, room * 1.001)).toBe(1);
    }
  });
});

it('measures what is painted', () => {
  const size = 8;
  const pixels = new Uint8ClampedArray(size * size * 4);
  // a bar from (1, 2) to (6, 3)
  for (let x = 1; x <= 6; x++) for (const y of [2, 3]) pixels[(y * size + x) * 4 + 3] = 255;
  const { center, axisDegrees, outline } = measureFootprint(pixels, size, 1);
  // The bar covers x from 1 to 7 and y from 2 to 4, pixel edges included. Its middle (4, 3) less
  // half the canvas gives (0, -1).
  expect(center).toEqual({ x: 0, y: -1 });
  expect(axisDegrees).toBeCloseTo(0);
  expect(outline).toHaveLength(4);
  expect(outline).toContainEqual({ x: 3, y: 0 });
  // With nothing painted the whole canvas counts as the outline, so its corner (8, 8) shows up as
  // (4, 4).
  expect(measureFootprint(new Uint8ClampedArray(size * size * 4), size, 1).outline).toContainEqual({ x: 4, y: 4 });
});
