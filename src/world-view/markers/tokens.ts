/*
 * Draws a party on the map as its marker icon or, when no icon could be drawn, as a coloured disc
 * with a glyph, and asks for its name below. `drawEntityToken` leads: it picks the colours, lays a
 * boss's aura first so that the figure covers it, then draws the icon or the disc. Colours and
 * glyph are chosen apart, the colours from the ordered list `looks`, the glyph by `glyphOf`. The
 * name is only handed to `frame.names`, which places it later among all others.
 */
import type { WorldEntity } from '../../world/types';
import { actorSettings } from '../actors/actorSettings';
import { clampMarkerIconScale, drawMarkerIcon, findEntityMarkerIcon } from '../art/markerIcons';
import { entityName, isStrongholdActivityEntity } from '../frame/visibility';
import type { MapFrame, ScreenPoint } from '../mapFrame';
import { partyLettering } from '../names/mapNames';
import { drawGlow, fillCircle, fillPolygon, strokeCircle, strokeLine } from './shapes';

/* A party as a disc with a sign on it, while it has no picture. */

interface TokenColours {
  readonly fill: string;
  readonly ring: string;
  readonly glyph: string;
  readonly label: string;
}

const colours = (fill: string, ring: string, glyph: string, label: string): TokenColours => ({ fill, ring, glyph, label });

/** The first that fits. */
const looks: readonly (readonly [fits: (entity: WorldEntity) => boolean | undefined, look: TokenColours])[] = [
  [({ isBossEntity, isQuestTarget }) => isBossEntity && isQuestTarget, colours('#17324d', '#d97706', '#fcd34d', '#fbbf24')],
  [({ isBossEntity }) => isBossEntity, colours('#4a1942', '#7b2d8e', '#f5d742', '#f5d742')],
  [({ strongholdAction }) => strongholdAction === 'RAID_ASSAULT', colours('#7c2d12', '#fb923c', '#ffedd5', '#fdba74')],
  [({ strongholdAction }) => strongholdAction === 'GARRISON_GUARD', colours('#064e3b', '#34d399', '#d1fae5', '#6ee7b7')],
  [isStrongholdActivityEntity, colours('#164e63', '#f59e0b', '#e0f2fe', '#fbbf24')],
  [({ faction }) => faction === 'HOSTILE', colours('#7f1d1d', '#991b1b', '#fecaca', '#fca5a5')],
  [({ faction }) => faction === 'NEUTRAL', colours('#4a5568', '#718096', '#e2e8f0', '#cbd5e1')],
  [() => true, colours('#334155', '#475569', '#e2e8f0', '#c8d0dc')],
];

/** Draws a sign in `ink` on `ground`, around (0, 0); half the disc's radius is 1, a pixel of the page is `pixel`. */
type Glyph = (context: CanvasRenderingContext2D, ink: string, ground: string, pixel: number) => void;

/**
 * The context is scaled while a glyph is drawn, so a plain width of 1.5 would be one and a half
 * units thick. Times `pixel` it comes out as 1.5 pixels at any zoom.
 */
const crossedBlades: Glyph = (context, ink, _, pixel) => {
  strokeLine(context, [-1, -1], [1, 1], ink, 1.5 * pixel);
  strokeLine(context, [1, -1], [-1, 1], ink, 1.5 * pixel);
};

const shield: Glyph = (context, ink) =>
  fillPolygon(
    context,
    [
      [0, -1],
      [1, -0.3],
      [0.7, 1],
      [0, 0.7],
      [-0.7, 1],
      [-1, -0.3],
    ],
    ink,
  );

const box = (context: CanvasRenderingContext2D, color: string, x: number, y: number, width: number, height: number): void => {
  context.fillStyle = color;
  context.fillRect(x, y, width, height);
};

/**
 * The pole, the pennant, then a blue line with a knob on it. The knob comes last so that it covers
 * the line.
 */
const banner: Glyph = (context, ink, _, pixel) => {
  strokeLine(context, [-0.55, 0.9], [-0.55, -0.95], ink, 2 * pixel);
  fillPolygon(
    context,
    [
      [-0.48, -0.9],
      [0.8, -0.55],
      [-0.48, -0.18],
    ],
    ink,
  );
  strokeLine(context, [-0.25, 0.35], [0.7, 0.35], '#38bdf8', 1.4 * pixel);
  fillCircle(context, 0.2, 0.35, 0.18, ink);
};

/**
 * Drawn a size too large and shrunk to 0.7. The scale isn't undone here: `drawDisc` restores the
 * context after the glyph. The sockets and the nose are holes only in looks, painted in the disc's
 * own colour.
 */
const grimSkull: Glyph = (context, ink, ground) => {
  context.scale(0.7, 0.7);
  fillCircle(context, 0, -0.1, 1, ink);
  for (const x of [-0.35, 0.35]) fillCircle(context, x, -0.2, 0.25, ground);
  fillCircle(context, 0, 0.15, 0.12, ground);
  box(context, ink, -0.5, 0.5, 1, 0.35);
  // Five gaps, 0.12 wide and 0.2 apart: the first begins at -0.4 - 0.06 = -0.46, the last ends at
  // 0.46, so both stay within the jaw, which runs from -0.5 to 0.5.
  for (let tooth = -2; tooth <= 2; tooth++) box(context, ground, tooth * 0.2 - 0.06, 0.5, 0.12, 0.15);
};

/**
 * Keyed by the entity's `type`. Bosses don't get here, as `glyphOf` settles them first.
 */
