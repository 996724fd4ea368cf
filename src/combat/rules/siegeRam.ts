import { atLeastOne } from '../../data/numbers';
import { remembered } from '../../data/remember';
import { combatTerrainTypes } from '../../data/terrainTypes';
import type { CombatState, CombatUnit, Hex } from '../types';
import {
  findUnitAtHex,
  footprintDistanceToHex,
  getUnitFootprintHexes,
  isActiveUnit,
  unitFootprintDistance,
  unitOccupiesHex,
} from './footprint';
import {
  canMoveAcrossHeight,
  cellAt,
  hexCodeOf,
  hexDistance,
  hexFromCode,
  hexKey,
  hexNeighbors,
  isBorderSiege,
  isInsideBattlefield,
  sameHex,
} from './hex';

// The gate

export type SiegeGateBlockState = 'BLOCKED' | 'TRANSIT_ONLY' | 'NONE';
type SiegeState = Pick<CombatState, 'siege' | 'units'>;

export const findSiegeGate = ({ siege, units }: SiegeState): CombatUnit | undefined =>
  siege && units.find((unit) => unit.id === siege.gateUnitId || unit.combatRole === 'SIEGE_GATE');

/** The hexes of the gate's towers stay blocked for good; those of the gate itself can be crossed once it is destroyed. */
const gateHexes = remembered((state: SiegeState): ReadonlyMap<number, SiegeGateBlockState> => {
  const blocks = new Map<number, SiegeGateBlockState>();
  const gate = findSiegeGate(state);
  if (!gate) return blocks;
  for (const hex of getUnitFootprintHexes(gate)) blocks.set(hexCodeOf(hex), gate.isDead ? 'TRANSIT_ONLY' : 'BLOCKED');
  for (const { q, r } of gate.combatImpassableOffsets ?? []) {
    blocks.set(hexCodeOf({ q: gate.combatPos.q + q, r: gate.combatPos.r + r }), 'BLOCKED');
  }
  return blocks;
});

export const getSiegeGateBlockState = (state: SiegeState, hex: Hex): SiegeGateBlockState =>
  isBorderSiege(state) ? (gateHexes(state).get(hexCodeOf(hex)) ?? 'NONE') : 'NONE';

const noHexes: ReadonlySet<string> = new Set();

const blockedKeys = remembered(
  (state: SiegeState): ReadonlySet<string> =>
    new Set([...gateHexes(state)].filter(([, block]) => block === 'BLOCKED').map(([code]) => hexKey(hexFromCode(code)))),
);

export const getSiegeGateBlockedHexes = (state: SiegeState): ReadonlySet<string> =>
  isBorderSiege(state) ? blockedKeys(state) : noHexes;

/** Where a unit may come to a halt. */
export const isHexFreeOfSiegeGate = (state: SiegeState, hex: Hex): boolean => getSiegeGateBlockState(state, hex) === 'NONE';
/** Where a unit may pass but not stay: the rubble of the gate. */
export const isSiegeGateTransitHex = (state: SiegeState, hex: Hex): boolean =>
  getSiegeGateBlockState(state, hex) === 'TRANSIT_ONLY';

/** While the gate stands, no unit can walk from one side of the wall to the other. */
export function isSiegeGateShut(state: SiegeState): boolean {
  const gate = isBorderSiege(state) ? findSiegeGate(state) : undefined;
  return gate !== undefined && !gate.isDead && gate.hp > 0;
}

/** Defenders behind the gate wait for it to fall. */
export const isHoldingSiegeReserve = (unit: CombatUnit, state: SiegeState): boolean =>
  unit.team === 'ENEMY' && !unit.isCombatStructure && unit.siegeReserveUntilGateBreached === true && isSiegeGateShut(state);

export function isPassableTerrainHex({ terrainGrid }: Pick<CombatState, 'terrainGrid'>, hex: Hex): boolean {
  const cell = cellAt(terrainGrid, hex);
  return !cell || combatTerrainTypes.get(cell.type)?.passable !== false;
}

/** Ground of the battlefield that a unit can stand on, whoever stands there now. */
export const isOpenGround = (state: CombatState, hex: Hex): boolean =>
  isInsideBattlefield(hex, state) && isPassableTerrainHex(state, hex) && isHexFreeOfSiegeGate(state, hex);

