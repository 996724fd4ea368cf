/*
 * Paints camp scenes, one exported function per scene, straight onto the page it is handed. A
 * scene is built from back to front: a stain on the ground comes first, the large shapes go over
 * it, and small props follow in front. Later strokes cover earlier ones, so the order of calls is
 * part of the picture. Positions are page units with x 256 as the middle line and y growing
 * downward; many pairs come from running side through -1 and 1. Small private painters supply the
 * blades, the horned pillar and the stone beasts that the scenes set in place.
 */
import { C, cloth, curve, line, mix, oval, poly, stone, wood, type Painting, type Pt } from '../kit';
import { bow, dagaxe, dagger, greatAxe, hammer, spear, sword } from '../icons/arms';
import { skull } from '../icons/flesh';
import { put } from '../icons/stage';
import { anvil } from '../icons/tools';
import { pelt } from '../icons/wares';
import { target } from '../icons/war';
import { metals } from '../arms/metals';
import { beastMask } from '../arms/ornaments';
import { ruinedWall } from '../land/fieldWorks';
import { snowLoad } from '../land/growth';
import { cypress, willow } from '../land/trees';
import { fox } from '../pawns/spirits';
import { tiger, tigerHead } from '../pawns/beasts';
import { archway, fire, flag, hall, smoke, stakes, tent, tiered, tower, yard } from './buildings';
import { ghostFire } from './camps';
import { clearing, stain, stand } from './ground';
import { blueGreen, outcrop, snowy } from './heights';
import { bones, cave, deadTree, mound, rocks, stele, timber, wheel } from './relics';
import { FOOT, leafTree } from './woods';

/* The camps of the legendary foes; each shows something that belongs to its leader. The nearest foot stands at FRONT, as in every camp. */

const TREE: Pt = [256, 471];
/**
 * Spread into ink options so that both ends of a stroke get the same value; the hole in foxShrine
 * shows the other case, with 0.5 and 0.3.
 */
const even = { head: 1, tail: 1 };

/** A blade driven into the ground. */
function planted(page: Painting, x: number, y: number, scale: number, lean = 0): void {
  // Half a turn points the blade down, and lean tips it from there. The icon is placed 150 * scale
  // above the foot and shifted sideways by the sine of the lean, so the lower end stays near (x,
  // y). With x 98, y 436, scale 0.46 and lean -0.16 it goes to about (87, 367). put returns a
  // painter, which is why the page is passed in a second call.
  put(sword({ metal: metals.iron }), { x: x + Math.sin(lean) * 150 * scale, y: y - 150 * scale, scale, turn: Math.PI + lean })(
    page,
  );
  // The heap of earth comes after the sword so that it lies in front of the blade where it enters
  // the ground.
  page.form(
    curve([
      [x - 74 * scale, y + 62 * scale, 1],
      [x - 40 * scale, y + 6 * scale],
      [x + 36 * scale, y + 4 * scale],
      [x + 78 * scale, y + 62 * scale, 1],
    ]),
    stone('#8a7250', { line: 3.6 }),
  );
}

/** 霸王陵: the terraced mound of a king without a kingdom, his torn flags still up. */
export function kingsMound(page: Painting): void {
  stain(page, [256, 396], 250, 104, '#4a3a30', 0.6);
  // With three steps the top terrace has its foot near y 235 and its crest near y 137, so the hall
  // at y 196 stands on it. Changing the height or the steps here means moving the hall too.
  mound(page, 256, 380, 400, 236, '#8a8558', 3);
  for (const [x, y, size] of [
    [128, 286, 0.2],
    [384, 286, 0.2],
    [196, 212, 0.16],
    [316, 212, 0.16],
  ])
    stand(page, cypress, TREE, [x, y], size * 1.5);
  // The way is 36 wide at the top and 100 at the bottom, which makes it seem to come towards the
  // viewer.
  const way = poly([238, 200], [274, 200], [306, 452], [206, 452]);
  page.form(way, stone('#c3ad84', { line: 4, bulge: 0 }));
  page.inside(way, () => {
    // Eighteen steps, from y 212 to y 450. The strokes run from x 196 to 316, wider than the way
    // at its broadest, and rely on page.inside to end them at its edges.
    for (let y = 212; y < 452; y += 14) page.ink(line([196, y], [316, y]), 2.6, { alpha: 0.55, ...even });
  });
  tiered(page, 256, 196, [124, 84], { roof: '#4d4650', wall: '#8f4335', high: 24, rise: 32, upper: true, width: 5 });
  for (const side of [-1, 1]) {
    flag(page, 256 + side * 122, 420, 168, mix(C.cinnabar, C.ink, 0.25), 84);
    tower(page, 256 + side * 188, 454, 64, 120, { roof: '#4d4650' });
    stele(page, 256 + side * 82, 452, 58);
  }
}

