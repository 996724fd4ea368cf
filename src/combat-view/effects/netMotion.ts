/*
 * Reads the timings, poses and overlay of nets from three tables at load, and turns the rows of
 * one phase into keyframes for a browser animation. Numeric cells are strict: one that is empty,
 * unreadable or out of range throws instead of taking a default. Poses are stored without pixels,
 * and `netPhaseKeyframes` scales them by the course that its caller describes.
 */
import { choice, type Field, indexById, readTable, text } from '../../data/table/schema';
import { numericValue } from '../../data/table/cells';
import type { RawRow } from '../../data/table/pipeTable';
import type { Point } from '../board/hexGeometry';

/* Nets in the air, on a body and torn: times at battle speed 1, motions as shares of a pawn's width. */

type Check = (value: number) => boolean;

/** A cell that must hold a number: the game doesn't start without it. */
const amount = (complaint: (row: RawRow) => string, isSound: Check = () => true): Field<number> => ({
  // An empty cell becomes NaN, so it is refused like unreadable text instead of counting as 0.
  read: (cell, row = {}) => {
    const value = cell ? numericValue(cell) : Number.NaN;
    if (!Number.isFinite(value) || !isSound(value)) throw new Error(complaint(row));
    return value;
  },
});
const isPositive: Check = (value) => value > 0;
const isAmount: Check = (value) => value >= 0;
const isShare: Check = (value) => value >= 0 && value <= 1;

/**
 * Serves arcPx as well: the check asks for zero or more, whatever the unit.
 */
const time = (field: string) => amount(({ id }) => `combat_net_presentation.csv: invalid ${id}.${field}`, isAmount);

const presentations = readTable('combat_net_presentation', {
  id: choice(['throw', 'escape', 'free'], 'throw'),
  windupMs: time('windupMs'),
  actionMs: time('actionMs'),
  resultMs: time('resultMs'),
  pauseMs: time('pauseMs'),
  startLabel: text(),
  successLabel: text(),
  failureLabel: text(),
  successColor: text(),
  failureColor: text(),
  startSfx: text(),
  successSfx: text(),
  failureSfx: text(),
  assetPath: text(),
  /** The torn net. */
  resultAssetPath: text(),
  arcPx: time('arcPx'),
});
export type NetAction = (typeof presentations)[number];
export const netPresentationById = indexById(presentations);
/** All pictures that a net action may show. */
export const netPictures = presentations.flatMap(({ assetPath, resultAssetPath }) => [assetPath, resultAssetPath]);

/**
 * Without a check every finite number passes, negative ones too.
 */
const step = (isSound?: Check) => amount(({ phase }) => `combat_net_motion.csv: invalid ${phase}`, isSound);

const netMotionKeyframes = readTable('combat_net_motion', {
  phase: text(),
  offset: step(isShare),
  xRatio: step(),
  yRatio: step(),
  rotateDeg: step(),
  scaleX: step(),
  scaleY: step(),
  opacity: step(isShare),
  travelRatio: step(),
  arcRatio: step(),
});

const overlayComplaint = 'combat_net_overlay.csv: invalid netted overlay configuration';
const overlay = (isSound?: Check) => amount(() => overlayComplaint, isSound);

function readOverlay() {
  const netted = readTable('combat_net_overlay', {
    id: text(),
    assetPath: text(),
    widthRatio: overlay(isPositive),
    heightRatio: overlay(isPositive),
    offsetXRatio: overlay(),
    offsetYRatio: overlay(),
    opacity: overlay(isShare),
    zIndex: overlay(),
  }).find(({ id }) => id === 'netted');
  // Covers both a missing row and a row without a picture.
  if (!netted?.assetPath) throw new Error(overlayComplaint);
  return netted;
}
/** How a net lies over the unit that is caught in it. */
export const nettedOverlay = readOverlay();

const percent = (share: number): string => `${share * 100}%`;
/**
 * Centres the picture, then shifts it: a widthRatio of 0.8 and an offsetXRatio of 0.05 give (1 -
 * 0.8) / 2 + 0.05, so left is about 15%. A ratio above 1 lets the picture hang over the edges.
 */
export const netPicturePlace = {
  position: 'absolute',
  left: percent((1 - nettedOverlay.widthRatio) / 2 + nettedOverlay.offsetXRatio),
  top: percent((1 - nettedOverlay.heightRatio) / 2 + nettedOverlay.offsetYRatio),
  width: percent(nettedOverlay.widthRatio),
  height: percent(nettedOverlay.heightRatio),
  objectFit: 'contain',
} as const;

export interface NetCourse {
  /** The pawn's, in pixels before it is scaled. */
  readonly width: number;
  /** 1 to the right, -1 to the left. */
  readonly direction?: number;
  /**
   * The whole way of a flight in unscaled pixels; travelRatio says how much of it a pose has
   * covered.
   */
  readonly travel?: Point;
  /**
   * The lift in unscaled pixels at an arcRatio of 1.
   */
  readonly arc?: number;
  /** What counts as forwards; by default the direction. */
  readonly axis?: Point;
}

const noTravel: Point = { x: 0, y: 0 };

export function netPhaseKeyframes(phase: string, course: NetCourse): Keyframe[] {
  const { width, direction = 1, travel = noTravel, arc = 0, axis = { x: direction, y: 0 } } = course;
  // Rows keep their order, and browsers reject keyframes whose offsets go down, so the rows of a
  // phase must be listed by rising offset.
  const steps = netMotionKeyframes.filter((keyframe) => keyframe.phase === phase);
  if (steps.length === 0) throw new Error(`combat_net_motion.csv: missing ${phase}`);
  return steps.map(({ offset, xRatio, yRatio, rotateDeg, scaleX, scaleY, opacity, travelRatio, arcRatio }) => {
    // xRatio runs along the axis: 0.2 of a width of 100 on the axis (0.6, 0.8) gives 12 px across
    // and 16 px down. yRatio ignores the axis.
    const x = xRatio * width * axis.x + travel.x * travelRatio;
    // Subtracted because y grows downwards: an arc of 40 at arcRatio 0.5 lifts by 20 px.
    const y = xRatio * width * axis.y + yRatio * width + travel.y * travelRatio - arc * arcRatio;
    // CSS applies the scale first and the shift last, so neither scale nor turn changes the
    // distance moved.
    const transform = `translate(${x}px, ${y}px) rotate(${rotateDeg * direction}deg) scale(${scaleX}, ${scaleY})`;
    return { offset, opacity, transform };
  });
}
