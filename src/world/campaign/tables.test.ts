/*
 * Guards the links between the campaign's tables, which name each other's rows by plain text that
 * the type checker can't follow. The tests mostly collect the offending rows and compare them with
 * an empty list, so a failure prints the rows to mend.
 */
import { expect, test } from 'vitest';
import { biomesById } from '../../data/biomes';
import { findSiegeCommander } from '../../combat/setup/siegeTiers';
import { strongholdBuildingIds, strongholdBuildings, strongholdRankOrder, strongholdRanks } from '../stronghold/tables';
import { resolveQuestTargetKind } from './questTargets';
import {
  findMajorEventOutcome,
  findMajorEventResolution,
  getRouteEnding,
  getRouteStages,
  majorEventQuestTemplates,
  majorEvents,
  routeIds,
  routeStages,
} from './tables';

test('every event can be won by every route, and has a contract for each', () => {
  const pairs = majorEvents.flatMap(({ id }) => routeIds.map((routeId) => ({ eventType: id, routeId })));
  // A pair needs a row in three separate tables: the resolution for the realm, the effect on the
  // city, and a contract.
  const incomplete = pairs.filter(
    ({ eventType, routeId }) =>
      !findMajorEventResolution(eventType, routeId) ||
      !findMajorEventOutcome({ eventType, routeId }) ||
      !majorEventQuestTemplates.some((quest) => quest.eventId === eventType && quest.routeId === routeId),
  );
  expect(incomplete).toEqual([]);
  expect(majorEvents.flatMap(({ affectedBiomes }) => affectedBiomes).filter((id) => !biomesById.has(id))).toEqual([]);
});

test.each(routeIds)('the finale of %s goes stage by stage to a last siege and an ending', (route) => {
  const stages = getRouteStages(route);
  // Indexes must run 1, 2, 3 without gap or duplicate, because startFinale begins at stage 1.
  expect(stages.map(({ stageIndex }) => stageIndex)).toEqual(stages.map((_, place) => place + 1));
  // Compares flags place by place, so a FINAL_BOSS before the end fails just as a missing one at
  // the end does.
  expect(stages.map(({ checkpointType }) => checkpointType === 'FINAL_BOSS')).toEqual(
    stages.map((_, place) => place === stages.length - 1),
  );
  expect(getRouteEnding(route)?.description).toBeTruthy();
});

test('every commander and enemy that a contract names is in the tables', () => {
  const commanders = routeStages.filter(({ questType }) => questType === 'SIEGE').map((stage) => stage.siegeCommanderName);
  expect(commanders.filter((name) => !findSiegeCommander(name ?? ''))).toEqual([]);
  const targets = [...routeStages, ...majorEventQuestTemplates].flatMap(({ targetEntityName }) => targetEntityName ?? []);
  // resolveQuestTargetKind falls back to BANDIT for a name that it finds in neither of its tables,
  // so that type marks an unknown name here.
  expect(targets.filter((name) => resolveQuestTargetKind(name).entityType === 'BANDIT')).toEqual([]);
});

test('every rank allows the buildings that the next one asks for', () => {
  expect(strongholdRanks.map(({ rankId }) => rankId)).toEqual(strongholdRankOrder);
  expect(Math.max(...strongholdRanks.map(({ minBuildings }) => minBuildings))).toBeLessThanOrEqual(strongholdBuildingIds.length);
  expect(strongholdBuildings).toHaveLength(strongholdBuildingIds.length * 3);
});