/** 铸剑遗址: a cold furnace among walls that fell, and the blades nobody fetched. */
export function oldForge(page: Painting): void {
  stain(page, [256, 392], 244, 96);
  clearing(page, [256, 376], 236, 90, '#95795a');
  stand(page, ruinedWall, [256, 404], [108, 346], 0.46);
  stand(page, ruinedWall, [256, 404], [408, 342], 0.44, true);
  // The bottom edge at y 404 is also the foot given to the fire mouth below; move them together.
  const kiln = poly([164, 404], [188, 236], [226, 130], [286, 130], [324, 236], [348, 404]);
  page.form(kiln, stone('#9b6f4e', { line: 7, speck: 0.26, streak: 0.2, dir: 0.04, bulge: 0.9 }));
  page.inside(kiln, () => {
    // Eleven courses, from y 150 to y 390. The middle of a stroke hangs 8 lower than its ends,
    // which makes the flat outline read as a round wall.
    for (let y = 150; y < 400; y += 24) page.ink(line([150, y], [256, y + 8], [362, y]), 3.4, { alpha: 0.35, ...even });
  });
  // Drawn after the courses so that they don't run across the opening. Passing a colour is what
  // makes cave paint a glow.
  cave(page, 256, 404, 88, 92, '#f0903a');
  smoke(page, 256, 128, 130);
  put(anvil(), { x: 384, y: 404, scale: 0.24 })(page);
  planted(page, 98, 436, 0.46, -0.16);
  planted(page, 166, 450, 0.36, 0.1);
  planted(page, 440, 446, 0.42, 0.2);
  rocks(page, [
    [316, 446, 40],
    [58, 396, 44],
  ]);
}

/** 欧冶子古窟: the master's cave; its fire has never gone out. */
export function smithCave(page: Painting): void {
  stain(page, [256, 402], 240, 80);
  outcrop(
    page,
    [
      { x: 138, foot: 400, wide: 200, high: 260, crag: true },
      { x: 380, foot: 400, wide: 200, high: 290, crag: true },
      { x: 256, foot: 420, wide: 340, high: 372, crag: true },
    ],
    blueGreen,
  );
  // This mouth is 168 wide and 178 high, so it spans x 172 to 340 and reaches up to y 256. The
  // props below are fitted to those numbers.
  cave(page, 256, 434, 168, 178, '#f2a043');
  // The feet of the props stand at x 168 and 344, 4 outside the mouth on either side, and the tops
  // lean inward by 8.
  for (const side of [-1, 1]) timber(page, [256 + side * 88, 440], [256 + side * 80, 262], 18);
  // The beam follows the props so that it covers their upper ends. It drops 4 units from right to
  // left, so it doesn't look ruled.
  timber(page, [154, 262], [358, 258], 22);
  put(anvil(), { x: 238, y: 420, scale: 0.3 })(page);
  put(hammer({ metal: metals.iron }), { x: 290, y: 376, scale: 0.2, turn: -0.6 })(page);
  // The pool has to be painted before the blade, which is planted almost at its centre.
  page.form(oval(398, 436, 66, 19), cloth('#5d8a90', { line: 5, bulge: 0 }));
  planted(page, 398, 438, 0.3, 0.08);
  rocks(page, [
    [78, 444, 56],
    [130, 454, 38],
    [462, 444, 34],
  ]);
}

