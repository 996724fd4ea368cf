import { createLcgRandom } from '../../data/random';

/*
 * The ground's pictures cover a whole battlefield, so they are coarser than the screen. A pattern of fine strokes is repeated over them and
 * makes the ground look sharp at every zoom.
 */

const side = 512;
const strokes = 5200;
/** Board units for a pixel of the grain. */
const fineness = 0.4;

let pattern: CanvasPattern | null | undefined;

export function drawGrain(context: CanvasRenderingContext2D, x: number, topY: number, reach: number, yScale: number): void {
  pattern ??= paintGrain();
  if (!pattern) return;
  pattern.setTransform(new DOMMatrix([fineness, 0, 0, fineness * yScale, 0, 0]));
  context.fillStyle = pattern;
  // this way of blending is weak on snow, where every stroke would show
  context.globalCompositeOperation = 'soft-light';
  context.fillRect(x - reach, topY - reach, 2 * reach, 2 * reach);
  context.globalCompositeOperation = 'source-over';
}

function paintGrain(): CanvasPattern | null {
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = side;
  const context = canvas.getContext('2d');
  if (!context) return null;
  const random = createLcgRandom(7);
  context.lineCap = 'round';
  for (let i = 0; i < strokes; i++) {
    const [x, y, length] = [random() * side, random() * side, 3 + random() * 9];
    const lean = (random() - 0.5) * 2;
    context.lineWidth = 1 + random() * 1.6;
    context.strokeStyle = `rgba(${i % 2 ? '255,246,220' : '20,14,8'},${0.08 + random() * 0.22})`;
    // a stroke that crosses an edge goes on at the opposite one, so that the pattern has no seams
    for (const across of [-side, 0, side])
      for (const down of [-side, 0, side]) {
        if (Math.abs(x + across - side / 2) > side / 2 + 12 || Math.abs(y + down - side / 2) > side / 2 + 12) continue;
        context.beginPath();
        context.moveTo(x + across, y + down);
        context.lineTo(x + across + length, y + down + lean * length * 0.4);
        context.stroke();
      }
  }
  return context.createPattern(canvas, 'repeat');
}
