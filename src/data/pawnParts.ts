import { placePawnPicture, type PawnPlacement } from './pawnPlacement';
import { list, number, readTable, text, type RecordOf } from './table/schema';

const pawnPartSchema = {
  partId: text(),
  partType: text('body'),
  assetPath: text(),
  /** How often chance picks the part; one without weight is drawn only where something names it. */
  weight: number(1),
  /** Types of parts that this one covers. */
  hideParts: list(),
};

/** One picture that a pawn is put together from. */
export type PawnPart = RecordOf<typeof pawnPartSchema> & PawnPlacement;

export const pawnParts: readonly PawnPart[] = readTable('pawn_parts', pawnPartSchema, ['partId', 'assetPath']).map((part) => ({
  ...part,
  ...placePawnPicture('part', part.partId, part.partType, part.assetPath),
}));
export const pawnPartsById: ReadonlyMap<string, PawnPart> = new Map(pawnParts.map((part) => [part.partId, part]));

const poolOf = (wanted: string): readonly PawnPart[] =>
  pawnParts.filter(({ partType, weight }) => partType === wanted && weight > 0);

export const bodyPartPool = poolOf('body');
export const bodyBasePartPool = poolOf('body_base');
export const headNeckPartPool = poolOf('head_neck');
export const hairPartPool = poolOf('hair');

/** The ring under the feet tells the side. */
export const teamPawnBaseParts: ReadonlyMap<string, string> = new Map(
  readTable('pawn_base_by_team', { team: text(), partId: text() }, ['team', 'partId']).map(({ team, partId }) => [team, partId]),
);

export const monsterPartByAiConfig: ReadonlyMap<string, string> = new Map(
  readTable('monster_parts', { aiConfig: text(), partId: text() }, ['aiConfig', 'partId']).map(({ aiConfig, partId }) => [
    aiConfig,
    partId,
  ]),
);