/** 北疆铁矿深处: a gallery into the frozen mountain. */
export function ironMine(page: Painting): void {
  stain(page, [256, 404], 240, 78, '#5c6b78', 0.5);
  outcrop(
    page,
    [
      { x: 140, foot: 400, wide: 200, high: 224, crag: true },
      { x: 380, foot: 400, wide: 200, high: 262, crag: true },
      { x: 256, foot: 418, wide: 350, high: 330 },
    ],
    snowy,
  );
  cave(page, 256, 438, 150, 134, '#e0a050');
  // The mouth runs from x 181 to 331, so posts centred on 180 and 332 cover its two sides. The
  // lintel's lower edge at y 306 likewise covers the top of the mouth at y 304.
  for (const x of [180, 332])
    page.form(poly([x - 12, 442], [x - 10, 296], [x + 10, 296], [x + 12, 442]), wood(C.wood, { line: 5 }));
  page.form(poly([150, 306], [158, 278], [354, 278], [362, 306]), wood(C.wood, { line: 5, dir: 0 }));
  // The snow follows the lintel's upper edge at y 278: its ends lie 4 below that edge and its
  // middle 8 above, so it seems to rest on the wood.
  snowLoad(
    page,
    [
      [158, 282],
      [256, 270],
      [354, 282],
    ],
    24,
    3,
  );
  // The rails spread as they come forward: 40 apart at y 400, and 88 apart at y 456, where x 236
  // has moved to 212 and x 276 to 300.
  for (const x of [236, 276]) page.ink(line([x, 400], [x + (x - 256) * 1.2, 456]), 7, { hex: '#55504e', ...even });
  wheel(page, 400, 440, 20);
  wheel(page, 450, 440, 20);
  // The wheels are already painted, so the cart's body hides their upper parts.
  page.form(poly([372, 386], [478, 386], [464, 430], [386, 430]), wood('#6f5036', { line: 5, dir: 0 }));
  // The first three rocks overlap the cart's rim at y 386 and make its load, so they must follow
  // the body. The other two lie on the ground at the left.
  rocks(
    page,
    [
      [396, 392, 38],
      [426, 388, 44],
      [456, 392, 34],
      [62, 448, 60],
      [118, 454, 46],
    ],
    '#5f5a5e',
  );
}

/** 荆轲义士墓: white flags for one who didn't come back. */
export function swornGrave(page: Painting): void {
  stain(page, [256, 396], 240, 88);
  stand(page, willow, TREE, [118, 372], 0.52);
  stand(page, cypress, TREE, [404, 364], 0.6);
  mound(page, 256, 412, 300, 184, '#84905c');
  for (const [x, y, high] of [
    [164, 420, 190],
    [350, 420, 190],
    [66, 440, 130],
    [424, 440, 130],
  ])
    flag(page, x, y, high, C.bone, high * 0.5);
  stele(page, 256, 432, 150, '#9a968a');
  // The slab lies in front of the tablet's foot. Its upper edge at y 434 carries the dagger, which
  // is turned by 1.45 radians, about 83 degrees, and so lies nearly across it.
  page.form(poly([196, 456], [206, 434], [306, 434], [316, 456]), stone('#a39a86', { line: 5 }));
  put(dagger(), { x: 256, y: 430, scale: 0.2, turn: 1.45 })(page);
}

/** 养由基射猎场: willow leaves a hundred paces off, each with its hole. */
export function archersGround(page: Painting): void {
  stain(page, [256, 384], 244, 96, '#4c5032', 0.5);
  clearing(page, [256, 374], 240, 90, '#a9a066');
  stand(page, willow, TREE, [118, 344], 0.52);
  stand(page, willow, TREE, [398, 338], 0.5, true);
  hall(page, 262, 322, 168, { roof: C.malachite, wall: '#b98a5a', width: 6 });
  flag(page, 262, 234, 110, C.azurite, 70);
  for (const [x, y, size] of [
    [96, 424, 0.28],
    [404, 424, 0.3],
    [176, 390, 0.2],
  ]) {
    // Two legs spread from one point behind the target, which is painted afterwards and covers the
    // joint. For size 0.3 at (404, 424) they start at y 364 and end at x 359 and 449, y 463.
    for (const side of [-1, 1])
      page.ink(line([x, y - 200 * size], [x + side * 150 * size, y + 130 * size]), 10, { hex: C.rust, ...even });
    put(target, { x, y: y - 50 * size, scale: size })(page);
  }
  put(bow(), { x: 284, y: 404, scale: 0.3, turn: 0.5 })(page);
  // The two rows of stakes stop at x 210 and x 322, which leaves an open entrance 112 wide.
  stakes(page, line([36, 430], [120, 452], [210, 456]), 32, 15);
  stakes(page, line([322, 456], [396, 452], [474, 430]), 32, 15);
}

