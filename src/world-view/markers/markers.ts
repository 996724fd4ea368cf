import type { City, WorldEntity } from '../../world/types';
import type { Stronghold } from '../../world/stronghold/types';
import type { MapFrame, ScreenPoint } from '../mapFrame';

/**
 * The simple signs of the map: they need no picture. `at` is the middle of the tile, in pixels. Split the file as its painters grow;
 * the frame imports these names from here or from wherever they end up.
 */

const dot = ({ context, tileSize }: MapFrame, { x, y }: ScreenPoint, color: string): void => {
  context.fillStyle = color;
  context.beginPath();
  context.arc(x, y, tileSize * 0.3, 0, 2 * Math.PI);
  context.fill();
};

function name({ context, labelScale }: MapFrame, text: string, x: number, bottom: number): void {
  context.font = `bold ${12 * labelScale}px "Noto Serif SC", serif`;
  context.textAlign = 'center';
  context.textBaseline = 'bottom';
  context.lineJoin = 'round';
  context.lineWidth = 3;
  context.strokeStyle = 'rgba(0, 0, 0, 0.9)';
  context.strokeText(text, x, bottom);
  context.fillStyle = '#e2c89a';
  context.fillText(text, x, bottom);
}

export function drawEntityToken(frame: MapFrame, entity: WorldEntity, at: ScreenPoint): void {
  dot(frame, at, entity.faction === 'HOSTILE' ? '#7f1d1d' : '#334155');
}

/** The name's foot lies 4 pixels above `bottom`. */
export function drawCityNamePlate(frame: MapFrame, city: City, x: number, bottom: number): void {
  name(frame, city.name, x, bottom - 4);
}

export function drawStrongholdMarker(frame: MapFrame, stronghold: Stronghold, at: ScreenPoint): void {
  dot(frame, at, '#064e3b');
  name(frame, stronghold.name, at.x, at.y - frame.tileSize * 0.4);
}

/** Where its raiders come from; only while it stands. */
export function drawStrongholdRaidRadius(_frame: MapFrame, _stronghold: Stronghold, _at: ScreenPoint): void {}

export function drawPartyMarker(frame: MapFrame, at: ScreenPoint): void {
  dot(frame, at, '#b45309');
}

/** True when there was a picture of the camp; its glow is there in any case. */
export function drawEncampedMarker(_frame: MapFrame, _at: ScreenPoint): boolean {
  return false;
}

/** Only where no figures are drawn. */
export function drawTravelLine(_frame: MapFrame, _from: ScreenPoint, _to: ScreenPoint, _color?: string): void {}

/** Under the party that the contract is about. */
export function drawHuntTargetPulse(_frame: MapFrame, _at: ScreenPoint): void {}

export function drawMapEdgeFrame(_frame: MapFrame, _mapSize: number): void {}