// The ram and its crew

export type RamStall = 'ENGINEERS_DOWN' | 'ENGAGED' | 'BLOCKED' | 'PLAYER_BLOCKING' | 'ALLY_BLOCKED';

export interface Blocker {
  readonly blockingUnitId?: string;
  readonly blockingUnitName?: string;
}

export type SiegeRamEvent =
  | { readonly type: 'NONE' }
  | ({ readonly type: 'STALLED'; readonly reason: RamStall } & Blocker)
  | { readonly type: 'BASHED_GATE'; readonly damage: number; readonly gateHp: number; readonly breached: boolean }
  | ({
      readonly type: 'MOVED';
      readonly from: Hex;
      readonly to: Hex;
      readonly yieldedUnitIds?: readonly string[];
      readonly yieldedUnitNames?: readonly string[];
      readonly stoppedReason?: RamStall;
    } & Blocker);

export interface SiegeRamTurn {
  readonly state: CombatState;
  readonly event: SiegeRamEvent;
}

const findRam = ({ siege, units }: SiegeState): CombatUnit | undefined =>
  siege && units.find((unit) => unit.id === siege.ramUnitId);

const workingEngineers = ({ siege, units }: SiegeState): CombatUnit[] =>
  (siege?.engineerUnitIds ?? []).flatMap((id) => units.filter((unit) => unit.id === id && isActiveUnit(unit)));

/** Too few engineers are left to move the ram, and the gate still stands: the assault has failed. */
export function areSiegeEngineersDown(state: SiegeState): boolean {
  const gate = findSiegeGate(state);
  if (!state.siege || !gate || gate.isDead) return false;
  return workingEngineers(state).length < state.siege.requiredEngineers;
}

const threatens = (enemy: CombatUnit, unit: CombatUnit): boolean =>
  enemy.team !== unit.team && !enemy.isCombatStructure && isActiveUnit(enemy);

const findAssailant = (unit: CombatUnit, { units }: Pick<CombatState, 'units'>): CombatUnit | undefined =>
  units.find((other) => threatens(other, unit) && unitFootprintDistance(other, unit) === 1);

const isEngagedInMelee = (unit: CombatUnit, state: Pick<CombatState, 'units'>): boolean =>
  findAssailant(unit, state) !== undefined;

/** The row that the ram still has to roll along; allies keep off it. */
export function getSiegeRamLane(state: SiegeState): ReadonlySet<string> {
  const [ram, gate] = [findRam(state), findSiegeGate(state)];
  if (!ram || !gate || ram.isDead || gate.isDead) return noHexes;
  const [from, to] = [ram.combatPos.q, gate.combatPos.q].sort((a, b) => a - b) as [number, number];
  const between = Math.max(0, to - from - 1);
  return new Set(Array.from({ length: between }, (_, step) => hexKey({ q: from + 1 + step, r: ram.combatPos.r })));
}

// Rolling forward

const withUnits = (state: CombatState, changed: readonly CombatUnit[]): CombatState => ({
  ...state,
  units: state.units.map((unit) => changed.find(({ id }) => id === unit.id) ?? unit),
});

const spent = (unit: CombatUnit, combatPos = unit.combatPos): CombatUnit => ({
  ...unit,
  combatPos,
  currentAP: 0,
  movedThisTurn: true,
});

/** Where an ally steps aside to: never ahead of the ram, never into an enemy's reach. */
function findRamYieldHex(unit: CombatUnit, ram: CombatUnit, gate: CombatUnit, state: CombatState, nextRamHex: Hex): Hex | null {
  if (isEngagedInMelee(unit, state)) return null;
  const { q, r } = unit.combatPos;
  const ahead = Math.sign(gate.combatPos.q - ram.combatPos.q);
  const lane = getSiegeRamLane(state);
  const enemies = state.units.filter((other) => threatens(other, unit));
  const candidates = hexNeighbors(q, r).filter(
    (hex) =>
      (hex.q - q) * ahead <= 0 &&
      !lane.has(hexKey(hex)) &&
      !sameHex(hex, nextRamHex) &&
      isOpenGround(state, hex) &&
      canMoveAcrossHeight(state, unit.combatPos, hex) &&
      !findUnitAtHex(state.units, hex) &&
      enemies.every((enemy) => hexDistance(enemy.combatPos, hex) > 1),
  );
  const detour = (hex: Hex) => [Math.abs(hex.q - q), Math.abs(hex.r - r), hex.r, hex.q];
  return candidates.sort((a, b) => compareInOrder(detour(a), detour(b)))[0] ?? null;
}