/** 龙牙山寨: a stronghold between teeth of rock. */
export function toothFort(page: Painting): void {
  stain(page, [256, 402], 250, 90);
  outcrop(
    page,
    [
      { x: 96, foot: 400, wide: 140, high: 270, crag: true },
      { x: 420, foot: 400, wide: 140, high: 296, crag: true },
      { x: 182, foot: 380, wide: 160, high: 320, crag: true },
      { x: 340, foot: 380, wide: 170, high: 344, crag: true },
    ],
    blueGreen,
  );
  yard(page, poly([116, 300], [396, 300], [452, 446], [60, 446]), '#a08458');
  tiered(page, 256, 312, [190, 124], { roof: '#6b5440', wall: '#8f4335', high: 34, rise: 42, width: 5.5 });
  hall(page, 130, 354, 92, { roof: '#7c5f43', width: 5 });
  hall(page, 382, 354, 92, { roof: '#7c5f43', width: 5 });
  flag(page, 256, 172, 96, C.cinnabar, 66);
  tent(page, 150, 406, 78, '#8f6a44');
  fire(page, 330, 400, 20);
  stakes(page, line([44, 446], [120, 450], [204, 452]), 82, 20);
  stakes(page, line([308, 452], [392, 450], [468, 446]), 82, 20);
  // The gate posts stand where the two rows of stakes end, at x 204 and 308. Move the posts and
  // the rows together, or a gap opens beside the gate.
  for (const x of [204, 308]) {
    page.form(poly([x - 16, 456], [x - 14, 330], [x + 14, 330], [x + 16, 456]), wood(C.wood, { line: 5 }));
    flag(page, x, 334, 84, C.soot, 50);
  }
  // The crossbeam comes after the posts and sticks out about 4 beyond them on both sides; the
  // skull is then hung on its middle.
  page.form(poly([186, 360], [326, 360], [322, 384], [190, 384]), wood('#6f5036', { line: 5, dir: 0 }));
  put(skull, { x: 256, y: 366, scale: 0.16 })(page);
}

/** 犀皮工坊遗址: hides of beasts that live no more, stretched and forgotten. */
export function hideWorks(page: Painting): void {
  stain(page, [256, 390], 244, 94, '#3d5048', 0.55);
  clearing(page, [256, 376], 236, 88, '#8f8560');
  hall(page, 150, 324, 176, { thatched: true, width: 6, rise: 66 });
  deadTree(page, 396, 312, 210, 0.02);
  const frames: readonly (readonly [x: number, y: number, scale: number, hex: string])[] = [
    [304, 316, 0.34, '#7a5a44'],
    [96, 398, 0.38, '#6d5348'],
    [408, 392, 0.4, '#87654a'],
  ];
  for (const [x, y, scale, hex] of frames) {
    // Half the frame's width and its full height, both from scale: 0.4 gives 88 and 188. Poles and
    // hide are all measured from these two, so a frame keeps its proportions at any size.
    const [half, high] = [220 * scale, 470 * scale];
    for (const side of [-1, 1]) timber(page, [x + side * half, y + 60 * scale], [x + side * half * 0.94, y - high], 12);
    // Crossbars at 2 and 98 percent of the height, reaching a tenth past the uprights. The hide is
    // painted last, centred between them.
    for (const up of [0.02, 0.98]) timber(page, [x - half * 1.1, y - high * up], [x + half * 1.1, y - high * up], 11);
    put(pelt(hex, false), { x, y: y - high * 0.5, scale })(page);
  }
  for (const [x, y, hex] of [
    [226, 420, '#6d4630'],
    [298, 434, '#5d6a4a'],
  ] as const) {
    page.form(poly([x - 40, y - 26], [x + 40, y - 26], [x + 32, y + 18], [x - 32, y + 18]), wood(C.wood, { line: 5 }));
    // The oval is as wide as the tub's upper edge, 40 to either side, and centred on it, so it
    // turns that straight edge into a round surface of liquid.
    page.form(oval(x, y - 26, 40, 12), cloth(hex, { line: 5, bulge: 0 }));
  }
  rocks(page, [[470, 446, 34]]);
  bones(page, [
    [178, 446, 1.2],
    [356, 450, 0.6],
  ]);
}

