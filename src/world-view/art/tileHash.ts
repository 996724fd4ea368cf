/** A fraction in [0, 1) of its own for each tile and purpose: the same tile always looks the same. */
export function tileHash(x: number, y: number, salt = 0): number {
  const value = Math.sin(x * 12.9898 + y * 78.233 + salt) * 43758.5453;
  return value - Math.floor(value);
}
