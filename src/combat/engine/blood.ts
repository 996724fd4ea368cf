/*
 * Turns losses of hit points into stains on the ground and short-lived bursts.
 * `applyBloodForStateChange` compares two battle states, finds who lost HP and lets
 * `addBloodStain` choose kind, picture and place, after which `soak` fits the stain into its cell.
 * Settings and rules are read from tables once, when the module loads. The running number in
 * `BloodState` feeds the hashes, so stains must be added in the same order to come out the same.
 * Functions return the object they were given when nothing changes, and callers compare by
 * identity.
 */
import { pickWeighted } from '../../data/random';
import { flag, number, readTable, text } from '../../data/table/schema';
import { requireNumbers, settingsTable } from '../../data/table/settings';
import { isCorpse } from '../rules/footprint';
import { hexKey } from '../rules/hex';
import type { CombatState, CombatUnit, Hex } from '../types';

/**
 * Blood on the ground, derived from every loss of hit points. Nothing is drawn from the battle's dice: picture, size and place are
 * hashes of the seed, the unit and a running number, so the same battle leaves the same stains.
 */
export interface BloodState {
  /**
   * Number of the latest stain. It goes up by one with each stain added and is never reused, even
   * when the stain only darkens an older one.
   */
  readonly sequence: number;
  /** By hex key. */
  readonly cells: Readonly<Record<string, readonly BloodStain[]>>;
  readonly bursts: readonly BloodBurst[];
}

export type BloodKind = 'drops' | 'splash' | 'pool';

/** Widths and offsets are shares of a cell's width. */
export interface BloodStain {
  readonly id: number;
  readonly assetId: string;
  readonly q: number;
  readonly r: number;
  readonly kind: BloodKind;
  /** On the battle's clock; negative for what lay there when the battle opened. */
  readonly bornAt: number;
  readonly width: number;
  readonly offsetX: number;
  readonly offsetY: number;
  readonly rotation: number;
  readonly opacity: number;
}

export interface BloodBurst extends BloodStain {
  readonly direction: number;
}

export type BloodCause = 'impact' | 'bleed';

/** Who caused the loss of HP, and how. Blood sprays away from the attacker. */
export interface BloodSource {
  readonly attackerId?: string;
  readonly cause?: BloodCause;
}

/** A shot still in the air or just landed; the view's own records will do. */
export interface BloodAttackLine {
  readonly fromQ: number;
  readonly fromR: number;
  readonly toQ: number;
  readonly toR: number;
  readonly startTime: number;
}

const settingKeys = [
  'heavyDamageRatio',
  'maxStainsPerCell',
  'maxCells',
  'maxBursts',
  'maxOpacity',
  'saturationStep',
  'offsetRadius',
  'injurySideOffset',
  'injuryFrontOffset',
  'poolOffsetRadius',
  'clipInsetPx',
  'burstDurationMs',
  'poolGrowDurationMs',
  'initialScale',
  'burstTravelRatio',
  'burstScale',
  'burstOpacity',
  'burstHeightRatio',
  'burstLightWidthRatio',
  'burstHeavyWidthRatio',
  'burstAnchorX',
  'impactLinkWindowMs',
] as const;

/**
 * A negative number stops the module from loading, so later code needn't check for one. Blood is
 * enabled only by the exact text `true`; a missing setting leaves it off.
 */
function readBloodSettings() {
  const complaint = 'combat_blood_settings: invalid ';
  const numbers = requireNumbers('combat_blood_settings', settingKeys, complaint);
  const negative = settingKeys.find((key) => numbers[key] < 0);
  if (negative) throw new Error(complaint + negative);
  return { ...numbers, enabled: settingsTable('combat_blood_settings').readConfigText('enabled', '') === 'true' };
}

export const combatBloodSettings = readBloodSettings();

