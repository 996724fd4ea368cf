/*
 * Paints one blow from the shot's state and the time alone, so nothing is remembered between
 * frames. drawAttackShot finds the two ends, the angle and the fading `strength`, has drawTrail
 * paint the weapon's path, and calls drawImpact once a blow has landed on something. Projectiles
 * are drawn pointing along +x from the origin, after the canvas has been moved and turned to suit.
 * drawImpact moves the origin without restoring it and relies on the save and restore around it.
 */
import { clamp } from '../../data/numbers';
import type { Point } from '../board/hexGeometry';
import type { AttackShot } from './attackDirector';
import { glow } from './glow';
import { combatPresentationSettings as settings, type ImpactMaterial, impactMaterial } from './motionTables';

type Context = CanvasRenderingContext2D;

const share = (value: number): number => clamp(value, 0, 1);

/** Where a blow starts or ends: the middle of the hex's top, in board units. */
export type ShotEnd = Point;

/** Everything that is seen of a blow between its release and its last spark. */
export function drawAttackShot(context: Context, shot: AttackShot, now: number, from: ShotEnd, to: ShotEnd): void {
  if (shot.phase === 'waiting' || shot.phase === 'windup' || now < shot.releaseAt) return;
  const height = settings.torsoHeightPx;
  const origin = { x: from.x, y: from.y - height };
  const contact = { x: to.x, y: to.y - height - (shot.hitLocation === 'HEAD' ? settings.headHeightExtraPx : 0) };
  const angle = Math.atan2(contact.y - origin.y, contact.x - origin.x);
  // Stays 0 until the landing, so the trail keeps its full strength in flight. With a trailMs of
  // 200 and a speed of 2, 50 ms after the contact count as 100 and the strength is 0.5.
  const sinceContact = shot.phase === 'landed' ? Math.max(0, now - shot.impactAt) * shot.speed : 0;
  const strength = 1 - share(sinceContact / shot.order.profile.trailMs);

  context.save();
  context.shadowBlur = 0;
  context.lineCap = context.lineJoin = 'round';
  // The trail goes first, so the flash lies over it. It restores the canvas itself, which
  // drawImpact needs to find the contact in board units.
  if (strength > 0) drawTrail(context, shot, { now, origin, contact, angle, strength });
  if (shot.phase === 'landed' && shot.material !== 'miss') {
    const material = impactMaterial(shot.material);
    const age = sinceContact / Math.max(1, material.durationMs);
    if (age < 1) drawImpact(context, material, { contact, angle, strength, age, isCritical: shot.critical });
  }
  context.restore();
}

interface Flight {
  readonly now: number;
  readonly origin: Point;
  readonly contact: Point;
  readonly angle: number;
  readonly strength: number;
}

function drawTrail(context: Context, shot: AttackShot, { now, origin, contact, angle, strength }: Flight): void {
  const { shape, color, trailWidthPx, arcRadiusPx, projectileLengthPx } = shot.order.profile;
  // Releases and impacts at the same moment would divide by zero; the lower bound of 1 ms prevents
  // that.
  const progress = share((now - shot.releaseAt) / Math.max(1, shot.impactAt - shot.releaseAt));
  context.save();
  // Kept as a function because a critical blow strokes the same shape several times, each in
  // another width and colour.
  let draw: () => void;
  if (shape === 'slash' || shape === 'heavy') {
    context.translate(contact.x, contact.y);
    // The arc runs along the x axis, so this lays a slash at 45 degrees across the line of attack
    // and a heavy blow at a right angle to it.
    context.rotate(angle + (shape === 'slash' ? Math.PI / 4 : Math.PI / 2));
    draw = () => strokeArc(context, progress, arcRadiusPx, shape === 'slash' ? 0.4 : 0.15);
  } else {
    // what missed flies on while it fades
    const reached = progress + (shot.material === 'miss' ? (1 - strength) * settings.missTravelRatio : 0);
    const [dx, dy] = [contact.x - origin.x, contact.y - origin.y];
    const isThrown = shape === 'rock' || shape === 'javelin';
    // Highest midway and 0 at both ends: over a distance of 200 with a ratio of 0.2 the peak is
    // 40. Capping at 1 keeps a missed throw from sinking below its line as it flies on.
    const lift = isThrown ? Math.sin(Math.min(1, reached) * Math.PI) * Math.hypot(dx, dy) * settings.flightArcRatio : 0;
    context.translate(origin.x + dx * reached, origin.y + dy * reached - lift);
    context.rotate(angle);
    draw = () => projectiles[shape](context, projectileLengthPx, now);
  }
  for (const [width, opacity, paint] of shot.critical ? shining(trailWidthPx, color) : [[trailWidthPx, 1, color] as const]) {
    context.globalAlpha = strength * opacity;
    // Thins out along with the fading: at an endWidthRatio of 0.4 and half strength, 0.7 of the
    // width is left.
    context.lineWidth = width * (1 - (1 - strength) * (1 - glow.endWidthRatio));
    context.strokeStyle = context.fillStyle = paint;
    draw();
  }
  context.restore();
}

const arcSteps = 12;

/** The arc grows across the target, and its tail follows the blade. */
function strokeArc(context: Context, progress: number, radius: number, bulge: number): void {
  // The lower bound shows a short stroke from the first frame. At full progress the arc spans 0.3
  // to 1 of its path.
  const head = Math.max(0.08, progress);
  const tail = Math.max(0, head - 0.7);
  context.beginPath();
  for (let step = 0; step <= arcSteps; step++) {
    const t = tail + ((head - tail) * step) / arcSteps;
    context.lineTo((2 * t - 1) * radius, Math.sin(t * Math.PI) * radius * bulge);
  }
  context.stroke();
}