/**
 * Greys in place of a living coat; the ordinary tiger painters then produce a carved one.
 */
const carved = { hex: '#8f8b84', belly: '#a5a198', stripe: '#7b7770' };
/**
 * Joins body and head into one painter that needs nothing but the page, the form in which stand is
 * given its parts. The head goes over the body.
 */
const statue = (page: Painting): void => {
  tiger(page, carved);
  tigerHead(page, carved, C.soot);
};

/** 虎贲将军墓: stone tigers keep watch in the snow. */
export function tigerTomb(page: Painting): void {
  stain(page, [256, 396], 244, 92, '#5c6b78', 0.55);
  stand(page, cypress, TREE, [88, 330], 0.44);
  stand(page, cypress, TREE, [424, 330], 0.44, true);
  mound(page, 256, 400, 400, 240, '#c9cdca');
  hall(page, 256, 392, 160, { roof: '#5d6468', wall: '#8f4335', high: 56, rise: 44, upper: true, width: 6 });
  archway(page, 256, 394, 52, 54);
  snowLoad(
    page,
    [
      [196, 300],
      [256, 290],
      [316, 300],
    ],
    20,
    3,
  );
  for (const side of [-1, 1]) {
    const x = 256 + side * 138;
    page.form(poly([x - 76, 456], [x - 68, 426], [x + 68, 426], [x + 76, 456]), stone('#8d8a84', { line: 5.5 }));
    // The feet are set at y 432, 6 below the plinth's upper edge, so the beast stands on the block
    // and not on its rim. The snow comes afterwards and lies over its paws.
    stand(page, statue, [230, 426], [x, 432], 0.34, side > 0);
    snowLoad(
      page,
      [
        [x - 66, 430],
        [x, 424],
        [x + 66, 430],
      ],
      12,
      0,
    );
  }
  stele(page, 256, 448, 74);
}

/** Bronze older than any king: a staring face under the horns of a bull. */
function hornedPillar(page: Painting): void {
  // Drawn at its own full size with the foot at y 424; ancientField shrinks and places it. Pillar,
  // horns, head and mask must keep this order, because the head hides the roots of the horns,
  // which start 40 from the middle.
  page.form(poly([208, 424], [222, 230], [290, 230], [304, 424]), stone('#6f6a66', { line: 7, speck: 0.3 }));
  for (const y of [330, 374]) page.inlay(line([216, y], [256, y + 9], [296, y]), 13, C.cinnabar, even);
  for (const side of [-1, 1])
    page.form(
      curve([
        [256 + side * 40, 150, 1],
        [256 + side * 112, 148],
        [256 + side * 132, 96],
        [256 + side * 108, 34, 1],
        [256 + side * 176, 84],
        [256 + side * 170, 168],
        [256 + side * 60, 204, 1],
      ]),
      stone('#cdbb94', { line: 6.5, streak: 0.3, bulge: 1 }),
    );
  page.form(
    curve('180,128! 256,108 332,128! 340,206 312,280 256,308 200,280 172,206'),
    metals.bronze.body({ line: 7.5, patina: 0.8 }),
  );
  beastMask(page, 256, 204, 1.14, metals.bronze, C.cinnabar);
}