export const bloodDecalAssets = readTable('blood_decals', {
  id: text(),
  kind: text(),
  assetPath: text(),
  weight: number(),
  minWidth: number(),
  maxWidth: number(),
  opacity: number(),
});
export type BloodDecal = (typeof bloodDecalAssets)[number];
export const bloodDecalById: ReadonlyMap<string, BloodDecal> = new Map(bloodDecalAssets.map((decal) => [decal.id, decal]));

const bloodMaterialRules = readTable('blood_materials', { matchType: text(), matchValue: text(), enabled: flag() });

const bloodGroundRules = readTable('blood_grounds', {
  groundType: text(),
  enabled: flag(),
  opacityMultiplier: number(),
});
export type BloodGroundRule = (typeof bloodGroundRules)[number];
const groundRuleByType = new Map(bloodGroundRules.map((rule) => [rule.groundType, rule]));
/**
 * The `*` row serves every ground type without a rule of its own, so the table must contain one.
 */
export const getBloodGroundRule = (groundType: string): BloodGroundRule =>
  groundRuleByType.get(groundType) ?? groundRuleByType.get('*')!;

type Bleeder = Pick<CombatUnit, 'isCombatStructure' | 'hasEscaped' | 'aiType' | 'aiConfig' | 'unitType'>;

/**
 * A `matchType` that is not a key here matches no unit, and its rule is passed over.
 */
const materialMatches: Readonly<Record<string, (unit: Bleeder, value: string) => boolean>> = {
  default: () => true,
  aiConfig: (unit, value) => unit.aiConfig?.includes(value) ?? false,
  aiType: (unit, value) => unit.aiType === value,
  unitType: (unit, value) => unit.unitType === value,
};

/**
 * The first matching rule decides, so the table's order matters: a `default` row matches everybody
 * and hides the rows below it. A unit that no rule matches does not bleed.
 */
export const unitBleeds = (unit: Bleeder): boolean =>
  !unit.isCombatStructure &&
  !unit.hasEscaped &&
  (bloodMaterialRules.find((rule) => materialMatches[rule.matchType]?.(unit, rule.matchValue))?.enabled ?? false);

const createBloodState = (): BloodState => ({ sequence: 0, cells: {}, bursts: [] });

/** FNV-1a with the finaliser of MurmurHash3, so that neighbouring texts land far apart. */
function hashToUnitInterval(label: string): number {
  // `Math.imul` keeps the product within 32 bits. The final `>>> 0` makes the number unsigned, so
  // the division gives a value from 0 up to but not including 1.
  let hash = 2166136261;
  for (let i = 0; i < label.length; i++) hash = Math.imul(hash ^ label.charCodeAt(i), 16777619);
  hash = Math.imul(hash ^ (hash >>> 16), 2246822507);
  hash = Math.imul(hash ^ (hash >>> 13), 3266489909);
  return ((hash ^ (hash >>> 16)) >>> 0) / 4294967296;
}

const angleBetweenHexes = (from: Hex, to: Hex): number => {
  const q = to.q - from.q;
  // Converts the axial difference to flat coordinates first, in units of the hex's size. One step
  // in `q` gives (1.5, 0.87), an angle of 30 degrees; one step in `r` points along the second
  // axis, at 90.
  return Math.atan2(Math.sqrt(3) * (to.r - from.r + q / 2), 1.5 * q);
};

/**
 * The hash stands in for a random draw, so the battle's dice are left alone. Each kind needs at
 * least one decal in the table, because the last one is the fallback.
 */
function pickBloodDecal(kind: BloodKind, value: number): BloodDecal {
  const decals = bloodDecalAssets.filter((decal) => decal.kind === kind);
  return (
    pickWeighted(
      decals,
      (decal) => decal.weight,
      () => value,
    ) ?? decals.at(-1)!
  );
}

type Victim = Bleeder & Pick<CombatUnit, 'id' | 'combatPos' | 'maxHp' | 'isDead'>;