type Projectile = (context: Context, length: number, now: number) => void;

/**
 * The front end sits at the origin, so it touches the contact point when progress reaches 1.
 */
const drawShaft: Projectile = (context, length) => strokeLine(context, [-length, 0], [0, 0]);

const drawHead: Projectile = (context) => {
  context.beginPath();
  context.moveTo(3, 0);
  context.lineTo(-3, -2.5);
  context.lineTo(-2, 0);
  context.lineTo(-3, 2.5);
  context.fill();
};

const projectiles: Readonly<Record<'thrust' | 'arrow' | 'javelin' | 'rock', Projectile>> = {
  thrust: drawShaft,
  javelin: (...flying) => {
    drawShaft(...flying);
    drawHead(...flying);
  },
  arrow: (context, length, now) => {
    drawShaft(context, length, now);
    drawHead(context, length, now);
    // Thinner for the feathers only; drawTrail sets the width again before the next stroke.
    context.lineWidth = 1;
    strokeLine(context, [-length, -3], [-length + 5, 0], [-length, 3]);
  },
  rock: (context, length, now) => {
    context.beginPath();
    // Turns with the clock by one radian per 100 ms, a full turn in about 628 ms.
    context.ellipse(0, 0, length / 2, length * 0.4, now / 100, 0, 2 * Math.PI);
    context.fill();
  },
};

/**
 * On a fresh path the first lineTo only sets the starting point, so no moveTo is needed.
 */
function strokeLine(context: Context, ...points: readonly (readonly [number, number])[]): void {
  context.beginPath();
  for (const [x, y] of points) context.lineTo(x, y);
  context.stroke();
}

interface Impact {
  readonly contact: Point;
  readonly angle: number;
  readonly strength: number;
  /** From 0 at the contact to 1. */
  readonly age: number;
  readonly isCritical: boolean;
}

/** The flash, and sparks that fan out beyond the target in the direction of the blow. */
function drawImpact(context: Context, material: ImpactMaterial, { contact, angle, strength, age, isCritical }: Impact): void {
  context.translate(contact.x, contact.y);
  const radius = settings.flashRadiusPx * (1 - age);
  const glare = context.createRadialGradient(0, 0, 0, 0, 0, radius);
  glare.addColorStop(0.5, material.flashColor);
  // Appending `00` makes the colour fully transparent only if it is written as `#rrggbb`; a colour
  // name would make addColorStop throw.
  glare.addColorStop(1, `${material.flashColor}00`);
  context.globalAlpha = material.flashOpacity * (1 - age);
  context.fillStyle = glare;
  context.beginPath();
  context.arc(0, 0, radius, 0, 2 * Math.PI);
  context.fill();
  if (isCritical) fillStar(context, starRadiusPx * (1 - age), 1 - age);

  context.globalAlpha = (1 - age) * strength;
  context.strokeStyle = material.color;
  context.lineWidth = 1.5;
  const { sparkCount, sparkLengthPx } = material;
  for (let spark = 0; spark < sparkCount; spark++) {
    // Spreads the sparks evenly about the blow's direction: five of them over 2 radians stand at
    // -1, -0.5, 0, 0.5 and 1.
    const direction = angle + (spark / Math.max(1, sparkCount - 1) - 0.5) * settings.sparkSpreadRadians;
    const inner = settings.sparkStartRadiusPx + age * sparkLengthPx;
    // For even sparks the outer end stays put while the inner end catches up with it; odd ones
    // start shorter, at 0.6 of the length.
    const outer = inner + sparkLengthPx * (1 - age) * (spark % 2 === 1 ? 0.6 : 1);
    const [cos, sin] = [Math.cos(direction), Math.sin(direction)];
    strokeLine(context, [cos * inner, sin * inner], [cos * outer, sin * outer]);
  }
  if (material.id === 'shield') {
    // the side that faces the attacker
    context.beginPath();
    // The middle of this arc is angle + 3.15, almost exactly opposite to the blow's direction.
    context.arc(0, 0, settings.flashRadiusPx * 1.5, angle + 1.8, angle + 4.5);
    context.stroke();
  }
}

/** Strokes from the widest and faintest to the brightest. A critical blow shines from its release on, before its number shows. */
const shining = (width: number, color: string) =>
  [
    [glow.outerGlowWidthPx, glow.outerGlowOpacity, color],
    [glow.innerGlowWidthPx, glow.innerGlowOpacity, color],
    [Math.max(width, glow.colorWidthPx), glow.colorOpacity, color],
    [glow.coreWidthPx, glow.coreOpacity, glow.coreColor],
  ] as const;

/** A critical blow flares up where it strikes. */
const starRadiusPx = 34;

/**
 * Corners alternate between the full radius and 0.14 of it, 34 and about 4.8 at the start, which
 * gives four rays along the axes whatever the blow's angle.
 */
function fillStar(context: Context, radius: number, opacity: number): void {
  context.globalAlpha = opacity;
  context.fillStyle = glow.coreColor;
  context.beginPath();
  for (let point = 0; point < 8; point++) {
    const reach = point % 2 === 0 ? radius : radius * 0.14;
    context.lineTo(Math.cos((point * Math.PI) / 4) * reach, Math.sin((point * Math.PI) / 4) * reach);
  }
  context.fill();
}
