import { createCanvas, loadImage, type Image, type SKRSContext2D } from '@napi-rs/canvas';
import type { Painting } from './kit';
import { letterFont } from './standIns';

/* The first picture of the game: fighters on either side of the menu, between them the pass and the city at dusk. */

const source = (name: string): Promise<Image> => loadImage(new URL(`./sources/${name}.webp`, import.meta.url).pathname);
const [land, woman, officer, guard, veteran, company] = await Promise.all(
  ['dusk', 'woman', 'officer', 'guard', 'veteran', 'heroes'].map((name) => source(name.replace(/^(?!dusk|heroes)/, 'bust_'))),
);

/** A source shows a person from the belt up on 800 × 640; the same person stands in the group, 1.317 times as large. */
const SOURCE = { width: 800, height: 640, middle: [400, 428] };
const GROUP = { scale: 1330 / 1010, middle: [600, 640], helmetTop: [350, 0, 350, 140] };

interface Place {
  x: number;
  top: number;
  width: number;
  /** How much the dusk darkens him, 0 to 1. */
  dusk: number;
  facesLeft?: boolean;
}

function stand({ g }: Painting, person: Image, { x, top, width, dusk, facesLeft }: Place): void {
  const scale = 2;
  const unit = (width / SOURCE.width) * scale;
  const room = 60 * scale;
  const sheet = createCanvas(width * scale, SOURCE.height * unit + room);
  const s = sheet.getContext('2d');
  s.imageSmoothingQuality = 'high';
  if (facesLeft) s.setTransform(-1, 0, 0, 1, sheet.width, 0);
  if (person === officer) {
    // the edge of his source cuts off the plume, so it is taken from the picture of the group
    const k = unit / GROUP.scale;
    const [left, upper, w, h] = GROUP.helmetTop;
    s.save();
    s.beginPath();
    s.rect(0, 0, sheet.width, room + 2);
    s.clip();
    const at = [
      SOURCE.middle[0] * unit + (left - GROUP.middle[0]) * k,
      room + SOURCE.middle[1] * unit + (upper - GROUP.middle[1]) * k,
    ];
    s.drawImage(company, left, upper, w, h, at[0], at[1], w * k, h * k);
    s.restore();
  }
  s.drawImage(person, 0, room, sheet.width, SOURCE.height * unit);
  s.resetTransform();
  sinkIntoDusk(s, dusk);
  g.drawImage(sheet, x - width / 2, top - room / scale, width, sheet.height / scale);
}

/** Darkens a figure towards its foot, and fades out the lowest fifth. */
function sinkIntoDusk(s: SKRSContext2D, dusk: number): void {
  const sheet = s.canvas;
  const shade = s.createLinearGradient(0, 0, 0, sheet.height);
  shade.addColorStop(0, `rgba(40, 16, 12, ${dusk})`);
  shade.addColorStop(0.55, `rgba(28, 14, 12, ${dusk})`);
  shade.addColorStop(1, 'rgba(16, 10, 9, 0.92)');
  s.globalCompositeOperation = 'source-atop';
  s.fillStyle = shade;
  s.fillRect(0, 0, sheet.width, sheet.height);

  const fade = s.createLinearGradient(0, sheet.height * 0.8, 0, sheet.height);
  fade.addColorStop(0, 'rgba(0, 0, 0, 0)');
  fade.addColorStop(1, '#000');
  s.globalCompositeOperation = 'destination-out';
  s.fillStyle = fade;
  s.fillRect(0, sheet.height * 0.8, sheet.width, sheet.height * 0.2);
}

const fighters: readonly (readonly [Image, Place])[] = [
  [woman, { x: 62, top: 200, width: 450, dusk: 0.35 }],
  [officer, { x: 200, top: 158, width: 520, dusk: 0.08 }],
  [guard, { x: 902, top: 200, width: 450, dusk: 0.35, facesLeft: true }],
  [veteran, { x: 762, top: 150, width: 520, dusk: 0.1, facesLeft: true }],
];

