import { isCorpse } from '../../combat/rules/footprint';
import type { CombatUnit } from '../../combat/types';
import { hashStringFnv1a, pickWeighted } from '../../data/random';
import { numericValue } from '../../data/table/cells';
import { choice, type Field, flag, list, optionalNumber, readTable, text } from '../../data/table/schema';
import { requireNumbers, settingsTable } from '../../data/table/settings';
import { buildPawnLayers, type PawnLayer } from '../units/pawnLayers';

/*
 * How a fallen fighter lies: his own pictures in one of a few poses, turned and mirrored. All of it follows from his id and his hex,
 * so he lies the same way in every frame, after every reload and on every device. Sizes are those of the living pawn's canvas, with
 * its middle as the origin.
 */

const complaint = 'combat_corpse CSV: invalid ';

const table = settingsTable('combat_corpse');
const words = (key: string): readonly string[] =>
  table
    .readConfigText(key, '')
    .split(',')
    .map((word) => word.trim())
    .filter((word) => word !== '');

export const corpseSettings = {
  ...requireNumbers(
    'combat_corpse',
    [
      'sourceSize',
      'compositeResolution',
      'maxCacheEntries',
      'maxImageCacheEntries',
      'opacity',
      'groundWidth',
      'groundHeight',
      'groundOffsetX',
      'groundOffsetY',
      'groundOpacity',
      'hexInsetPx',
      'defaultPawnArtSize',
      'defaultHexRadius',
      'defaultHexYScale',
      'bodyHexOccupancy',
      'bodyVolumeRecovery',
      'offsetMinimumRadiusRatio',
      'offsetMaximumRadiusRatio',
      'offsetBoundaryOccupancy',
      'offsetSafetyScale',
      'equipmentHexOccupancy',
      'equipmentTargetInset',
      'equipmentProbeResolution',
      'equipmentExposureTarget',
      'contactShadowOpacity',
      'contactShadowBlurPx',
      'contactShadowOffsetYPx',
      'castShadowOpacity',
      'castShadowBlurPx',
      'castShadowOffsetYPx',
      'castShadowYScale',
      'alphaPivotThreshold',
      'footprintAlphaThreshold',
      'overrideNeutralMinimum',
      'overrideNeutralMaxChannelSpread',
    ],
    complaint,
  ),
  /** Any other word than `original_pose` lays the pictures flat on the ground. */
  presentationMode: table.readConfigText('presentationMode', ''),
  contactShadowColor: table.readConfigText('contactShadowColor', ''),
  groundAssetPath: table.readConfigText('groundAssetPath', ''),
  offsetDirections: words('offsetDirections').map(Number),
  equipmentExposureAngles: words('equipmentExposureAngles').map(Number),
  equipmentExposureRadii: words('equipmentExposureRadii').map(Number),
  excludedSlots: words('excludedSlots'),
};
const settings = corpseSettings;

/** A cell that must hold a number. */
const amount = (column: string): Field<number> => ({
  read: (cell) => {
    const value = cell ? numericValue(cell) : Number.NaN;
    if (!Number.isFinite(value)) throw new Error(complaint + column);
    return value;
  },
});

const poses = readTable('combat_corpse_poses', {
  poseId: text(),
  kind: choice(['human', 'monster'], 'human'),
  weight: amount('weight'),
  directions: list(),
  directionJitter: amount('directionJitter'),
  mirrorAllowed: flag(),
  saturation: amount('saturation'),
  brightness: amount('brightness'),
});
type CorpsePose = (typeof poses)[number];

const placements = readTable('combat_corpse_layers', {
  poseId: text(),
  slots: list(),
  sourceId: text(),
  /** What the picture is turned about: a fixed point, or the middle of what is painted. */
  pivotMode: choice(['anchor', 'alpha'], 'anchor'),
  pivotX: amount('pivotX'),
  pivotY: amount('pivotY'),
  targetX: amount('targetX'),
  targetY: amount('targetY'),
  rotation: amount('rotation'),
  scaleX: amount('scaleX'),
  scaleY: amount('scaleY'),
  opacity: amount('opacity'),
  brightness: amount('brightness'),
  zOffset: amount('zOffset'),
  /** Laid along the ground by its longest side. */
  groundAligned: flag(),
});
export type CorpsePlacement = (typeof placements)[number];

const overrides = readTable('combat_corpse_assets', {
  sourceId: text(),
  poseId: text(),
  assetPath: text(),
  /** Shows only where the living part is painted. */
  useOriginalAlpha: flag(),
  whenUnarmored: flag(),
  renderProfile: text(),
  assetOffsetX: optionalNumber(),
  assetOffsetY: optionalNumber(),
  assetScale: optionalNumber(),
  /** Painted as seen lying on the ground, so it isn't flattened any more. */
  projectionBaked: flag(),
  stripNeutralBackground: flag(),
  active: flag(true),
}).filter(({ active }) => active);
type CorpseOverride = (typeof overrides)[number];

