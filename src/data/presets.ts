/*
 * Turns table rows into typed presets when the module loads: battles, rosters and filmed routes.
 * Schemas describe the cells, and readRecord or readTable applies them. Battles and routes start
 * from raw rows, because one row feeds several records: a battle also yields its options and
 * automation, a route its markers. Disabled rows are left out in all three lists, and battles and
 * routes also need an id and a label.
 */
import type { CombatStartOptions } from '../combat/result/handOver';
import type { CombatAutomation } from '../combat/engine/automation';
import { toUpperIdList } from './table/cells';
import {
  cell,
  choice,
  flag,
  from,
  integer,
  number,
  optionalNumber,
  optionalText,
  readRecord,
  readTable,
  text,
  type Field,
  type RecordOf,
} from './table/schema';
import type { RawRow } from './table/pipeTable';
import { rawRows } from './table/tables';

/* Ready-made battles, bands and map scenes of the game master. */

const optionalUpper = (): Field<string | undefined> => ({ read: (cell) => optionalText().read(cell)?.toUpperCase() });
const ids = () => cell(toUpperIdList);
/**
 * Rounds down and then lifts to the minimum: with a minimum of 1, 2.7 becomes 2 and 0.4 becomes 1.
 * An undefined number stays undefined rather than becoming the minimum, so an option that was not
 * given can be told from one set low.
 */
const whole = (min: number): Field<number | undefined> => ({
  read: (cell) => {
    const value = optionalNumber().read(cell);
    return value === undefined ? undefined : Math.max(min, Math.floor(value));
  },
});

/**
 * Reads the cell straight from the raw row, as neither the battle nor the route schema has an
 * enabled field.
 */
const isEnabled = (row: RawRow): boolean => flag(true).read(row.enabled);

const battleSchema = {
  category: choice(['QA', 'TRAILER'], 'TRAILER'),
  id: text(),
  label: text(),
  description: text(),
  enemyType: text('BANDIT'),
  tier: integer(0, { min: 0, max: 3 }),
  /** A group that fights instead of the band. */
  playerRosterPresetId: optionalText(),
  /** Only to look at: shown over the present scene and never fought. */
  isolatedPreview: flag(),
};

/** These cells are options of the battle and go there as they are. */
const optionSchema = {
  forcedVariantId: optionalText(),
  customEnemyName: optionalText(),
  forcedDay: integer(1, { min: 1 }),
  terrainTypeOverride: from('terrainType', optionalUpper()),
  terrainSeedOverride: from('terrainSeed', whole(-Infinity)),
  encounterKindOverride: from('encounterKind', optionalUpper()),
  campEntityTypeOverride: from('campEntityType', optionalUpper()),
  openingMode: optionalUpper(),
  forcedEnemyWeaponId: optionalText(),
  preserveParty: flag(),
};

/**
 * Three of these fields take their value from a column of another name, so a renamed column has to
 * be changed in from, not in the key.
 */
const automationSchema = {
  autoPlayPlayer: flag(),
  actionDelayMs: from('automationActionDelayMs', whole(0)),
  maxActionsPerTurn: from('automationMaxActionsPerTurn', whole(1)),
  combatEndDelayMs: from('automationEndDelayMs', whole(0)),
};

/**
 * The battle's own cells lie at the top level; what the combat start takes is kept apart in
 * options.
 */
export interface GmBattlePreset extends RecordOf<typeof battleSchema> {
  readonly options: CombatStartOptions;
}

/**
 * Without autoPlayPlayer the whole automation is undefined, and delays or limits in the row have
 * no effect. With it, chasing routed enemies is always off, whatever the row says.
 */
function readAutomation(row: RawRow): CombatAutomation | undefined {
  const automation = readRecord(automationSchema, row);
  return automation.autoPlayPlayer ? { ...automation, autoChaseRoutedEnemies: false } : undefined;
}

/**
 * The enabled check comes first, so disabled rows are never parsed; the id and label can be
 * checked only after reading.
 */
export const gmBattlePresets: readonly GmBattlePreset[] = rawRows('gm_battle_presets')
  .filter(isEnabled)
  .map((row) => ({
    ...readRecord(battleSchema, row),
    options: { ...readRecord(optionSchema, row), automation: readAutomation(row) },
  }))
  .filter(({ id, label }) => id !== '' && label !== '');

