import type { Painting, Pt } from './kit';

/**
 * A pawn is a stack of pictures on one square canvas of 512 units. A picture's own middle lies at the canvas' middle,
 * moved by the offsets and scaled. These are the placements that the tables get.
 */
export interface Fit {
  slot: string;
  zIndex: number;
  offsetX: number;
  offsetY: number;
  scale: number;
}
const fit = (slot: string, zIndex: number, offsetX: number, offsetY: number, scale: number): Fit => ({
  slot,
  zIndex,
  offsetX,
  offsetY,
  scale,
});

export const fits = {
  ownRing: fit('pawn_base', 0, 0, 35, 0.34),
  foeRing: fit('pawn_base', 0, 0, 32, 0.34),
  body: fit('body_base', 10, 0, 0, 1),
  plainBody: fit('body', 10, 0, 0, 1),
  armour: fit('armor', 30, -8, -18, 0.42),
  castArmour: fit('armor', 30, -8, -18, 0.4),
  head: fit('head_neck', 60, -4, -120, 0.21),
  hair: fit('hair', 72, -3, -153, 0.21),
  /** For hair that reaches the shoulders. */
  longHair: fit('hair', 72, -3, -122, 0.28),
  openHelmet: fit('helmetFront', 82, 0, -130, 0.3),
  hood: fit('helmetFront', 82, 11, -117, 0.22),
  closedHelmet: fit('helmetFront', 82, 2, -139, 0.5),
  mask: fit('helmetFront', 82, 0, -120, 0.36),
  /** A shield is painted about the middle of its picture. */
  shield: fit('offHand', 90, 56, -4, 0.43),
  // what the weapon hand holds; each kind has its own scale, so that it fills its picture, which is its icon as well
  oneHanded: fit('mainHand', 100, -56, -33, 0.45),
  small: fit('mainHand', 100, -56, -22, 0.3),
  long: fit('mainHand', 100, -56, -21, 0.635),
  rustySword: fit('mainHand', 100, -19, 3, 0.56),
  // bows are held by the other hand, while the weapon hand draws the string
  bow: fit('mainHand', 100, 55, -10, 0.42),
  greatBow: fit('mainHand', 100, -20, -2, 0.56),
  /** Hands that close over a grip. They have a slot of their own: a fallen man drops his weapon, not his hands. */
  fist: fit('front_hand', 101, -56, 0, 0.09),
  bowFist: fit('front_hand', 101, 55, -10, 0.09),
} as const;

/** Monsters stand with their feet at y 440 of their picture, which comes to the ground line of the pawn. */
export const monsterFit = (slot: 'monster_beast' | 'monster_undead', scale: number, offsetY = Math.round(46 - 184 * scale)) =>
  fit(slot, 10, 0, offsetY, scale);

export const isBowFit = (fit: Fit): boolean => fit === fits.bow || fit === fits.greatBow;

/** How the tables name a picture that is part of a pawn. */
export interface Sprite {
  kind: 'part' | 'equipment';
  fit: Fit;
  /** Parts that vanish under it. */
  hideParts?: string;
  fitProfile?: string;
  /** The ids of all items or parts that show this picture; by default the one that the file is named after. */
  keys?: readonly string[];
}

/** Landmarks of every figure on the canvas. */
export const landmarks = {
  axis: 256,
  skullTop: 91,
  chin: 165,
  neck: 178,
  weaponHand: [200, 256],
  shieldHand: [312, 252],
  bowHand: [311, 246],
  ground: 302,
} as const;

/**
 * Body parts and what is worn on them are painted in large, handy measures that all parts of that place share:
 * `from` is a point in these measures, `to` the same point on the pawn's canvas.
 */
export interface Measures {
  from: Pt;
  to: Pt;
  scale: number;
}
/** Skull top y 26, hairline 80, brows 175, eyes 208, mouth 334, chin 402; ears x 95, axis 272, right edge 398. */
export const HEAD: Measures = { from: [272, 26], to: [landmarks.axis, landmarks.skullTop], scale: 0.197 };
/** Neck opening around (264, 110), shoulders y 150 from x 38 to 490, belt y 360, hem of a coat 480, soles 538. */
export const TORSO: Measures = { from: [264, 110], to: [landmarks.axis, landmarks.neck], scale: 0.29 };

/** The point of a picture with this fit that lies at a point of the canvas. */
const inPicture = (fit: Fit, [x, y]: Pt): Pt => [
  256 + (x - 256 - fit.offsetX) / fit.scale,
  256 + (y - 256 - fit.offsetY) / fit.scale,
];

/** Paint from here on in the measures of a body part; the picture then fits that part by itself. */
export const worn = (page: Painting, fit: Fit, { from, to, scale }: Measures): Painting =>
  page.measure(from, inPicture(fit, to), scale / fit.scale);

type Hand = 'weaponHand' | 'shieldHand' | 'bowHand';

/** Paint what a hand holds: the point `grip` comes to that hand, and one unit of the page is `scale` units of the canvas. */
export const held = (page: Painting, fit: Fit, hand: Hand, grip: Pt, scale: number): Painting =>
  page.measure(grip, inPicture(fit, [...landmarks[hand]]), scale / fit.scale);
