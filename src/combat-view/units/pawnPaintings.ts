import { uiConfig } from '../../data/uiConfig';
import { combatPawnCompositeKey, getCombatPawnComposite, type PawnCut } from './pawnComposite';
import { buildPawnLayers, preparePawnUnit, type PawnLayer, type PawnPerson } from './pawnLayers';

/**
 * The part of a pawn's canvas that is painted as one picture, and on how many pixels. Half of the canvas is empty and needn't be painted.
 */
export interface PawnPainting {
  readonly cut: PawnCut;
  readonly resolution: number;
}

const { combatPawnCompositeResolutionPx: resolution, combatPawnCompositeCacheEntries: maxEntries } = uiConfig;

const isMonsterSlot = (slot: string): boolean => slot.startsWith('monster');
const isMonster = (layers: readonly PawnLayer[]): boolean => layers.some(({ slot }) => isMonsterSlot(slot));

/** The part of the canvas that holds any human with his weapon. */
const standing: PawnPainting = { cut: { left: 0.16, top: 0.08, side: 0.64 }, resolution };
/** The largest monsters are a little taller than the canvas. */
const sprawling: PawnPainting = { cut: { left: -0.04, top: -0.08, side: 1.08 }, resolution };

export const figurePainting = (layers: readonly PawnLayer[]): PawnPainting => (isMonster(layers) ? sprawling : standing);

/** From the tallest hair to the collar, with enough pixels for the largest portrait on the sharpest screen. */
const face: PawnPainting = { cut: { left: 0.354, top: 0.09, side: 0.272 }, resolution: 256 };
/** The upper part of a monster, and more of its front than of its back: there are the heads, also of those on four legs. */
const head = ({ offsetX, offsetY, scale }: PawnLayer): PawnPainting => ({
  cut: { left: 0.5 + offsetX / 512 - 0.3 * scale, top: 0.5 + offsetY / 512 - 0.48 * scale, side: 0.8 * scale },
  resolution: 256,
});

/** The common undead have human heads and wear helmets, so their portraits are cut like those of humans. */
const commonDead = 'monster_undead_01';

export function portraitPainting(layers: readonly PawnLayer[]): PawnPainting {
  const monster = layers.find(({ slot, sourceId }) => isMonsterSlot(slot) && sourceId !== commonDead);
  return monster ? head(monster) : face;
}

export const paintingKey = (layers: readonly PawnLayer[], painting: PawnPainting): string =>
  combatPawnCompositeKey(layers, painting.resolution, painting.cut);

export const paintPawn = (layers: readonly PawnLayer[], painting: PawnPainting): Promise<string | null> =>
  getCombatPawnComposite(layers, painting.resolution, maxEntries, painting.cut);

/** Paints a portrait in advance, so that it shows at once. */
export function preparePortrait(person: PawnPerson): Promise<unknown> {
  const layers = buildPawnLayers(preparePawnUnit(person, {}));
  return paintPawn(layers, portraitPainting(layers));
}