function layLand({ g, w, h }: Painting): void {
  g.imageSmoothingQuality = 'high';
  const height = (w / land.width) * land.height;
  g.drawImage(land, 0, (h - height) * 0.7, w, height);
}

export function menuBackground(page: Painting): void {
  layLand(page);
  for (const [person, place] of fighters) stand(page, person, place);
}

/** For a phone held upright: room for the title above and for the menu below, between them three fighters before the city. */
export function menuUpright({ g, w, h }: Painting): void {
  g.imageSmoothingQuality = 'high';
  g.fillStyle = '#100a09';
  g.fillRect(0, 0, w, h);
  const landWidth = 1050;
  const city = { x: 0.5125 * landWidth, y: 0.526 * (landWidth / land.width) * land.height };
  g.drawImage(land, w / 2 - city.x, 0.29 * h - city.y, landWidth, (landWidth / land.width) * land.height);
  const ground = g.createLinearGradient(0, 0.46 * h, 0, 0.66 * h);
  ground.addColorStop(0, 'rgba(16, 10, 9, 0)');
  ground.addColorStop(1, '#100a09');
  g.fillStyle = ground;
  g.fillRect(0, 0.46 * h, w, h);

  const width = 600;
  const sheet = createCanvas(2 * width, (2 * width * company.height) / company.width);
  const s = sheet.getContext('2d');
  s.imageSmoothingQuality = 'high';
  s.drawImage(company, 0, 0, sheet.width, sheet.height);
  sinkIntoDusk(s, 0.06);
  g.drawImage(sheet, (w - width) / 2, 0.31 * h, width, sheet.height / 2);
}

/** The same picture in layers, from the back to the front, so that the video can move each by itself. */
export const menuLayers = (newPage: () => Painting): readonly Painting[] => {
  const layers = [newPage()];
  layLand(layers[0]);
  for (const [person, place] of fighters) {
    const page = newPage();
    stand(page, person, place);
    layers.push(page);
  }
  return layers;
};

/** Cut letters, filled with worn gold. */
export function title({ g, w, h, rnd }: Painting): void {
  const letters = createCanvas(w * 2, h * 2);
  const l = letters.getContext('2d');
  l.scale(2, 2);
  l.font = `900 ${w * 0.235}px ${letterFont()}`;
  l.fontVariationSettings = '"wght" 900';
  l.textAlign = 'center';
  l.textBaseline = 'middle';
  const gold = l.createLinearGradient(0, h * 0.12, 0, h * 0.88);
  for (const [at, hex] of [
    [0, '#fff6de'],
    [0.45, '#f0d494'],
    [0.7, '#d9aa5e'],
    [1, '#b07a3c'],
  ] as const)
    gold.addColorStop(at, hex);
  l.fillStyle = gold;
  l.fillText('烽烟列阵', w / 2, h / 2);
  l.globalCompositeOperation = 'source-atop';
  for (let i = 0; i < 260; i++) {
    const [x, y, long] = [rnd() * w, rnd() * h, 12 + rnd() * 50];
    l.strokeStyle = i % 2 ? `rgba(255, 248, 226, ${0.1 + rnd() * 0.3})` : `rgba(92, 44, 18, ${0.08 + rnd() * 0.3})`;
    l.lineWidth = 0.3 + rnd() * 0.9;
    l.beginPath();
    l.moveTo(x, y);
    l.lineTo(x + long, y - long * 0.06);
    l.stroke();
  }

  // the soft shadow on the sky behind, then a hard dark edge
  const lay = (dx: number, dy: number, blur: number, hex: string) => {
    g.save();
    g.shadowColor = hex;
    g.shadowBlur = blur;
    g.shadowOffsetX = dx;
    g.shadowOffsetY = dy;
    g.drawImage(letters, 0, 0, w, h);
    g.restore();
  };
  lay(4, 9, 14, 'rgba(8, 4, 3, 0.85)');
  lay(1.5, 3, 0, '#4b2a1a');
}