export interface CorpseLayer {
  readonly source: PawnLayer;
  readonly assetPath: string;
  /** The living pawn's own picture. */
  readonly fallbackAssetPath: string;
  readonly useOriginalAlpha: boolean;
  readonly stripNeutralBackground: boolean;
  readonly placement: CorpsePlacement;
  /** As the living pawn and the plain pose have it, for when the dead body's own picture is missing. */
  readonly fallbackSource: PawnLayer;
  readonly fallbackPlacement: CorpsePlacement;
}

export interface CorpseSpec {
  /** The same for all that look the same. */
  readonly key: string;
  readonly poseId: string;
  /** The body part whose own picture decides how all others lie; empty for none. */
  readonly profileSourceId: string;
  readonly projectionBaked: boolean;
  readonly directionDegrees: number;
  readonly mirrorX: boolean;
  readonly offsetDirectionDegrees: number;
  readonly offsetRadiusRatio: number;
  readonly saturation: number;
  readonly brightness: number;
  readonly layers: readonly CorpseLayer[];
}

export const leavesCorpse = (unit: CombatUnit): boolean => isCorpse(unit) && !unit.isCombatStructure;

/** How the unit lies, or would lie if it fell where it stands; null when nothing of it can be shown. */
export function buildCorpseSpec(unit: CombatUnit): CorpseSpec | null {
  const sources = buildPawnLayers(unit).filter(({ slot }) => !settings.excludedSlots.includes(slot));
  const seed = `${unit.id}:${unit.combatPos.q}:${unit.combatPos.r}`;
  const hash = (label: string): number => hashStringFnv1a(`${seed}:${label}`);
  const share = (label: string): number => hash(label) / 2 ** 32;
  const kind = sources.some(({ slot }) => slot.startsWith('monster_')) ? 'monster' : 'human';
  const pose = pickWeighted(
    poses.filter((pose) => pose.kind === kind),
    ({ weight }) => weight,
    () => share('pose'),
  );
  if (sources.length === 0 || !pose || pose.directions.length === 0) return null;

  const isUnarmored = !unit.equipment.armor && !sources.some(({ slot }) => slot === 'armor');
  const dressed = sources.map((source) => ({ source, override: findOverride(source, pose, isUnarmored) }));
  const profile = dressed.find(({ source, override }) => source.slot === 'body_base' && override?.renderProfile)?.override;
  const layers = dressed.map(({ source, override }): CorpseLayer => {
    const fallbackPlacement = findPlacement(pose.poseId, source);
    if (!fallbackPlacement) throw new Error(`combat_corpse_layers.csv: missing ${pose.poseId}/${source.slot}`);
    return {
      source: override ? placedBy(source, override) : source,
      assetPath: override?.assetPath ?? source.assetPath,
      fallbackAssetPath: source.assetPath,
      useOriginalAlpha: override?.useOriginalAlpha ?? false,
      stripNeutralBackground: source.slot === 'body_base' && (override?.stripNeutralBackground ?? false),
      placement: (profile && findPlacement(profile.renderProfile, source)) ?? fallbackPlacement,
      fallbackSource: source,
      fallbackPlacement,
    };
  });
  const depth = ({ source, placement }: CorpseLayer): number => source.zIndex + placement.zOffset;
  const { offsetDirections, offsetMinimumRadiusRatio: nearest, offsetMaximumRadiusRatio: farthest } = settings;
  const spec = {
    poseId: pose.poseId,
    profileSourceId: profile?.sourceId ?? '',
    projectionBaked: profile?.projectionBaked ?? false,
    directionDegrees:
      Number(pose.directions[hash('direction') % pose.directions.length]) + (2 * share('jitter') - 1) * pose.directionJitter,
    mirrorX: pose.mirrorAllowed && hash('mirror') % 2 === 1,
    offsetDirectionDegrees: offsetDirections[hash('offset-direction') % offsetDirections.length]!,
    offsetRadiusRatio: nearest + share('offset-radius') * (farthest - nearest),
    saturation: pose.saturation,
    brightness: pose.brightness,
    layers: layers.sort((a, b) => depth(a) - depth(b)),
  };
  return { key: JSON.stringify(spec), ...spec };
}

function findOverride({ sourceId }: PawnLayer, { poseId }: CorpsePose, isUnarmored: boolean): CorpseOverride | undefined {
  const fitting = overrides.filter((override) => override.sourceId === sourceId && (!override.whenUnarmored || isUnarmored));
  return fitting.find((override) => override.poseId === poseId) ?? fitting.find((override) => override.poseId === '*');
}

const placedBy = (source: PawnLayer, { assetOffsetX, assetOffsetY, assetScale }: CorpseOverride): PawnLayer => ({
  ...source,
  offsetX: assetOffsetX ?? source.offsetX,
  offsetY: assetOffsetY ?? source.offsetY,
  scale: assetScale ?? source.scale,
});

/** The row for this very item, else for its slot, else for all. */
function findPlacement(poseId: string, { slot, sourceId }: PawnLayer): CorpsePlacement | undefined {
  const ofPose = placements.filter((placement) => placement.poseId === poseId);
  const general = ofPose.filter((placement) => placement.sourceId === '');
  return (
    ofPose.find((placement) => placement.sourceId === sourceId && placement.slots.includes(slot)) ??
    general.find(({ slots }) => slots.includes(slot)) ??
    general.find(({ slots }) => slots.includes('*'))
  );
}
