/*
 * Works out a matrix for each picture of a corpse, in source units about the middle of the hex.
 * Each layer is first posed by its placement and the corpse's turn. The body layers are then
 * shrunk and shifted together to fit the hex, and that scale and offset steer the ground and the
 * weapons, which are fitted one by one. Fitting happens on the unflattened ground, while the
 * matrices are made for drawing with a projection, so y values are converted between the two. The
 * caller may supply the function that picks among a weapon's possible places.
 */
import { drawnHexRadius, hexYScale, type Point } from '../board/hexGeometry';
import {
  type Affine,
  apply,
  back,
  combine,
  fitScaleInHex,
  type Footprint,
  hexRoomScale,
  middleOf,
  mirrors,
  move,
  pickCorpseOffset,
  stretch,
  turn,
} from './corpseGeometry';
import { type CorpseLayer, type CorpsePlacement, type CorpseSpec, corpseSettings as settings } from './corpseSpec';

/* Where each picture of a fallen fighter goes, so that he lies within his hex with his weapons beside him. */

export interface CorpsePicture {
  readonly image: CanvasImageSource & { readonly width: number; readonly height: number };
  readonly footprint: Footprint;
  /** The living pawn's picture, used because the one for the corpse is missing. */
  readonly isFallback?: boolean;
}

export interface PlacedLayer {
  readonly picture: CorpsePicture;
  readonly placement: CorpsePlacement;
  readonly matrix: Affine;
}

export interface CorpsePlan {
  /**
   * Made for drawing with `hexYScale`, not with either of the projections below.
   */
  readonly ground?: Affine;
  readonly body: readonly PlacedLayer[];
  readonly equipment: readonly PlacedLayer[];
  /** How flat the pictures are drawn: 1 as they are, less as if lying on the ground. */
  readonly bodyProjection: number;
  readonly equipmentProjection: number;
  /** From the middle of the hex, on the ground. */
  readonly offset: Point;
}

/** Chooses one of the places where a piece of equipment may lie. The best ones come first. */
export type ChoosePlace = (picture: CorpsePicture, places: readonly Affine[]) => Affine;
const firstPlace: ChoosePlace = (_picture, places) => places[0]!;

const flatten = ({ x, y }: Point, share: number): Point => ({ x, y: y * share });
const times = ({ x, y }: Point, share: number): Point => ({ x: x * share, y: y * share });
const plus = (a: Point, b: Point): Point => ({ x: a.x + b.x, y: a.y + b.y });

const isEquipment = ({ source }: CorpseLayer): boolean => source.slot === 'mainHand' || source.slot === 'offHand';
const liesAsDrawn = settings.presentationMode === 'original_pose';

/** `pictures` in the order of the layers; `pawnArtSize` is the side of a living pawn's picture on the board. */
export function layOutCorpse(
  spec: CorpseSpec,
  pictures: readonly (CorpsePicture | undefined)[],
  ground: Footprint | undefined,
  pawnArtSize: number,
  choosePlace: ChoosePlace = firstPlace,
): CorpsePlan {
  const corpse = turn(spec.directionDegrees, spec.mirrorX);
  // True only if the profile's own picture has loaded; the living pawn's picture in its stead
  // doesn't count.
  const hasProfile = spec.layers.some(
    ({ source }, place) => source.sourceId === spec.profileSourceId && pictures[place] && !pictures[place].isFallback,
  );
  const placed = spec.layers.flatMap((layer, place) => {
    const picture = pictures[place];
    const isPlain = spec.profileSourceId !== '' && !hasProfile;
    const placement = isPlain ? layer.fallbackPlacement : layer.placement;
    const source = isPlain ? layer.fallbackSource : layer.source;
    if (!picture) return [];
    return [{ layer, picture, placement, matrix: corpseLayerMatrix(picture.footprint, source, placement, corpse) }];
  });
  const body = placed.filter(({ layer }) => !isEquipment(layer));
  // If `hexYScale` were 0.6 and `bodyVolumeRecovery` 0.25, the body would be drawn at 0.6 + 0.4 ×
  // 0.25 = 0.7, a little fuller than the ground.
  const bodyProjection = liesAsDrawn
    ? 1
    : spec.projectionBaked && hasProfile
      ? 1
      : hexYScale + (1 - hexYScale) * settings.bodyVolumeRecovery;
  const equipmentProjection = liesAsDrawn ? 1 : hexYScale;

  // Source units per board pixel: a source of 1024 for a pawn of 128 gives 8.
  const unit = settings.sourceSize / pawnArtSize;
  const room = Math.max(0, drawnHexRadius - settings.hexInsetPx) * unit;
  // Drawing multiplies y by `bodyProjection`, but the hex is flattened by `hexYScale`. Multiplying
  // y by this ratio gives the ground point that appears at the same height, so the hex test
  // matches what is seen.
  const onGround = bodyProjection / hexYScale;
  const bodyPoints = body.flatMap(outlineOf);
  const center = liesAsDrawn ? { x: 0, y: 0 } : middleOf(bodyPoints);
  const bodyOnGround = bodyPoints.map((point) => flatten(plus(point, back(center)), onGround));
  const scale = fitScaleInHex(bodyOnGround, room * settings.bodyHexOccupancy);
  // Uses the points after shrinking, because a smaller body leaves more room to shift.
  const offset = pickCorpseOffset(
    bodyOnGround.map((point) => times(point, scale)),
    room * settings.offsetBoundaryOccupancy,
    drawnHexRadius * unit * spec.offsetRadiusRatio,
    spec.offsetDirectionDegrees,
    { directions: settings.offsetDirections, safety: settings.offsetSafetyScale },
  );
  // The offset's y is divided by the ratio because drawing with `bodyProjection` brings it back
  // in. The body so lands where the ground and shadows expect it.
  const intoPlace = combine(move(flatten(offset, 1 / onGround)), stretch(scale), move(back(center)));

  const equipmentRoom = room * settings.equipmentHexOccupancy;
  const layDown = ({ layer: _layer, ...item }: (typeof placed)[number]): PlacedLayer => {
    const ratio = equipmentProjection / hexYScale;
    const middle = apply(item.matrix, item.picture.footprint.center);
    const points = outlineOf(item).map((point) => flatten(times(plus(point, back(middle)), scale), ratio));
    const placeAt = (wanted: Point): Affine => {
      // A spot outside the allowed hex is pulled straight towards the middle until it lies on the
      // edge.
      const target = times(wanted, fitScaleInHex([wanted], equipmentRoom));
      // `hexRoomScale` gives at most 1, so a weapon is never larger than the body's scale allows,
      // only smaller where the edge is close.
      const shrunk = scale * hexRoomScale(points, target, equipmentRoom);
      return combine(move(flatten(target, 1 / ratio)), stretch(shrunk), move(back(middle)), item.matrix);
    };
    // Where the pose would put the weapon, relative to the body's middle and at the body's scale.
    const wanted = times(plus(middle, back(center)), scale);
    if (liesAsDrawn) return { ...item, matrix: placeAt(plus(flatten(wanted, ratio), offset)) };
    const nearest = plus(times(wanted, settings.equipmentTargetInset), offset);
    const around = placesAround(offset, nearest, equipmentRoom);
    // The nearest place comes first, as `firstPlace` takes it unseen and `placeInSight` keeps it
    // on a tie.
    return { ...item, matrix: choosePlace(item.picture, [nearest, ...around].map(placeAt)) };
  };
  // the topmost piece is the first to get a place
  const equipment = placed
    .filter(({ layer }) => isEquipment(layer))
    .reverse()
    .map(layDown)
    .reverse();
  // All body layers pass through the same `intoPlace`, so the joints between them hold; the
  // weapons already carry their final matrices.
  return {
    ground: ground && groundMatrix(ground, corpse, scale, offset, room * settings.bodyHexOccupancy),
    body: body.map(({ layer: _layer, ...item }) => ({ ...item, matrix: combine(intoPlace, item.matrix) })),
    equipment,
    bodyProjection,
    equipmentProjection,
    offset,
  };
}

