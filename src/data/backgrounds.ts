import { from, indexById, integer, list, number, range, readTable, text, type RecordOf } from './table/schema';

/** What a person did before the war. Ranges are added to the base roll of a new person's stats. */
const backgroundSchema = {
  id: text(),
  name: text(),
  icon: text(),
  salaryMult: number(1),
  gearQuality: integer(0, { min: 0, max: 2 }),
  recruitTier: integer(),
  recruitWeight: number(1, { min: 0 }),
  preferredCityTypes: list(),
  preferredBiomes: list(),
  preferredFacilities: list(),
  hpMod: range(),
  fatigueMod: range(),
  resolveMod: range(),
  meleeSkillMod: range(),
  rangedSkillMod: range(),
  meleeDefMod: range(),
  rangedDefMod: range(),
  initMod: range(),
  desc: text(),
  preferredTraits: list(),
  iconAssetPath: text(),
};

export type Background = RecordOf<typeof backgroundSchema>;

export const backgroundsById: ReadonlyMap<string, Background> = indexById(readTable('backgrounds', backgroundSchema));

/** Enemies can't be hired, so their table has no columns for that, and it has one range for both defences. */
export const enemyBackgroundsById: ReadonlyMap<string, Background> = indexById(
  readTable('enemy_backgrounds', {
    ...backgroundSchema,
    meleeDefMod: from('defMod', range()),
    rangedDefMod: from('defMod', range()),
  }),
);

export type BackgroundSource = 'PLAYER' | 'ENEMY';

export const getBackgroundsBySource = (source: BackgroundSource = 'PLAYER'): ReadonlyMap<string, Background> =>
  source === 'ENEMY' ? enemyBackgroundsById : backgroundsById;

export interface BackgroundBearer {
  readonly backgroundId?: string;
  readonly background?: string;
}

const idsByName = new Map([...backgroundsById.values()].reverse().map(({ id, name }) => [name, id]));

/** The id of a background that recruits can have. Enemies and older records are matched by the background's name. */
export function resolveBackgroundId({ backgroundId, background }: BackgroundBearer): string | null {
  const id = backgroundId?.trim() ?? '';
  const text = background?.trim() ?? '';
  if (backgroundsById.has(id)) return id;
  return backgroundsById.has(text) ? text : (idsByName.get(text) ?? null);
}

export const getBackground = (member: BackgroundBearer): Background | null =>
  backgroundsById.get(resolveBackgroundId(member) ?? '') ?? null;

/** A band without a limit may hire anybody. */
const isWithinTier = ({ recruitTier }: Background, maxRecruitTier = Infinity): boolean => recruitTier <= maxRecruitTier;

export const backgroundIdsWithinTier = (maxRecruitTier?: number): string[] =>
  [...backgroundsById.values()].filter((background) => isWithinTier(background, maxRecruitTier)).map(({ id }) => id);

export function isBackgroundWithinTier(backgroundId: string, maxRecruitTier?: number): boolean {
  const background = backgroundsById.get(backgroundId);
  return background !== undefined && isWithinTier(background, maxRecruitTier);
}
