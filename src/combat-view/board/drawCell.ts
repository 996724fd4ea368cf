import { getRelativeRoadDirection } from '../../combat/field/fieldAxes';
import { combatLogicSurfaces } from '../../combat/field/logicSurfaces';
import { combatTerrainVisualsById } from '../../data/terrainVisuals';
import { uiConfig } from '../../data/uiConfig';
import { settingsStore } from '../../platform/settings';
import { cliffStrips } from './boardArt';
import type { TerrainRenderCell } from './cells';
import { drawCliffEdgeStrip } from './cliffFaces';
import type { BoardContext, BoardFrame } from './frame';
import { drawnHexRadius as R, heightStep, hexRadius, hexYScale, traceHex } from './hexGeometry';
import { drawCellSideFaces, drawWallMasonry } from './raisedFaces';
import { drawWallShadow } from './siegeWalls';
import { drawTerrainSprite, groundVisualIdsByLogicType, pickGroundVariantSprite } from './sprites';

/** The ground of one cell with all that lies flat on it. It is painted into a picture that is kept until more is seen or loaded. */
export function drawCellBase(context: BoardContext, cell: TerrainRenderCell, frame: BoardFrame): void {
  // unexplored cells stay as dark as the board around them, high ones too
  if (!frame.explored.has(cell.key)) return;
  if (cell.isCutAway) {
    fillHex(context, cell, R, uiConfig.combatTerrainHiddenHeightFill);
    return strokeHex(context, cell, R, uiConfig.combatTerrainHiddenHeightEdge, uiConfig.combatTerrainGridLineWidthPx);
  }
  drawCellSideFaces(context, cell, frame);
  fillHex(context, cell, R, cell.groundTerrain?.baseColor ?? '#3a382f');
  if (cell.groundHeight < 0) {
    fillHex(context, cell, R - 4, 'rgba(0,0,0,0.22)');
    strokeHex(context, cell, R - 6, 'rgba(180,220,210,0.18)', 1.5);
  }
  drawGround(context, cell, frame);
  drawWallShadow(context, cell, frame);
  drawSurfaceMarker(context, cell, frame);
  drawFlatThings(context, cell, frame);
  if (frame.visible.has(cell.key) && settingsStore.getState().combatGridVisible) {
    const alpha = Math.max(uiConfig.combatTerrainGridDarkAlpha, frame.view.ground.gridAlpha(cell.groundType));
    strokeHex(context, cell, R - 0.5, `rgba(0,0,0,${alpha})`, uiConfig.combatTerrainGridLineWidthPx);
  }
  if (cell.data.multiHexObjectId !== undefined && cell.data.objectType !== 'CITY_WALL' && frame.visible.has(cell.key)) {
    strokeHex(context, cell, R - 1, 'rgba(245, 158, 11, 0.42)', Math.max(1, uiConfig.combatTerrainGridLineWidthPx));
  }
}

type Top = Pick<TerrainRenderCell, 'x' | 'topY'>;

export function fillHex(context: BoardContext, { x, topY }: Top, radius: number, fill: string): void {
  context.beginPath();
  traceHex(context, x, topY, radius);
  context.fillStyle = fill;
  context.fill();
}

export function strokeHex(context: BoardContext, { x, topY }: Top, radius: number, stroke: string, width: number): void {
  context.beginPath();
  traceHex(context, x, topY, radius);
  context.strokeStyle = stroke;
  context.lineWidth = width;
  context.stroke();
}

/**
 * Drawing reaches so many pixels beyond a cell, since otherwise light lines would show between neighbours. Things on the ground reach
 * farther than the ground, because the ground of the next cell is drawn over them.
 */
const overlap = { ground: 0.5, things: 1 };

/** Clips what `draw` draws to the top of the cell and `reach` around it. */
function onTop(context: BoardContext, { x, topY }: Top, reach: number, draw: () => void): void {
  context.save();
  context.beginPath();
  traceHex(context, x, topY, R + reach);
  context.clip();
  draw();
  context.restore();
}

/** Continuous ground, else the picture of one hex of it, else a drawing, else the plain colour. */
function drawGround(context: BoardContext, cell: TerrainRenderCell, frame: BoardFrame): void {
  const { x, topY, q, r, groundType, groundTerrain } = cell;
  const { view, art } = frame;
  let isDrawn = false;
  onTop(context, cell, overlap.ground / frame.zoom, () => (isDrawn = view.ground.draw(context, cell)));
  if (isDrawn) return;

  const variant = pickGroundVariantSprite(groundVisualIdsByLogicType.get(groundType) ?? [], q, r, art.seed) ?? groundType;
  const picture = view.pictures.get(
    (combatTerrainVisualsById.get(variant) ?? combatTerrainVisualsById.get(groundType))?.assetPath,
  );
  const look = {
    scale: 1,
    sourceInset: uiConfig.combatTerrainGroundAssetSourceInsetPx,
    clipToHex: true,
    heightRatio: hexYScale,
  };
  if (drawTerrainSprite(context, picture, x, topY, look)) return;

  const drawing = art.proceduralHexes.get(groundType, q);
  if (drawing) {
    const height = drawing.height * hexYScale;
    context.drawImage(drawing, x - drawing.width / 2, topY - height / 2, drawing.width, height);
  }
  if (groundType === 'WALL_WALK' && groundTerrain) drawWallMasonry(context, cell);
}

/** Marks on the surface, such as ruts, run the way the road does. */
function drawSurfaceMarker(context: BoardContext, { data, x, topY }: TerrainRenderCell, { view, state }: BoardFrame): void {
  const surface = combatLogicSurfaces.get(data.groundLogicType ?? data.type);
  if (!surface?.markerId) return;
  const road = state.environment ? getRelativeRoadDirection(state.environment) : { x: 1, y: 0 };
  const angle = (Math.atan2(road.y * hexYScale, road.x) * 180) / Math.PI;
  context.save();
  context.globalAlpha *= surface.markerOpacity;
  drawTerrainSprite(context, view.pictures.get(surface.markerAssetPath), x, topY, {
    scale: surface.markerScale,
    clipToHex: true,
    heightRatio: hexYScale,
    rotationDeg: surface.markerRotationDeg + angle,
  });
  context.restore();
}

/** The edges of steps, then what is scattered on the ground. */
function drawFlatThings(context: BoardContext, cell: TerrainRenderCell, frame: BoardFrame): void {
  const { land, art, view, explored } = frame;
  const strips = cliffStrips(land).get(cell.key);
  const decorations = art.decorations(land).get(cell.key);
  if (!strips && !decorations) return;
  onTop(context, cell, overlap.things / frame.zoom, () => {
    for (const strip of strips ?? []) {
      if (explored.has(strip.neighborKey)) drawCliffEdgeStrip(context, strip.config, strip, frame.zoom);
    }
    for (const { config, anchorKey, xHex, yHex, scale, opacity, rotationDeg } of decorations ?? []) {
      const lift = (land.byKey.get(anchorKey)?.groundHeight ?? 0) * heightStep;
      context.globalAlpha = opacity;
      drawTerrainSprite(context, view.pictures.get(config.assetPath), xHex * hexRadius, yHex * hexRadius * hexYScale - lift, {
        scale,
        rotationDeg,
        heightRatio: config.groundProjection ? hexYScale : 1,
      });
    }
  });
}
