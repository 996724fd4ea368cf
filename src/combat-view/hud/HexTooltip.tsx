/** With a mouse: everything about the hex under it. */
export function HexTooltip() {
  return null;
}