const outlineOf = ({ picture, matrix }: Pick<PlacedLayer, 'picture' | 'matrix'>): readonly Point[] =>
  picture.footprint.outline.map((point) => apply(matrix, point));

/** From a picture's own canvas to where the pose wants it. */
function corpseLayerMatrix(
  { center, axisDegrees }: Footprint,
  { offsetX, offsetY, scale }: CorpseLayer['source'],
  placement: CorpsePlacement,
  corpse: Affine,
): Affine {
  const { pivotMode, pivotX, pivotY, targetX, targetY, rotation, scaleX, scaleY, groundAligned } = placement;
  const target = { x: targetX, y: targetY };
  // Here the corpse's turn moves only the target point. The picture itself is levelled along its
  // longest axis and then turned by `rotation`, so its angle on the ground doesn't follow the
  // body. Mirroring is still taken over from the corpse.
  if (groundAligned) {
    return combine(
      move(apply([corpse[0], corpse[1], corpse[2], corpse[3], 0, 0], target)),
      turn(rotation, mirrors(corpse)),
      stretch(scaleX * scale, scaleY * scale),
      turn(-axisDegrees),
      move(back(center)),
    );
  }
  const onPawn = combine(move({ x: offsetX, y: offsetY }), stretch(scale));
  // An alpha pivot is the middle of the painted part, carried into the pawn's coordinates by
  // `onPawn`; otherwise the placement names a point there. Either way the pivot ends on the target
  // before the corpse is turned.
  const pivot = pivotMode === 'alpha' ? apply(onPawn, center) : { x: pivotX, y: pivotY };
  return combine(corpse, move(target), turn(rotation), stretch(scaleX, scaleY), move(back(pivot)), onPawn);
}

function groundMatrix({ outline }: Footprint, corpse: Affine, scale: number, offset: Point, room: number): Affine {
  const { sourceSize, groundWidth, groundHeight, groundOffsetX, groundOffsetY } = settings;
  const shift = move({ x: groundOffsetX, y: groundOffsetY });
  const base = combine(corpse, shift, stretch(groundWidth / sourceSize, groundHeight / sourceSize));
  const points = outline.map((point) => apply(base, point));
  const middle = middleOf(points);
  const centred = points.map((point) => plus(point, back(middle)));
  // The ground takes the body's scale unless the hex has less room, and its middle goes to the
  // same offset.
  return combine(move(offset), stretch(Math.min(scale, hexRoomScale(centred, offset, room))), move(back(middle)), base);
}

function placesAround(center: Point, nearest: Point, room: number): readonly Point[] {
  // Angles count from the direction of the nearest place. If that lies to the right, 90° with
  // radius 0.5 and room 400 gives a spot 200 below the center. When both points coincide, `atan2`
  // gives 0, so counting starts at the right.
  const start = Math.atan2(nearest.y - center.y, nearest.x - center.x);
  return settings.equipmentExposureAngles.flatMap((degrees) =>
    settings.equipmentExposureRadii.map((radius) => {
      const angle = start + (degrees * Math.PI) / 180;
      return { x: center.x + Math.cos(angle) * room * radius, y: center.y + Math.sin(angle) * room * radius };
    }),
  );
}
