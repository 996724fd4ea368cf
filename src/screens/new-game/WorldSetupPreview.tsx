/*
 * Draws the generated map on a canvas and keeps it in step with its surroundings. A new map, start
 * city or silk texture restarts the drawing effect, which hands a draw function to
 * `redrawWithSize`; that function calls it as often as needed and returns the effect's cleanup.
 */
import { useEffect, useRef, useState } from 'react';
import { previewStyle } from '../../data/previewMap';
import { loadImage } from '../../combat-view/pictures';
import { whenLettersArrive } from '../../platform/letters';
import { weavePath } from '../../world-view/frame/silk';
import { drawWorldSetupPreview } from './drawWorldSetupPreview';
import type { WorldSetup } from './useWorldSetup';

/** A small map of the generated world. */
export function WorldSetupPreview({ map, startCity, isLoading, error }: WorldSetup) {
  const box = useRef<HTMLDivElement>(null);
  const canvas = useRef<HTMLCanvasElement>(null);
  // The effect depends on the id alone, so a new `startCity` object for the same city doesn't set
  // up the drawing again.
  const startCityId = startCity?.id;
  const [weave, setWeave] = useState<HTMLImageElement>();

  // if the silk's texture can't be loaded, the map is drawn without it
  useEffect(() => void loadImage(weavePath).then(setWeave, () => {}), []);

  useEffect(() => {
    if (!map) return undefined;
    return redrawWithSize(box.current!, (side) =>
      drawWorldSetupPreview(canvas.current!, map, startCityId, side, window.devicePixelRatio, weave),
    );
  }, [map, startCityId, weave]);

  // Loading goes before an error and an error before the map, so a retry hides the old message,
  // and a failure is told even if a map is there.
  const status = isLoading ? '生成地图…' : error ? `${error}\n点击“换一张”重试` : map ? null : '准备地图预览';
  return (
    <div
      className="preview"
      ref={box}
      aria-busy={isLoading}
      style={{ background: previewStyle.background, borderColor: previewStyle.frame }}
    >
      <canvas
        ref={canvas}
        data-testid="world-setup-preview"
        data-seed={map?.seed}
        role="img"
        aria-label={`地图预览：七国都城与山川地貌${startCity ? `，落脚城邑${startCity.name}` : ''}`}
      />
      {status && (
        <p role="status" style={{ background: previewStyle.statusBackground }}>
          {status}
        </p>
      )}
    </div>
  );
}

/** Draws at once, and again when the size, the pixel ratio or the loaded fonts change; at most once a frame. */
function redrawWithSize(box: HTMLElement, draw: (side: number) => void): () => void {
  let frame = 0;
  // The size is read inside the frame, so the draw uses the box as it is then, not as it was when
  // the redraw was asked for.
  const redraw = (): void => {
    cancelAnimationFrame(frame);
    frame = requestAnimationFrame(() => draw(Math.min(box.clientWidth, box.clientHeight)));
  };
  const watcher = new ResizeObserver(redraw);
  const listening = new AbortController();
  // A query matches only the ratio it was made with, so each change needs a new one. On a move
  // from 1 to 2, the query for 1dppx fires once, and `onChange` sets up one for 2dppx.
  const watchPixelRatio = (): void => {
    const onChange = (): void => {
      redraw();
      watchPixelRatio();
    };
    const query = window.matchMedia(`(resolution: ${window.devicePixelRatio}dppx)`);
    query.addEventListener('change', onChange, { once: true, signal: listening.signal });
  };
  whenLettersArrive(redraw, listening.signal);
  watcher.observe(box);
  watchPixelRatio();
  redraw();
  // A frame still pending must be cancelled too, or it would draw after unmounting, when the
  // canvas's ref is null.
  return () => {
    listening.abort();
    watcher.disconnect();
    cancelAnimationFrame(frame);
  };
}
