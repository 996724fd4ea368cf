/** On touch layouts: what would come of the blow that a first tap chose, or what lies under the tapped hex. */
export function HitPreview() {
  return null;
}
