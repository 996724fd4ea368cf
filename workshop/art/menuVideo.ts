/*
 * Renders a seamless loop of 240 frames and pipes them as raw pixels into ffmpeg, which writes the
 * video; all of this happens on load. The still layers are painted once, and each frame puts them
 * together anew on one shared canvas, with mist between land and fighters and sparks in front. All
 * movement depends only on a time from 0 to 1, and whole numbers of rounds bring it back to its
 * start.
 */
import { createCanvas, type SKRSContext2D } from '@napi-rs/canvas';
import { spawn } from 'node:child_process';
import { mkdirSync } from 'node:fs';
import { dirname } from 'node:path';
import { publicFile } from './files';
import { Painting, rng } from './kit';
import { menuLayers } from './menuScene';

/**
 * The picture behind the menu, moving: men breathe, mist crosses the pass, sparks rise. It begins as the still picture and ends
 * where it began.   npx tsx workshop/art/menuVideo.ts   (needs ffmpeg)
 */
const [width, height] = [1600, 900];
const framesPerSecond = 24;
const seconds = 10;
const frames = framesPerSecond * seconds;
const turn = Math.PI * 2;

/**
 * The first layer is the land, the rest are the fighters in painting order. They are painted at
 * 960 by 540 and enlarged for each frame.
 */
const [land, ...fighters] = menuLayers(() => new Painting('menu', 960, 540));
const random = rng('menu video');

/** Whole numbers of rounds in the loop, so that nothing jumps at its end. */
const sparks = Array.from({ length: 70 }, () => ({
  x: random() * width,
  start: random(),
  rounds: 1 + Math.floor(random() * 2),
  size: 0.7 + random() * 1.8,
  sway: 8 + random() * 26,
}));

const banks = [0.5, 0.58, 0.68].map((at, i) => ({
  y: at * height,
  rounds: i % 2 ? -1 : 1,
  offset: i * 0.37,
  alpha: 0.1 + i * 0.03,
}));

function mist(g: SKRSContext2D, time: number, strength: number): void {
  for (const { y, rounds, offset, alpha } of banks)
    for (const lap of [-1, 0, 1]) {
      // The double remainder brings negative values into 0 to 1 as well: -0.13 becomes 0.87. The
      // copies one lap to either side let a bank leave at one edge while it enters at the other.
      const x = (((((time * rounds + offset) % 1) + 1) % 1) + lap) * width * 1.5;
      g.save();
      g.translate(x, y);
      g.scale(1, 0.13);
      const cloud = g.createRadialGradient(0, 0, 0, 0, 0, width * 0.42);
      cloud.addColorStop(0, `rgba(214, 150, 96, ${alpha * strength})`);
      cloud.addColorStop(1, 'rgba(214, 150, 96, 0)');
      g.fillStyle = cloud;
      g.fillRect(-width, -width, width * 2, width * 2);
      g.restore();
    }
}

function embers(g: SKRSContext2D, time: number, strength: number): void {
  for (const { x, start, rounds, size, sway } of sparks) {
    const life = (start + time * rounds) % 1;
    // A spark is invisible at both ends of its life, which hides its jump from the top back to
    // below the lower edge.
    const fade = Math.sin(life * Math.PI) * strength;
    const at = [x + Math.sin(life * turn * 1.5 + x) * sway, height * (1.02 - life * 0.85)] as const;
    for (const [radius, alpha] of [
      [size, 0.85],
      [size * 3.2, 0.16],
    ] as const) {
      g.fillStyle = `rgba(255, ${150 + Math.round(60 * (1 - life))}, 60, ${alpha * fade})`;
      g.beginPath();
      g.arc(...at, radius, 0, turn);
      g.fill();
    }
  }
}

const canvas = createCanvas(width, height);
const g = canvas.getContext('2d');
g.imageSmoothingQuality = 'high';

function drawFrame(time: number): Buffer {
  // the still picture has no mist and no sparks, so they fade in at the loop's start and out at its end
  const strength = Math.min(1, Math.sin(time * Math.PI) * 4);
  g.drawImage(land.c, 0, 0, width, height);
  mist(g, time, strength);
  for (const [i, fighter] of fighters.entries()) {
    // Two or three whole breaths in a loop, so neighbours in the list do not breathe in step.
    const breath = (1 - Math.cos(time * turn * (i % 2 ? 3 : 2))) / 2;
    const rise = 2.6 * breath;
    // Moved up and stretched by the same amount, so the lower edge stays in place while the head
    // rises by up to 2.6 pixels.
    g.drawImage(fighter.c, 0, -rise, width, height + rise);
  }
  embers(g, time, strength);
  // A copy, because the canvas is painted over while earlier frames may still wait in the pipe.
  return Buffer.from(canvas.data());
}

const file = publicFile('videos/main-menu-bg-loop.mp4');
mkdirSync(dirname(file), { recursive: true });
/**
 * Size, pixel format and rate must match what drawFrame delivers, as raw video carries no header.
 * The text is split at spaces, so the file's path is passed separately.
 */
const input = `-f rawvideo -pix_fmt rgba -s ${width}x${height} -r ${framesPerSecond} -i -`;
const output = '-an -c:v libx264 -preset slow -crf 24 -pix_fmt yuv420p -movflags +faststart';
const ffmpeg = spawn('ffmpeg', ['-y', '-loglevel', 'error', ...input.split(' '), ...output.split(' '), file], {
  stdio: ['pipe', 'inherit', 'inherit'],
});
// Time stops at 239/240, since 1 would repeat the first frame. A frame takes 5.76 MB, so the loop
// waits for the pipe to drain instead of piling frames up in memory.
for (let frame = 0; frame < frames; frame++)
  if (!ffmpeg.stdin.write(drawFrame(frame / frames))) await new Promise((resolve) => ffmpeg.stdin.once('drain', resolve));
ffmpeg.stdin.end();
await new Promise((resolve) => ffmpeg.on('close', resolve));
