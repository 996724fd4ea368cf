import type { WorldEntity } from '../world/types';
import { hashStringFnv1a } from './random';
import { list, number, optionalText, readTable, text, type RecordOf } from './table/schema';

const raidProfileSchema = {
  id: text(),
  /** Which parties on the map can be of this kind. */
  targetType: text(),
  name: text(),
  spoilsLabel: text(),
  guardLabel: text(),
  weight: number(0, { min: 0 }),
  relationPenalty: number(),
  variantId: text(),
  tradeGoodIds: list(),
  mapIconItemId: optionalText(),
};

/** What a nation's caravan carries, or its patrol guards with. */
export type WorldRaidProfile = RecordOf<typeof raidProfileSchema>;

export const worldRaidProfiles: readonly WorldRaidProfile[] = readTable('world_raid_profiles', raidProfileSchema);

/** Only what a nation sends about its daily business can be raided. */
const isOnDailyBusiness = (entity: WorldEntity): boolean =>
  Boolean(entity.nationId) &&
  !entity.isQuestTarget &&
  !entity.strongholdId &&
  !entity.strongholdAction &&
  !entity.campaignEventId &&
  !entity.campId &&
  !entity.isBossEntity &&
  !entity.isGmTrailerMarker &&
  !entity.isGmTrailerSiegeEnemy &&
  entity.combatEncounterKind !== 'SIEGE';

/** The same party always has the same profile, by its id. */
export function getWorldRaidProfile(entity: WorldEntity | null | undefined): WorldRaidProfile | null {
  if (!entity || !isOnDailyBusiness(entity)) return null;
  const candidates = worldRaidProfiles.filter(({ targetType }) => targetType === entity.type);
  const assigned = candidates.find(({ id }) => id === entity.worldRaidProfileId);
  if (assigned) return assigned;
  let rest = hashStringFnv1a(entity.id) % candidates.reduce((sum, { weight }) => sum + weight, 0);
  return candidates.find(({ weight }) => (rest -= weight) < 0) ?? null;
}
