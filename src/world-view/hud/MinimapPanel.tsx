/*
 * Shows the minimap with the band's whereabouts above it, and moves the main camera when the
 * minimap is pressed or dragged. The canvas isn't painted here: it is handed to the map view as an
 * element, and a redraw is requested. Whether the minimap is open is kept in the view's ui state,
 * and closing it removes the canvas and takes it back from the view.
 */
import { useCallback, type PointerEvent } from 'react';
import { biomesById } from '../../data/biomes';
import { clamp } from '../../data/numbers';
import { findWorldTileAt } from '../../data/tileEnvironment';
import { uiConfig } from '../../data/uiConfig';
import type { Game } from '../../game/gameStore';
import { useGame } from '../../game/useGame';
import { isCompactLandscape, useViewport, type Viewport } from '../../ui/useViewport';
import { biomeAt, worldMapSize } from '../../world/gen/tiles';
import { nationDisplayName } from '../../world/sim/nations';
import { findCity } from '../../world/sim/places';
import { lookAt } from '../camera';
import type { MapView } from '../mapView';
import { minimapPadding } from '../minimap/minimap';
import { letterScale, ordinaryLetterPx } from '../names/lettering';
import { useMapUi, useMapView } from '../useMap';

/** In pixels, where letters have their ordinary size. */
const minimapBaseSize = 160;

/** As a CSS length: on a large window it grows with the letters. */
function sideOf(viewport: Viewport): string {
  // The compact landscape case is tested first, then portrait; a square window falls through to
  // the last case. Only that one is in rem and follows the root letter size: with letters of
  // ordinaryLetterPx it comes to 160 px.
  const { worldMapMinimapCompactLandscapePx, worldMapMinimapScalePortrait } = uiConfig;
  if (isCompactLandscape(viewport)) return `${worldMapMinimapCompactLandscapePx}px`;
  if (viewport.width < viewport.height) return `${Math.round(minimapBaseSize * worldMapMinimapScalePortrait)}px`;
  return `${minimapBaseSize / ordinaryLetterPx}rem`;
}

/** The whole world in a corner: touch a place to look there. */
export function MinimapPanel() {
  const view = useMapView();
  const isOpen = useMapUi((ui) => ui.isMinimapVisible);
  const toggle = (): void => view.ui.setState({ isMinimapVisible: !isOpen });
  const word = isOpen ? '隐藏小地图' : '显示小地图';
  return (
    <section className="map-small" aria-label="小地图">
      <header>
        <button type="button" className="fold" title={word} aria-label={word} aria-expanded={isOpen} onClick={toggle}>
          {isOpen ? '▴' : '▾'}
        </button>
        {isOpen && <Whereabouts />}
      </header>
      {isOpen && <MinimapCanvas />}
    </section>
  );
}

/**
 * Joins the owner's name and the biome of the tile under the band. Land without a city, or whose
 * city has no faction, shows just the biome. The result is a string, so the subscription compares
 * it by value.
 */
const placeName = ({ party, tiles, cities }: Game): string => {
  // Positions are fractional while tiles are whole, so 12.8 lies in tile 12.
  const [x, y] = [Math.floor(party.x), Math.floor(party.y)];
  const city = findCity(cities, findWorldTileAt(tiles, x, y, worldMapSize)?.territoryCityId);
  const owner = city?.faction ? `${nationDisplayName(city.faction)}·` : '';
  return owner + (biomesById.get(biomeAt(tiles, x, y, worldMapSize))?.name ?? '');
};

function Whereabouts() {
  const name = useGame(placeName);
  const tile = useGame(({ party }) => `(${Math.floor(party.x)}, ${Math.floor(party.y)})`);
  return (
    <p>
      <span>{name}</span> <span className="label">{tile}</span>
    </p>
  );
}

function MinimapCanvas() {
  const view = useMapView();
  const side = sideOf(useViewport());
  // Kept the same between renders, because React calls a changed ref function with null and then
  // with the canvas again, which would detach the canvas and ask for redraws each time.
  const attach = useCallback((canvas: HTMLCanvasElement | null) => drawOn(view, canvas), [view]);
  // Capturing the pointer keeps the moves coming to this canvas when the finger slides off its
  // edge.
  const press = (event: PointerEvent<HTMLCanvasElement>): void => {
    event.preventDefault();
    event.currentTarget.setPointerCapture(event.pointerId);
    lookFromMinimap(view, event);
  };
  const slide = (event: PointerEvent<HTMLCanvasElement>): void => {
    // A mouse also sends moves while it merely hovers, so it must hold the primary button and no
    // other.
    if (event.pointerType !== 'mouse' || event.buttons === 1) lookFromMinimap(view, event);
  };
  // A new side gives a new key, so React replaces the canvas and attach runs again for the new
  // one, which also requests a redraw.
  return <canvas key={side} ref={attach} style={{ width: side, height: side }} onPointerDown={press} onPointerMove={slide} />;
}

/**
 * Receives null when the canvas is removed, so the view doesn't hold on to an element that has
 * left the page.
 */
function drawOn(view: MapView, canvas: HTMLCanvasElement | null): void {
  view.elements.minimap = canvas;
  view.requestRedraw();
}

/** Centres the map on the place under the finger. */
function lookFromMinimap(view: MapView, { clientX, clientY, currentTarget }: PointerEvent<HTMLCanvasElement>): void {
  const { left, top, width, height } = currentTarget.getBoundingClientRect();
  const padding = minimapPadding * letterScale();
  // The drawn world lies inside the padding. The minimum of 1 keeps the division below from
  // failing on a canvas with no room.
  const inner = Math.max(1, Math.min(width, height) - 2 * padding);
  // With a side of 160 and a padding of 5, inner is 150, and a touch at 80 gives 75 / 150, the
  // middle of the world. Touches in the padding, or drags beyond the canvas, count as the nearest
  // edge.
  const tileAt = (pixels: number): number => (clamp(pixels - padding, 0, inner) / inner) * worldMapSize;
  // The camera stops following the party, as the player has picked another place to look at.
  view.camera.followParty = false;
  lookAt(view.camera, { x: tileAt(clientX - left), y: tileAt(clientY - top) });
  view.requestRedraw();
}
