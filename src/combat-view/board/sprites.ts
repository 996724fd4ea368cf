import { clamp } from '../../data/numbers';
import { combatTerrainVisuals, type TerrainVisual } from '../../data/terrainVisuals';
import { drawnHexRadius, traceHex } from './hexGeometry';

/* Draws pictures on the board, still ones and sheets of animation frames. */

interface SheetFrame {
  readonly frameIndex: number;
  readonly column: number;
  readonly row: number;
  readonly frameCount: number;
}

export function spriteSheetFrame(columns: number, rows: number, frameDurationMs: number, time: number): SheetFrame {
  const across = Math.max(1, Math.floor(columns));
  const frameCount = across * Math.max(1, Math.floor(rows));
  const duration = Math.max(0, frameDurationMs);
  const frameIndex = frameCount > 1 && duration > 0 ? Math.floor(Math.max(0, time) / duration) % frameCount : 0;
  return { frameIndex, column: frameIndex % across, row: Math.floor(frameIndex / across), frameCount };
}

export interface SpriteLook {
  readonly scale: number;
  readonly offsetY?: number;
  /** Pixels of the picture's border that are left out. */
  readonly sourceInset?: number;
  readonly clipToHex?: boolean;
  /** Below 1 for things that lie flat, since the board is squashed too. */
  readonly heightRatio?: number;
  /** The point of the picture that lies on (x, y), as fractions. */
  readonly anchorX?: number;
  readonly anchorY?: number;
  readonly rotationDeg?: number;
  readonly shearY?: number;
  readonly scaleY?: number;
  readonly columns?: number;
  readonly rows?: number;
  readonly frameDurationMs?: number;
  readonly time?: number;
}

/** How wide a picture is on the board. */
export const spriteWidth = (scale: number): number => drawnHexRadius * 2.12 * scale;

/** False when there is no picture to draw. */
export function drawTerrainSprite(
  context: CanvasRenderingContext2D,
  picture: HTMLImageElement | undefined,
  x: number,
  y: number,
  look: SpriteLook,
  /** Painted instead of `picture`: a copy of it that may be darkened. */
  lit: CanvasImageSource | undefined = picture,
): boolean {
  if (!picture || !lit || picture.naturalWidth === 0 || picture.naturalHeight === 0) return false;
  const { scale, offsetY = 0, heightRatio = 1, rotationDeg = 0, shearY = 0, scaleY = 1, columns = 1, rows = 1 } = look;
  const { column, row } = spriteSheetFrame(columns, rows, look.frameDurationMs ?? 0, look.time ?? 0);
  const frameWidth = picture.naturalWidth / Math.max(1, columns);
  const frameHeight = picture.naturalHeight / Math.max(1, rows);
  const width = spriteWidth(scale);
  const height = width * (frameHeight / frameWidth) * heightRatio;
  const left = -width * clamp(look.anchorX ?? 0.5, 0, 1);
  const top = -height * clamp(look.anchorY ?? 0.5, 0, 1);
  const inset = Math.max(0, Math.min(look.sourceInset ?? 0, Math.floor((Math.min(frameWidth, frameHeight) - 1) / 2)));

  const isPlain = !look.clipToHex && rotationDeg === 0 && shearY === 0 && scaleY === 1;
  if (!isPlain) context.save();
  if (look.clipToHex) {
    context.beginPath();
    traceHex(context, x, y + offsetY, drawnHexRadius + 0.5);
    context.clip();
  }
  const origin = isPlain ? { x, y: y + offsetY } : { x: 0, y: 0 };
  if (!isPlain) {
    context.translate(x, y + offsetY);
    context.rotate((rotationDeg * Math.PI) / 180);
    context.transform(1, shearY, 0, scaleY, 0, 0);
  }
  context.drawImage(
    lit,
    column * frameWidth + inset,
    row * frameHeight + inset,
    frameWidth - 2 * inset,
    frameHeight - 2 * inset,
    origin.x + left,
    origin.y + top,
    width,
    height,
  );
  if (!isPlain) context.restore();
  return true;
}

function groupGroundVisualsByLogicType(
  visuals: readonly Pick<TerrainVisual, 'id' | 'role' | 'assetPath' | 'logicType'>[],
): ReadonlyMap<string, readonly string[]> {
  const ids = new Map<string, string[]>();
  for (const { id, role, assetPath, logicType } of visuals) {
    if (role !== 'GROUND' || !assetPath) continue;
    const type = logicType.trim() || id;
    const known = ids.get(type);
    if (known) known.push(id);
    else ids.set(type, [id]);
  }
  return ids;
}

export const groundVisualIdsByLogicType = groupGroundVisualsByLogicType(combatTerrainVisuals);

/** The same hex of the same battle always looks the same. */
export function pickGroundVariantSprite(ids: readonly string[], q: number, r: number, seed: number): string | undefined {
  let hash = (Math.imul(q, 73856093) ^ Math.imul(r, 19349663) ^ Math.imul(seed, 83492791)) >>> 0;
  hash = Math.imul(hash ^ (hash >>> 16), 2246822519) >>> 0;
  hash = (hash ^ (hash >>> 13)) >>> 0;
  return ids[hash % ids.length];
}
