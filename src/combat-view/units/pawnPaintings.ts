import { uiConfig } from '../../data/uiConfig';
import { combatPawnCompositeKey, getCombatPawnComposite, wholeCanvas, type PawnCut } from './pawnComposite';
import { buildPawnLayers, preparePawnUnit, type PawnLayer, type PawnPerson } from './pawnLayers';

/** What of a pawn's canvas is painted as one picture, and on how many pixels. Half of the canvas is air: nobody pays for that. */
export interface PawnPainting {
  readonly cut: PawnCut;
  readonly resolution: number;
}

const { combatPawnCompositeResolutionPx: resolution, combatPawnCompositeCacheEntries: maxEntries } = uiConfig;

const isMonster = (layers: readonly PawnLayer[]): boolean => layers.some(({ slot }) => slot.startsWith('monster'));

/** Whoever is human stands in here with the longest spear. */
const standing: PawnPainting = { cut: { left: 0.16, top: 0.08, side: 0.64 }, resolution };
const sprawling: PawnPainting = { cut: wholeCanvas, resolution };

export const figurePainting = (layers: readonly PawnLayer[]): PawnPainting => (isMonster(layers) ? sprawling : standing);

/** From the highest topknot to the collar, fine enough for the largest frame on the finest screen. */
const face: PawnPainting = { cut: { left: 0.354, top: 0.09, side: 0.272 }, resolution: 256 };
/** Monsters wear their heads where they like. */
const front: PawnPainting = { cut: { left: 0.25, top: 0.15, side: 0.5 }, resolution: 256 };

/** The common dead have kept their heads, and wear helmets on them. */
const hasHumanHead = (layers: readonly PawnLayer[]): boolean =>
  !isMonster(layers) || layers.some(({ sourceId }) => sourceId === 'monster_undead_01');

export const portraitPainting = (layers: readonly PawnLayer[]): PawnPainting => (hasHumanHead(layers) ? face : front);

export const paintingKey = (layers: readonly PawnLayer[], painting: PawnPainting): string =>
  combatPawnCompositeKey(layers, painting.resolution, painting.cut);

export const paintPawn = (layers: readonly PawnLayer[], painting: PawnPainting): Promise<string | null> =>
  getCombatPawnComposite(layers, painting.resolution, maxEntries, painting.cut);

/** The face will be there when it is asked for. */
export function preparePortrait(person: PawnPerson): Promise<unknown> {
  const layers = buildPawnLayers(preparePawnUnit(person, {}));
  return paintPawn(layers, portraitPainting(layers));
}
