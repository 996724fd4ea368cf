import { choice, flag, from, integer, list, nonZero, number, optionalText, readTable, text } from '../data/table/schema';
import { routeIds } from '../world/campaign/tables';

/* Films of the three routes and of a siege on the map: what is shot, in which order. */

export const gmTrailerRouteSequences = readTable(
  'gm_trailer_route_sequences',
  {
    enabled: flag(true),
    id: text(),
    label: text(),
    routePresetId: text(),
    routeId: choice(routeIds, 'SELF'),
    presentationType: choice(['MAJOR_EVENT', 'EVENT'], 'EVENT'),
    presentationLabel: text(),
    majorEventType: optionalText(),
    eventId: optionalText(),
    battlePresetId: text(),
    recommendedChoice: optionalText(),
    recordingHint: text(),
  },
  ['id', 'label', 'routePresetId', 'presentationLabel', 'battlePresetId'],
).filter(({ enabled }) => enabled);

export type GmTrailerRouteSequence = (typeof gmTrailerRouteSequences)[number];

export const gmTrailerSiegePresets = readTable(
  'gm_trailer_siege_presets',
  {
    enabled: flag(true),
    id: text(),
    label: text(),
    description: text(),
    strongholdName: text(),
    preferredTerrainTypes: list(),
    revealRadius: nonZero(1, { min: 1 }),
    /** Between the outermost army and the edge of the map. */
    edgePadding: number(0, { min: 0 }),
    minCityDistance: number(0, { min: 0 }),
    clearHostiles: flag(true),
    clearActiveQuest: flag(true),
    badgeText: text(),
    badgeColor: text('#ef4444'),
  },
  ['id', 'label', 'strongholdName', 'preferredTerrainTypes'],
).filter(({ enabled }) => enabled);

export type GmTrailerSiegePreset = (typeof gmTrailerSiegePresets)[number];

/** The armies around a besieged stronghold, by the place each begins at. */
export const gmTrailerSiegeRingSlots = readTable(
  'gm_trailer_siege_ring',
  {
    enabled: flag(true),
    presetId: text(),
    slotIndex: integer(1, { min: 1 }),
    /** From the east towards the south. */
    angleDeg: number(),
    radius: nonZero(1, { min: 0.5 }),
    type: from('enemyType', text('ARMY')),
    name: from('enemyName', text()),
    worldAIType: text('BANDIT'),
    speed: nonZero(0.2, { min: 0.01 }),
    alertRadius: number(0, { min: 0.5 }),
    chaseRadius: number(0, { min: 0.5 }),
    showLabel: flag(),
  },
  ['presetId', 'name'],
)
  .filter(({ enabled }) => enabled)
  .sort((a, b) => a.slotIndex - b.slotIndex);

export type GmTrailerSiegeRingSlot = (typeof gmTrailerSiegeRingSlots)[number];
