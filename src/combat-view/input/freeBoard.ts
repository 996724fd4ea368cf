import type { BoardElements } from '../battleView';
import type { Point } from '../board/hexGeometry';
import type { Bounds } from '../units/terrainClipper';

/** The board as far as no panel covers it. All measures are pixels of the page, counted from the middle of the board area. */
export interface FreeBoard {
  readonly edges: Bounds;
  readonly panels: readonly Bounds[];
}

const panelParts = '.place-log, .top-controls, .hint, .place-stats, .collapse, .turn-controls, .abilities, .their-turn';

export function measureFreeBoard({ board, hud, size: { width, height } }: BoardElements): FreeBoard {
  const edges = { left: -width / 2, right: width / 2, top: -height / 2, bottom: height / 2 };
  if (!board || !hud) return { edges, panels: [] };
  const area = board.getBoundingClientRect();
  const [x, y] = [area.left + area.width / 2, area.top + area.height / 2];
  const panels = [...hud.querySelectorAll(panelParts)]
    .map((part) => part.getBoundingClientRect())
    .filter((part) => part.width > 0 && part.height > 0)
    .map(({ left, right, top, bottom }) => ({ left: left - x, right: right - x, top: top - y, bottom: bottom - y }));
  return { edges, panels };
}

/** The middle of the height that is free of panels at half the board's width. */
export function freeMiddle({ edges, panels }: FreeBoard): Point {
  const inTheWay = panels.filter(({ left, right }) => left < 0 && right > 0);
  const isAbove = ({ top, bottom }: Bounds): boolean => top + bottom < 0;
  const top = Math.max(edges.top, ...inTheWay.filter(isAbove).map((panel) => panel.bottom));
  const bottom = Math.min(edges.bottom, ...inTheWay.filter((panel) => !isAbove(panel)).map((panel) => panel.top));
  return { x: 0, y: (top + bottom) / 2 };
}

/** Less than a pixel doesn't count as covered. */
const pixel = 1;

const overlap = (a: Bounds, b: Bounds): boolean =>
  a.left < b.right - pixel && a.right > b.left + pixel && a.top < b.bottom - pixel && a.bottom > b.top + pixel;

/** The shortest move of the board after which nothing covers these areas; null if there is none. */
export function shortestMove({ edges, panels }: FreeBoard, areas: readonly Bounds[]): Point | null {
  const isClear = (x: number, y: number): boolean =>
    areas.every((area) => {
      const moved = { left: area.left + x, right: area.right + x, top: area.top + y, bottom: area.bottom + y };
      return !panels.some((panel) => overlap(moved, panel));
    });
  // after the shortest move, an area touches an edge or a panel: only such moves are tried, and none that takes an area over an edge
  const stops = (start: 'left' | 'top', end: 'right' | 'bottom'): readonly number[] => {
    const least = Math.max(...areas.map((area) => edges[start] - area[start]));
    const most = Math.min(...areas.map((area) => edges[end] - area[end]));
    const besidePanels = areas.flatMap((area) => panels.flatMap((panel) => [panel[end] - area[start], panel[start] - area[end]]));
    return [0, least, most, ...besidePanels].filter((move) => move > least - pixel && move < most + pixel);
  };
  const rows = stops('top', 'bottom');
  let shortest: Point | null = null;
  let length = Infinity;
  for (const x of stops('left', 'right')) {
    for (const y of rows) {
      if (Math.hypot(x, y) >= length || !isClear(x, y)) continue;
      shortest = { x, y };
      length = Math.hypot(x, y);
    }
  }
  return shortest;
}
