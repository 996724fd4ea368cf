/** A colour out of the tables, lighter or darker by a factor. */
export function shade(colour: string | undefined, factor: number, alpha = 1): string {
  const digits = /^#?([0-9a-f]{6})$/i.exec(colour?.trim() ?? '')?.[1] ?? '181610';
  const [red, green, blue] = [0, 2, 4].map((at) => Math.round(Number.parseInt(digits.slice(at, at + 2), 16) * factor));
  return `rgba(${red},${green},${blue},${alpha})`;
}
