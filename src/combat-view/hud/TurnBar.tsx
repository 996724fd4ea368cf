/** Who acts next. */
export function TurnBar() {
  return null;
}