/** 蚩尤古战场: the ground is still red, and the horned one still looks over it. */
export function ancientField(page: Painting): void {
  stain(page, [256, 390], 250, 100, '#5a1f16', 0.62);
  clearing(page, [256, 378], 240, 90, '#9a5f44');
  for (const [part, x, y, scale, lean] of [
    [dagaxe(), 116, 250, 0.36, -0.16],
    [spear(), 172, 236, 0.34, 0.08],
    [greatAxe({ metal: metals.iron }), 396, 250, 0.38, 0.18],
    [spear(), 344, 232, 0.34, -0.08],
    [spear(), 448, 290, 0.28, 0.24],
  ] as const) {
    // The lower end of the shaft is moved against the lean, so that it lines up with the tilted
    // weapon. For x 116, y 250 and lean -0.16 the foot comes to about (146, 430). The weapon is
    // put on after the shaft and covers its upper end.
    const foot: Pt = [x - Math.sin(lean) * 190, y + 180];
    timber(page, [x - Math.sin(lean) * 20, y + 20], foot, 9, '#6f5036');
    put(part, { x, y, scale, turn: lean })(page);
  }
  // The first point is the pillar's foot in its own drawing, the second its place here, and 0.84
  // the scale.
  page.within([256, 424], [256, 420], 0.84, () => hornedPillar(page));
  flag(page, 70, 420, 170, mix(C.cinnabar, C.ink, 0.4), 74);
  planted(page, 330, 444, 0.34, 0.22);
  wheel(page, 122, 420, 42, 0.7);
  for (const [x, y] of [
    [204, 430],
    [398, 436],
    [262, 440],
  ])
    put(skull, { x, y, scale: 0.15 })(page);
  bones(page, [
    [166, 448, 1.3],
    [440, 420, 0.5],
    [300, 414, 1.9],
  ]);
}

const stoneFox = (page: Painting): void =>
  fox(page, { hex: '#cfc8b8', tails: ['170,270 110,250 70,180 80,100', '180,260 150,190 150,110 190,50'], tip: '#b5604a' });

/** 青丘荒祠: the roof has fallen in, yet someone lights the lamps. */
export function foxShrine(page: Painting): void {
  stain(page, [256, 392], 244, 92, '#3f3a4c', 0.55);
  // The two far trees come first, so the nearer pair overlaps them. Size is divided by 300 to get
  // a scale: 130 becomes about 0.43.
  for (const [x, y, size, hex] of [
    [176, 290, 130, '#b5763a'],
    [338, 286, 134, '#a5502f'],
    [92, 366, 160, '#a5502f'],
    [420, 362, 166, '#b0662f'],
  ] as const)
    stand(page, leafTree(hex), FOOT, [x, y], size / 300);
  tiered(page, 256, 372, [246, 160], {
    roof: mix(C.malachite, '#5d6468', 0.5),
    wall: '#8f4335',
    high: 60,
    rise: 64,
    width: 6.5,
    upper: true,
  });
  archway(page, 256, 374, 62, 58);
  // A short jagged path across the roof, inked 24 thick so that it reads as a hole. It has to
  // follow the building it breaks.
  const hole = line([316, 262], [334, 288], [322, 306], [348, 314]);
  page.ink(hole, 24, { alpha: 0.9, head: 0.5, tail: 0.3 });
  page.form(poly([176, 404], [190, 372], [322, 372], [336, 404]), stone('#8d8a80', { line: 5.5 }));
  for (const side of [-1, 1]) {
    const x = 256 + side * 138;
    page.form(poly([x - 52, 456], [x - 46, 420], [x + 46, 420], [x + 52, 456]), stone('#8d8a80', { line: 5 }));
    stand(page, stoneFox, [250, 430], [x, 426], 0.3, side > 0);
  }
  // The flames come last so that nothing dims them. The one at (256, 360) sits 14 above the foot
  // of the archway and so burns in the doorway.
  for (const [x, y, size] of [
    [212, 436, 22],
    [300, 436, 22],
    [60, 408, 20],
    [452, 408, 20],
    [256, 360, 18],
  ])
    ghostFire(page, x, y, size);
}
