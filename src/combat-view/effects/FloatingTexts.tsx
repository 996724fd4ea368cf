/** Numbers and words that rise over the board. */
export function FloatingTexts() {
  return null;
}
