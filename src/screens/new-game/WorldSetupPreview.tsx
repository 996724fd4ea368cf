import { useEffect, useRef, useState } from 'react';
import { previewStyle } from '../../data/previewMap';
import { loadImage } from '../../combat-view/pictures';
import { weavePath } from '../../world-view/frame/silk';
import { drawWorldSetupPreview } from './drawWorldSetupPreview';
import type { WorldSetup } from './useWorldSetup';

/** The whole world on a small map. */
export function WorldSetupPreview({ map, startCity, isLoading, error }: WorldSetup) {
  const box = useRef<HTMLDivElement>(null);
  const canvas = useRef<HTMLCanvasElement>(null);
  const startCityId = startCity?.id;
  const [weave, setWeave] = useState<HTMLImageElement>();

  // without its threads it is still a map
  useEffect(() => void loadImage(weavePath).then(setWeave, () => {}), []);

  useEffect(() => {
    if (!map) return undefined;
    return redrawWithSize(box.current!, (side) =>
      drawWorldSetupPreview(canvas.current!, map, startCityId, side, window.devicePixelRatio, weave),
    );
  }, [map, startCityId, weave]);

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

/** At once, and again for every other size or sharpness of the display, and when letters arrive; once a frame at most. */
function redrawWithSize(box: HTMLElement, draw: (side: number) => void): () => void {
  let frame = 0;
  const redraw = (): void => {
    cancelAnimationFrame(frame);
    frame = requestAnimationFrame(() => draw(Math.min(box.clientWidth, box.clientHeight)));
  };
  const watcher = new ResizeObserver(redraw);
  const listening = new AbortController();
  const watchSharpness = (): void => {
    const onChange = (): void => {
      redraw();
      watchSharpness();
    };
    const query = window.matchMedia(`(resolution: ${window.devicePixelRatio}dppx)`);
    query.addEventListener('change', onChange, { once: true, signal: listening.signal });
  };
  document.fonts.addEventListener('loadingdone', redraw, { signal: listening.signal });
  watcher.observe(box);
  watchSharpness();
  redraw();
  return () => {
    listening.abort();
    watcher.disconnect();
    cancelAnimationFrame(frame);
  };
}
