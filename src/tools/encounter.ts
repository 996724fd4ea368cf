import { getBossComposition } from '../combat/setup/bossCompositions';
import { roamingBossesById } from '../combat/setup/roamingBosses';
import type { Camp, SiegeOrder, WorldEntity } from '../world/types';

export interface Whereabouts {
  /** In its own camp, where legends always are. */
  readonly camp?: boolean;
  /** Behind the walls of a city of this tier. */
  readonly siege?: number;
  /** The siege belongs to the end of the campaign. */
  readonly finale?: boolean;
}

/** An enemy to be met without a world around it. */
export function meetEnemy(type: string, { camp = false, siege, finale = false }: Whereabouts) {
  const isLegend = getBossComposition(type) !== undefined;
  const standsGuard = siege === undefined && (isLegend || camp);
  const home: Camp = { id: 'camp', x: 0, y: 0, entityType: type, isBoss: isLegend, bossCompositionKey: type };
  const entity: WorldEntity = {
    id: 'enemy',
    name: type,
    type,
    x: 1,
    y: 0,
    ...(standsGuard && { campId: home.id, isCampGuard: true, speed: 0, worldAIType: 'BOSS_CAMP' }),
    ...((isLegend || (siege === undefined && roamingBossesById.has(type))) && {
      isBossEntity: true,
      bossId: type,
      bossCompositionKey: type,
    }),
  };
  const siegeQuest: SiegeOrder = { id: 'siege', type: 'SIEGE', siegeTier: siege, questGroup: finale ? 'FINALE' : undefined };
  return {
    entity,
    camps: standsGuard ? [home] : [],
    options: siege === undefined ? {} : { siegeQuest, encounterKindOverride: 'SIEGE' },
  };
}