function addBloodStain(
  blood: BloodState,
  unit: Victim,
  damage: number,
  killed: boolean,
  now: number,
  seed: number,
  { cause = 'impact' }: Pick<BloodSource, 'cause'>,
  source?: Hex,
): BloodState {
  // Hands back the same object when there is nothing to stain, which the callers use to tell
  // whether anyone bled.
  if (damage <= 0 || unit.isDead || !unitBleeds(unit)) return blood;
  const settings = combatBloodSettings;
  const key = hexKey(unit.combatPos);
  const stains = blood.cells[key] ?? [];
  // Once `maxCells` cells are stained no new one is begun, but cells that already have blood go on
  // taking it.
  if (stains.length === 0 && Object.keys(blood.cells).length >= settings.maxCells) return blood;

  const id = blood.sequence + 1;
  // The stain's number is part of the text, so repeated wounds of one unit look different, and the
  // label keeps size, place and rotation independent of one another.
  const hash = (label: string) => hashToUnitInterval(`${seed}:${unit.id}:${id}:${label}`);
  // Steady bleeding never counts as heavy, however much it takes. The lower bound of 1 avoids a
  // division by zero.
  const isHeavy = cause !== 'bleed' && damage / Math.max(1, unit.maxHp) >= settings.heavyDamageRatio;
  const kind = killed ? 'pool' : isHeavy ? 'splash' : 'drops';
  const decal = pickBloodDecal(kind, hash('asset'));
  // Points from the attacker to the victim; without a known source the angle is hashed too.
  const direction = source ? angleBetweenHexes(source, unit.combatPos) : hash('direction') * 2 * Math.PI;
  // Stretches a hash from 0..1 to both sides of zero: 0.75 with a radius of 0.2 gives 0.1.
  const spread = (label: string) => (2 * hash(label) - 1) * (killed ? settings.poolOffsetRadius : settings.offsetRadius);
  const side = hash('side') < 0.5 ? -1 : 1;
  const stain: BloodStain = {
    id,
    assetId: decal.id,
    q: unit.combatPos.q,
    r: unit.combatPos.r,
    kind,
    bornAt: now,
    width: decal.minWidth + hash('size') * (decal.maxWidth - decal.minWidth),
    offsetX: (killed ? 0 : side * settings.injurySideOffset) + spread('x'),
    offsetY: (killed ? 0 : settings.injuryFrontOffset) + spread('y'),
    rotation: kind === 'splash' ? direction : hash('rotation') * 2 * Math.PI,
    opacity: decal.opacity,
  };

  // Old bursts are cleared out only when a new stain is added, so expired ones may remain in the
  // state until then.
  const bursts = blood.bursts.filter((burst) => now - burst.bornAt < settings.burstDurationMs);
  // Bleeding drips without a spray. Other wounds also throw a splash picture in the direction of
  // the blow, centred on the cell.
  if (cause !== 'bleed') {
    bursts.push({
      ...stain,
      assetId: pickBloodDecal('splash', hash('spray')).id,
      width: kind === 'drops' ? settings.burstLightWidthRatio : settings.burstHeavyWidthRatio,
      offsetX: 0,
      offsetY: 0,
      rotation: direction,
      direction,
    });
  }
  return {
    sequence: id,
    cells: { ...blood.cells, [key]: soak(stains, stain) },
    bursts: bursts.slice(-settings.maxBursts),
  };
}

/** A full cell only darkens, except that a pool takes the place of its first lesser stain. */
function soak(stains: readonly BloodStain[], stain: BloodStain): readonly BloodStain[] {
  if (stains.length < combatBloodSettings.maxStainsPerCell) return [...stains, stain];
  // A full cell that holds nothing but pools gives -1 here, and a further pool then darkens it
  // like any other stain.
  const replaced = stain.kind === 'pool' ? stains.findIndex((old) => old.kind !== 'pool') : -1;
  if (replaced >= 0) return stains.with(replaced, stain);
  // The running number picks the stain to darken, so the effect moves around the cell: stain 14 in
  // a cell of 4 darkens index 2. `with` returns a copy, so earlier states keep their own stains.
  const index = stain.id % stains.length;
  const old = stains[index]!;
  return stains.with(index, {
    ...old,
    opacity: Math.min(combatBloodSettings.maxOpacity, old.opacity + combatBloodSettings.saturationStep),
  });
}

