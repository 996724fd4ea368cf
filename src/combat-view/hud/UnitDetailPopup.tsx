/** One of the player’s people in full. */
export function UnitDetailPopup() {
  return null;
}
