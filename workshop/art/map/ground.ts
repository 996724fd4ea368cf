import { alpha, type Painting, type Pt } from '../kit';

/* How pictures meet the silk of the world map. */

/** A thing painted for a page of its own: its foot, at `from` there, comes to the point `to`. */
export const stand = (
  page: Painting,
  paint: (page: Painting) => unknown,
  from: Pt,
  to: Pt,
  scale: number,
  flip = false,
): void => {
  page.g.save();
  page.g.translate(to[0], to[1]);
  page.g.scale(flip ? -scale : scale, scale);
  page.g.translate(-from[0], -from[1]);
  paint(page);
  page.g.restore();
};

/** A soft stain under what stands on the map, in place of a hard shadow. */
export function stain(page: Painting, [x, y]: Pt, rx: number, ry: number, hex = '#5b452f', strength = 0.5): void {
  const { g } = page;
  g.save();
  g.translate(x, y);
  g.scale(rx, ry);
  const wash = g.createRadialGradient(0, 0, 0.3, 0, 0, 1);
  wash.addColorStop(0, alpha(hex, strength));
  wash.addColorStop(0.6, alpha(hex, strength * 0.55));
  wash.addColorStop(1, alpha(hex, 0));
  g.fillStyle = wash;
  g.beginPath();
  g.arc(0, 0, 1, 0, 7);
  g.fill();
  g.restore();
}

/** Trodden earth that ends without an edge. */
export function clearing(page: Painting, [x, y]: Pt, rx: number, ry: number, hex = '#b3976a'): void {
  const { g } = page;
  g.save();
  g.translate(x, y);
  g.scale(rx, ry);
  const earth = g.createRadialGradient(0, 0, 0.3, 0, 0, 1);
  earth.addColorStop(0, hex);
  earth.addColorStop(0.7, alpha(hex, 0.9));
  earth.addColorStop(1, alpha(hex, 0));
  g.fillStyle = earth;
  g.beginPath();
  g.arc(0, 0, 1, 0, 7);
  g.fill();
  g.restore();
}

/** The foot of a picture fades into the silk between two heights. */
export function fadeFoot(page: Painting, from: number, to: number): void {
  const { g, w, h } = page;
  g.save();
  g.globalCompositeOperation = 'destination-out';
  const fade = g.createLinearGradient(0, from, 0, to);
  fade.addColorStop(0, '#0000');
  fade.addColorStop(0.4, '#0009');
  fade.addColorStop(0.75, '#000e');
  fade.addColorStop(1, '#000');
  g.fillStyle = fade;
  g.fillRect(0, from, w, h - from);
  g.restore();
}
