import { choice, flag, optionalText, readTable, text } from '../data/table/schema';

/** Films of the three routes and of a siege on the map: what is shot, in which order. */

export const gmTrailerRouteSequences = readTable(
  'gm_trailer_route_sequences',
  {
    enabled: flag(true),
    id: text(),
    label: text(),
    routePresetId: text(),
    routeId: choice(['QIN', 'FEUDATORY', 'SELF'], 'SELF'),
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
    badgeText: text(),
    badgeColor: text(),
  },
  ['id', 'label', 'strongholdName'],
).filter(({ enabled }) => enabled);