const rosterSchema = {
  enabled: flag(true),
  presetId: text(),
  slotIndex: integer(0, { min: 0 }),
  team: choice(['ENEMY', 'PLAYER'], 'PLAYER'),
  headNeckId: optionalText(),
  name: text(),
  background: text(),
  formationIndex: integer(0, { min: 0 }),
  level: integer(1, { min: 1 }),
  maxHp: integer(1, { min: 1 }),
  /** 0 for a dead one. */
  hp: integer(1, { min: 0 }),
  maxFatigue: integer(1, { min: 1 }),
  fatigue: integer(0, { min: 0 }),
  meleeSkill: integer(),
  rangedSkill: integer(),
  meleeDefense: integer(),
  rangedDefense: integer(),
  resolve: integer(),
  initiative: integer(),
  mainHandId: optionalText(),
  offHandId: optionalText(),
  armorId: optionalText(),
  helmetId: optionalText(),
};

/**
 * One fighter of a group; rows with the same presetId belong together.
 */
export type GmRosterPresetMember = RecordOf<typeof rosterSchema>;

/**
 * Sorting puts the members of a preset side by side in the order of slotIndex. The filter before
 * it returns a new array, so sort, which works in place, leaves the array from readTable as it
 * was.
 */
export const gmRosterPresetMembers: readonly GmRosterPresetMember[] = readTable('gm_roster_presets', rosterSchema, [
  'presetId',
  'name',
  'background',
])
  .filter(({ enabled }) => enabled)
  .sort((a, b) => a.presetId.localeCompare(b.presetId) || a.slotIndex - b.slotIndex);

const routeKinds = ['ROAD_TO_CITY', 'CITY_CORRIDOR', 'OFFROAD_TO_WILDS'] as const;
/**
 * One field shared by the route and its markers, so a change of its minimum touches them all.
 */
const distance = number(0, { min: 0 });

const routeSchema = {
  id: text(),
  label: text(),
  description: text(),
  routeKind: choice<(typeof routeKinds)[number] | ''>(routeKinds, ''),
  preferredBiomes: ids(),
  anchorCityTypes: ids(),
  targetTerrainTypes: ids(),
  distanceMin: number(20, { min: 4 }),
  distanceMax: number(),
  landmarkRadius: distance,
  targetOvershoot: distance,
  revealRadius: distance,
  roadWeight: number(),
  offRoadWeight: number(),
  cityWeight: number(),
  campWeight: number(),
  clearHostiles: flag(true),
  clearActiveQuest: flag(true),
  branchMinAngleDeg: number(0, { min: 0, max: 180 }),
  pathColor: text('#ef4444'),
  badgeText: text(),
};

/** Somebody or something beside the way: how far along it, and how far to its right. */
const markerSchema = (kind: string) => ({
  name: from(`${kind}Name`, text()),
  type: from(`${kind}Type`, text()),
  faction: from(`${kind}Faction`, text()),
  distance: from(`${kind}Distance`, distance),
  sideOffset: from(`${kind}SideOffset`, number()),
});

/**
 * Derived from what markerSchema returns, since the schema is built anew for each column prefix.
 */
export type GmTrailerMarker = RecordOf<ReturnType<typeof markerSchema>>;

/** A march over the map, to be filmed. */
export interface GmTrailerRoutePreset extends RecordOf<typeof routeSchema> {
  /**
   * Holds at most two, the primary marker before the secondary; a marker lacking its type, faction
   * or name is left out.
   */
  readonly armies: readonly GmTrailerMarker[];
  /**
   * Needs only a name, unlike the armies.
   */
  readonly stronghold: GmTrailerMarker | null;
}

function readRoute(row: RawRow): GmTrailerRoutePreset {
  const route = readRecord(routeSchema, row);
  // The names on the left follow the order of the prefixes on the right; both must change
  // together.
  const [first, second, stronghold] = ['primaryMarker', 'secondaryMarker', 'strongholdMarker'].map((kind) =>
    readRecord(markerSchema(kind), row),
  );
  // Keeps the range in order: with distanceMin 20 and distanceMax 0 both become 20. An empty badge
  // shows the label.
  return {
    ...route,
    distanceMax: Math.max(route.distanceMin, route.distanceMax),
    badgeText: route.badgeText || route.label,
    armies: [first!, second!].filter(({ type, faction, name }) => type && faction && name),
    stronghold: stronghold!.name ? stronghold! : null,
  };
}

/**
 * A routeKind of '' stands for no usable kind, and such a route is dropped here.
 */
export const gmTrailerRoutePresets: readonly GmTrailerRoutePreset[] = rawRows('gm_trailer_route_presets')
  .filter(isEnabled)
  .map(readRoute)
  .filter(({ id, label, routeKind }) => id !== '' && label !== '' && routeKind !== '');