const glyphs: Readonly<Record<string, Glyph>> = {
  BANDIT: crossedBlades,
  LOCAL_FORCE: crossedBlades,
  ARMY: shield,
  QIN_ARMY: shield,
  FEUDATORY_ARMY: shield,
  TRADER(context, ink, ground) {
    fillCircle(context, 0, 0, 0.7, ink);
    box(context, ground, -0.3, -0.9, 0.6, 0.4);
  },
  NOMAD(context, ink) {
    fillCircle(context, 0, 0, 0.6, ink);
    fillPolygon(
      context,
      [
        [-0.3, -0.5],
        [-0.5, -1],
        [-0.1, -0.6],
      ],
      ink,
    );
  },
  BEAST(context, ink) {
    fillCircle(context, 0, 0.2, 0.5, ink);
    for (const x of [-0.4, 0, 0.4]) fillCircle(context, x, -0.5, 0.2, ink);
  },
  UNDEAD(context, ink, ground) {
    fillCircle(context, 0, -0.1, 0.7, ink);
    for (const x of [-0.22, 0.22]) fillCircle(context, x, -0.18, 0.12, ground);
    fillPolygon(
      context,
      [
        [-0.18, 0.18],
        [0, 0.38],
        [0.18, 0.18],
      ],
      ground,
    );
    box(context, ink, -0.45, 0.55, 0.9, 0.18);
  },
  CULT(context, ink, ground) {
    fillPolygon(
      context,
      [
        [0, -1],
        [0.9, 0.7],
        [-0.9, 0.7],
      ],
      ink,
    );
    fillCircle(context, 0, 0.1, 0.25, ground);
  },
};

/** For parties of any other type. */
const unknown: Glyph = (context, ink) => {
  context.fillStyle = ink;
  context.font = 'bold 2px sans-serif';
  context.textAlign = 'center';
  context.textBaseline = 'middle';
  context.fillText('?', 0, 0);
};

/**
 * Being a boss outweighs the type, as it does in `looks`, so glyph and colours agree on who counts
 * as one.
 */
function glyphOf({ isBossEntity, isQuestTarget, type }: WorldEntity): Glyph {
  if (isBossEntity) return isQuestTarget ? banner : grimSkull;
  return glyphs[type] ?? unknown;
}

export function drawEntityToken(frame: MapFrame, entity: WorldEntity, at: ScreenPoint, isNameless: boolean): void {
  const { context, tileSize, icons } = frame;
  // The last entry of `looks` fits everything, so something is found and the `!` holds. Keep that
  // entry last: the ones after it would be out of reach.
  const look = looks.find(([fits]) => fits(entity))![1];
  if (entity.isBossEntity) drawAura(frame, at, entity.isQuestTarget === true);
  const icon = findEntityMarkerIcon(icons, entity, tileSize);
  const hasIcon = drawMarkerIcon(context, icon, at, tileSize);
  if (!hasIcon) drawDisc(frame, entity, at, look);
  // From the token's middle down to the top of its name. With tiles of 40 pixels a disc gives 0.35
  // * 40 + 4 = 18, an icon whose clamped scale is 1 gives 40 / 2 + 3 = 23.
  const foot = hasIcon ? (tileSize * clampMarkerIconScale(icon?.config.iconScale)) / 2 + 3 : 0.35 * tileSize + 4;
  if (entity.hideWorldMapLabel || isNameless) return;
  const { x, y, id } = entity;
  // Parties share one rank whatever their faction; among equals the name added first gets its
  // place first.
  frame.names.add({
    lines: [partyLettering(frame, entityName(entity), look.label)],
    x: at.x,
    y: at.y + foot,
    rank: actorSettings.labelHostilePriority,
    target: { x, y, entityId: id },
  });
}

function drawAura({ context, tileSize }: MapFrame, at: ScreenPoint, isWanted: boolean): void {
  const radius = 0.35 * tileSize;
  const stops = isWanted
    ? ([
        [0, 'rgba(217, 119, 6, 0.38)'],
        [0.5, 'rgba(56, 189, 248, 0.14)'],
      ] as const)
    : ([
        [0, 'rgba(123, 45, 142, 0.4)'],
        [0.5, 'rgba(245, 215, 66, 0.15)'],
      ] as const);
  // With tiles of 40 pixels the radius is 14 and the glow fades from 11.2 to 25.2 pixels. The last
  // stop is wholly transparent, so no edge shows.
  drawGlow(context, at, { inner: 0.8 * radius, outer: 1.8 * radius, stops: [...stops, [1, 'rgba(245, 215, 66, 0)']] });
}

function drawDisc({ context, tileSize }: MapFrame, entity: WorldEntity, { x, y }: ScreenPoint, look: TokenColours): void {
  const radius = 0.35 * tileSize;
  const { isBossEntity, isQuestTarget } = entity;
  fillCircle(context, x + 2, y + 2, radius, 'rgba(0, 0, 0, 0.3)');
  fillCircle(context, x, y, radius, look.fill);
  strokeCircle(context, x, y, radius, look.ring, isBossEntity ? 3 : 2);
  if (isBossEntity) strokeCircle(context, x, y, radius - 2, isQuestTarget ? '#38bdf8' : '#f5d742', 1.5);
  const half = radius / 2;
  // Makes half the radius the unit of the glyph: at a radius of 14 a unit is 7 pixels and `pixel`
  // is 1/7. `save` and `restore` keep the shift and scale from whatever is drawn next.
  context.save();
  context.translate(x, y);
  context.scale(half, half);
  glyphOf(entity)(context, look.glyph, look.fill, 1 / half);
  context.restore();
}