/** The stains of everybody who lost hit points between two states; `next` itself when nobody bled. */
export function applyBloodForStateChange(
  previous: CombatState,
  next: CombatState,
  now: number,
  source: BloodSource = {},
  attackLines: readonly BloodAttackLine[] = [],
): CombatState {
  if (!combatBloodSettings.enabled || previous.units === next.units) return next;
  const known = next.blood ?? previous.blood ?? createBloodState();
  let blood = known;
  for (const [index, unit] of next.units.entries()) {
    // Units normally keep their index, so that is tried first; the search by id covers a changed
    // list.
    const before =
      previous.units[index]?.id === unit.id ? previous.units[index] : previous.units.find(({ id }) => id === unit.id);
    // Newcomers, untouched units, those already dead or gone and those who were healed leave no
    // blood.
    if (!before || before === unit || before.isDead || before.hasEscaped || before.hp <= unit.hp) continue;
    // Looks for the last listed shot that was aimed at the cell where the victim stood before the
    // change and started within the time window.
    const line = attackLines.findLast(
      ({ toQ, toR, startTime }) =>
        toQ === before.combatPos.q &&
        toR === before.combatPos.r &&
        startTime <= now &&
        startTime >= now - combatBloodSettings.impactLinkWindowMs,
    );
    const attacker = source.attackerId ? previous.units.find(({ id }) => id === source.attackerId) : undefined;
    // When the caller names no cause, a changed bleeding round marks the loss as bleeding.
    const bledThisRound = before.bleedingProcessedRound !== unit.bleedingProcessedRound;
    // Passes the unit as it was before: the stain belongs where it was hit, and a unit already
    // marked dead would be refused. Overkill is not counted, so falling from 5 HP to -20 is a loss
    // of 5.
    blood = addBloodStain(
      blood,
      before,
      before.hp - Math.max(0, unit.hp),
      unit.isDead === true && unit.hp <= 0,
      now,
      previous.terrainSeed ?? 0,
      { cause: source.cause ?? (bledThisRound ? 'bleed' : 'impact') },
      attacker?.combatPos ?? (line && { q: line.fromQ, r: line.fromR }),
    );
  }
  return blood === known ? next : { ...next, blood };
}

/** What lies on the field when a battle opens shows at once and fully spread: old stains, or a pool under everybody already dead. */
export function initBattleBlood(state: CombatState): CombatState {
  if (!combatBloodSettings.enabled) return state;
  // Born one full growing time before zero, so a pool is already fully grown when the clock starts
  // at 0.
  const bornAt = -combatBloodSettings.poolGrowDurationMs;
  if (state.blood) {
    const cells = Object.fromEntries(
      Object.entries(state.blood.cells).map(([key, stains]) => [key, stains.map((stain) => ({ ...stain, bornAt }))]),
    );
    // Bursts belong to moments that have passed, so none are carried into the opening battle.
    return { ...state, blood: { ...state.blood, cells, bursts: [] } };
  }
  const fresh = createBloodState();
  // The dead are passed as living, since `addBloodStain` refuses corpses. The cause `bleed` keeps
  // them from spraying, and `killed` makes each stain a pool.
  const blood = state.units
    .filter(isCorpse)
    .reduce(
      (pools, unit) =>
        addBloodStain(pools, { ...unit, isDead: false }, unit.maxHp, true, bornAt, state.terrainSeed ?? 0, { cause: 'bleed' }),
      fresh,
    );
  return blood === fresh ? state : { ...state, blood };
}