const compareInOrder = (a: readonly number[], b: readonly number[]): number => {
  const place = a.findIndex((value, index) => value !== b[index]);
  return place < 0 ? 0 : a[place]! - b[place]!;
};

/** Why the ram halts; without a reason it has simply arrived. */
interface Halt {
  readonly reason?: RamStall;
  readonly blocker?: CombatUnit;
}

interface RamStep {
  readonly state: CombatState;
  readonly halt?: Halt;
  readonly yielded?: CombatUnit;
}

/** The hex beside the ram on its own row that is nearer to the gate; of two the nearer, then the eastern one. */
function nextRamHex(ram: CombatUnit, gate: CombatUnit): Hex | undefined {
  const { q, r } = ram.combatPos;
  const toGate = (hex: Hex) => footprintDistanceToHex(gate, hex);
  return [
    { q: q + 1, r },
    { q: q - 1, r },
  ]
    .filter((hex) => toGate(hex) < toGate(ram.combatPos))
    .sort((a, b) => toGate(a) - toGate(b))[0];
}

/** Tells the ram and its crew, which never stand in each other's way, from everybody else. */
function isOutsider({ siege }: CombatState): (unit: CombatUnit) => boolean {
  const crew = new Set([siege?.ramUnitId, ...(siege?.engineerUnitIds ?? [])]);
  return ({ id }) => !crew.has(id);
}

/** Whether an ally doesn't make way by itself: only the player moves his own units, and nobody moves a structure. */
const staysPut = ({ isAiControlled, isCombatStructure }: CombatUnit): boolean => !isAiControlled || isCombatStructure === true;

function haltBy(unit: CombatUnit, ram: CombatUnit): Halt {
  if (unit.team !== ram.team) return { reason: unit.isCombatStructure ? 'BLOCKED' : 'ENGAGED', blocker: unit };
  return { reason: staysPut(unit) ? 'PLAYER_BLOCKING' : 'ALLY_BLOCKED', blocker: unit };
}

/** Enemies come first, then those who only the player can move, then those who can step aside. */
function findUnitInWay(state: CombatState, ram: CombatUnit, hex: Hex): CombatUnit | undefined {
  const inWay = state.units.filter((unit) => isActiveUnit(unit) && unitOccupiesHex(unit, hex)).filter(isOutsider(state));
  return inWay.find((unit) => unit.team !== ram.team) ?? inWay.find(staysPut) ?? inWay[0];
}

function clearWay(state: CombatState, ram: CombatUnit, gate: CombatUnit, hex: Hex): RamStep {
  const unit = findUnitInWay(state, ram, hex);
  if (!unit) return { state };
  if (unit.team !== ram.team || staysPut(unit)) return { state, halt: haltBy(unit, ram) };
  const assailant = findAssailant(unit, state);
  if (assailant) return { state, halt: haltBy(assailant, ram) };
  const aside = findRamYieldHex(unit, ram, gate, state, hex);
  if (!aside) return { state, halt: haltBy(unit, ram) };
  return { state: withUnits(state, [{ ...unit, combatPos: aside }]), yielded: unit };
}

/** The open hexes behind and beside the ram, nearest the middle row first: those free for its crew, and the units on the others. */
function crewPlaces(state: CombatState, ramHex: Hex): { readonly free: readonly Hex[]; readonly takers: readonly CombatUnit[] } {
  const places = hexNeighbors(ramHex.q, ramHex.r)
    .filter((hex) => hex.q <= ramHex.q && isOpenGround(state, hex))
    .sort((a, b) => compareInOrder([Math.abs(a.r), a.r], [Math.abs(b.r), b.r]))
    .map((hex) => ({ hex, taker: findUnitAtHex(state.units, hex, isOutsider(state)) }));
  return {
    free: places.filter(({ taker }) => !taker).map(({ hex }) => hex),
    takers: places.flatMap(({ taker }) => taker ?? []),
  };
}

