import { uiConfig } from '../../data/uiConfig';
import { combatPawnCompositeKey, getCombatPawnComposite, type PawnCut } from './pawnComposite';
import { buildPawnLayers, preparePawnUnit, type PawnLayer, type PawnPerson } from './pawnLayers';

/** What of a pawn's canvas is painted as one picture, and on how many pixels. Half of the canvas is air: nobody pays for that. */
export interface PawnPainting {
  readonly cut: PawnCut;
  readonly resolution: number;
}

const { combatPawnCompositeResolutionPx: resolution, combatPawnCompositeCacheEntries: maxEntries } = uiConfig;

const isMonsterSlot = (slot: string): boolean => slot.startsWith('monster');
const isMonster = (layers: readonly PawnLayer[]): boolean => layers.some(({ slot }) => isMonsterSlot(slot));

/** Whoever is human stands in here with the longest spear. */
const standing: PawnPainting = { cut: { left: 0.16, top: 0.08, side: 0.64 }, resolution };
/** The largest monsters rise above the canvas. */
const sprawling: PawnPainting = { cut: { left: -0.04, top: -0.08, side: 1.08 }, resolution };

export const figurePainting = (layers: readonly PawnLayer[]): PawnPainting => (isMonster(layers) ? sprawling : standing);

/** From the highest topknot to the collar, fine enough for the largest frame on the finest screen. */
const face: PawnPainting = { cut: { left: 0.354, top: 0.09, side: 0.272 }, resolution: 256 };
/** Monsters carry their heads high, and those on four legs in front. */
const head = ({ offsetX, offsetY, scale }: PawnLayer): PawnPainting => ({
  cut: { left: 0.5 + offsetX / 512 - 0.3 * scale, top: 0.5 + offsetY / 512 - 0.48 * scale, side: 0.8 * scale },
  resolution: 256,
});

/** The common dead have kept their human heads, and wear helmets on them. */
const commonDead = 'monster_undead_01';

export function portraitPainting(layers: readonly PawnLayer[]): PawnPainting {
  const monster = layers.find(({ slot, sourceId }) => isMonsterSlot(slot) && sourceId !== commonDead);
  return monster ? head(monster) : face;
}

export const paintingKey = (layers: readonly PawnLayer[], painting: PawnPainting): string =>
  combatPawnCompositeKey(layers, painting.resolution, painting.cut);

export const paintPawn = (layers: readonly PawnLayer[], painting: PawnPainting): Promise<string | null> =>
  getCombatPawnComposite(layers, painting.resolution, maxEntries, painting.cut);

/** The face will be there when it is asked for. */
export function preparePortrait(person: PawnPerson): Promise<unknown> {
  const layers = buildPawnLayers(preparePawnUnit(person, {}));
  return paintPawn(layers, portraitPainting(layers));
}
