/*
 * Draws glowing sparks on a canvas of the window's size. A loop of animation frames adds sparks,
 * moves, ages and draws them, then removes the spent ones and requests the next frame. The sparks
 * live in variables of the effect and not in React state, so no frame causes a render. Each frame
 * also records its duration and, from the second on, the gap since the one before.
 */
import { useEffect, useRef } from 'react';
import { recordFrameSample, recordPerfSample } from '../../platform/performance';

interface Ember {
  x: number;
  y: number;
  readonly vx: number;
  readonly vy: number;
  life: number;
  /**
   * Only the divisor for the fade, not a lifetime. A larger value makes a spark smaller and
   * fainter from the start.
   */
  readonly maxLife: number;
  readonly size: number;
}

const spawnEveryMs = 120;
/**
 * Life starts at 1 and is lowered per frame, not by elapsed time, so a spark lasts 63 frames
 * whatever its maxLife, and less time on a faster display.
 */
const fadePerFrame = 0.016;

/**
 * Starts 10 pixels below the canvas, so that sparks drift into view. Speeds are in pixels per
 * frame, and a negative vy moves up.
 */
const newEmber = (width: number, height: number): Ember => ({
  x: Math.random() * width,
  y: height + 10,
  vx: (Math.random() - 0.5) * 0.8,
  vy: -(0.3 + Math.random() * 0.7),
  life: 1,
  maxLife: 3 + Math.random() * 4,
  size: 1 + Math.random() * 2,
});

function draw(context: CanvasRenderingContext2D, { x, y, life, maxLife, size }: Ember): void {
  // The last step takes life just below zero before the spark is removed, and arc throws on a
  // negative radius. With a maxLife of 4, the first frame gives 0.984 / 4 = 0.246.
  const fade = Math.max(0, life / maxLife);
  // The colour is drawn anew at each frame, which makes the sparks flicker.
  const red = 200 + Math.floor(Math.random() * 55);
  const green = 120 + Math.floor(Math.random() * 60);
  const disc = (radius: number, alpha: number) => {
    context.fillStyle = `rgba(${red}, ${green}, 30, ${alpha})`;
    context.beginPath();
    context.arc(x, y, radius, 0, Math.PI * 2);
    context.fill();
  };
  // A small core and a fainter glow three times as wide. Size 2 at a fade of 0.25 gives radii of
  // 0.5 and 1.5.
  disc(size * fade, fade * 0.6);
  disc(size * fade * 3, fade * 0.1);
}

/** Sparks that rise from the lower edge for as long as no video moves behind the menu. */
export function Embers() {
  const ref = useRef<HTMLCanvasElement>(null);
  useEffect(() => {
    const canvas = ref.current!;
    const context = canvas.getContext('2d');
    if (!context) return undefined;
    let embers: Ember[] = [];
    let lastSpawnMs = 0;
    // Undefined until the first frame has run, as there is no gap to measure before that.
    let lastFrameMs: number | undefined;
    let frame = 0;

    const resize = () => {
      canvas.width = window.innerWidth;
      canvas.height = window.innerHeight;
    };
    const step = (timeMs: number) => {
      const startMs = performance.now();
      if (lastFrameMs !== undefined)
        recordFrameSample('mainMenu.canvas.frameGap', startMs - lastFrameMs, { emberCount: embers.length });
      lastFrameMs = startMs;
      const { width, height } = canvas;
      context.clearRect(0, 0, width, height);
      // Adds at most one spark per frame, so a long pause isn't made up for by a burst.
      if (timeMs - lastSpawnMs > spawnEveryMs) {
        embers.push(newEmber(width, height));
        lastSpawnMs = timeMs;
      }
      for (const ember of embers) {
        ember.x += ember.vx;
        ember.y += ember.vy;
        ember.life -= fadePerFrame;
        draw(context, ember);
      }
      embers = embers.filter(({ life }) => life > 0);
      const durationMs = performance.now() - startMs;
      recordPerfSample({ metric: 'mainMenu.canvas.render', durationMs, detail: { emberCount: embers.length, width, height } });
      // Keeps the id of the latest request, which the cleanup needs to stop the loop.
      frame = requestAnimationFrame(step);
    };

    // Must come before the first frame, or the sparks would be spread over the canvas's small
    // default size.
    resize();
    window.addEventListener('resize', resize);
    frame = requestAnimationFrame(step);
    return () => {
      window.removeEventListener('resize', resize);
      cancelAnimationFrame(frame);
    };
  }, []);
  return <canvas ref={ref} className="embers" aria-hidden="true" />;
}