function rollOneHex(state: CombatState, ram: CombatUnit, gate: CombatUnit): RamStep {
  const hex = nextRamHex(ram, gate);
  if (!hex || !isOpenGround(state, hex) || !canMoveAcrossHeight(state, ram.combatPos, hex)) {
    return { state, halt: { reason: 'BLOCKED' } };
  }
  const cleared = clearWay(state, ram, gate, hex);
  if (cleared.halt) return cleared;
  const engineers = workingEngineers(cleared.state);
  const { free, takers } = crewPlaces(cleared.state, hex);
  if (free.length < engineers.length) {
    // Of several units in the way, name the one that the player can move.
    const taker = takers.find((unit) => unit.team === ram.team && staysPut(unit)) ?? takers[0];
    return { ...cleared, halt: taker ? haltBy(taker, ram) : { reason: 'BLOCKED' } };
  }
  const crew = engineers.map((engineer, index) => spent(engineer, free[index]));
  return { ...cleared, state: withUnits(cleared.state, [spent(ram, hex), ...crew]) };
}

const isRamEngaged = (state: CombatState, ram: CombatUnit): boolean =>
  [ram, ...workingEngineers(state)].some((unit) => isEngagedInMelee(unit, state));

const named = (unit: CombatUnit | undefined): Blocker => (unit ? { blockingUnitId: unit.id, blockingUnitName: unit.name } : {});

function rollForward(state: CombatState, start: CombatUnit, gate: CombatUnit): SiegeRamTurn {
  const reach = atLeastOne(state.siege?.ramAdvanceDistance ?? 1);
  const yielded: CombatUnit[] = [];
  let current = state;
  let ram = start;
  let halt: Halt | undefined;
  for (let steps = 0; steps < reach && !halt; steps++) {
    if (steps > 0 && isRamEngaged(current, ram)) halt = { reason: 'ENGAGED' };
    else if (unitFootprintDistance(ram, gate) <= 1) halt = {};
    else {
      const step = rollOneHex(current, ram, gate);
      if (step.yielded) yielded.push(step.yielded);
      current = step.state;
      halt = step.halt;
      ram = findRam(current)!;
    }
  }

  if (sameHex(ram.combatPos, start.combatPos)) {
    return { state, event: { type: 'STALLED', reason: halt?.reason ?? 'BLOCKED', ...named(halt?.blocker) } };
  }
  return {
    state: current,
    event: {
      type: 'MOVED',
      from: start.combatPos,
      to: ram.combatPos,
      ...(yielded.length > 0 && {
        yieldedUnitIds: yielded.map(({ id }) => id),
        yieldedUnitNames: yielded.map(({ name }) => name),
      }),
      ...(halt?.reason && { stoppedReason: halt.reason, ...named(halt.blocker) }),
    },
  };
}

function strikeGate(state: CombatState, ram: CombatUnit, gate: CombatUnit, damage: number): SiegeRamTurn {
  const gateHp = Math.max(0, gate.hp - damage);
  const breached = gateHp === 0;
  return {
    state: withUnits(state, [{ ...gate, hp: gateHp, isDead: breached }, spent(ram)]),
    event: { type: 'BASHED_GATE', damage, gateHp, breached },
  };
}

/** The ram's whole turn: it stalls, strikes, or rolls on with its crew. */
export function advanceSiegeRam(state: CombatState): SiegeRamTurn {
  const { siege } = state;
  const [ram, gate] = [findRam(state), findSiegeGate(state)];
  if (!siege || !ram || !gate || ram.isDead || gate.isDead) return { state, event: { type: 'NONE' } };
  if (workingEngineers(state).length < siege.requiredEngineers) {
    return { state, event: { type: 'STALLED', reason: 'ENGINEERS_DOWN' } };
  }
  if (isRamEngaged(state, ram)) return { state, event: { type: 'STALLED', reason: 'ENGAGED' } };
  return unitFootprintDistance(ram, gate) <= 1 ? strikeGate(state, ram, gate, siege.ramDamage) : rollForward(state, ram, gate);
}
