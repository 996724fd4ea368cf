/** How far a page is written: whole lines before `line`, and `letters` of that one. */
export interface Written {
  readonly line: number;
  readonly letters: number;
}

const letterMs = 50;
const emptyLineMs = 300;
const lineEndMs = 200;

export const nothingWritten: Written = { line: 0, letters: 0 };
export const isWritten = (lines: readonly string[], { line }: Written): boolean => line >= lines.length;

/** What is written next, a letter or the end of a line, and the pause before it. */
export function nextStroke(
  lines: readonly string[],
  { line, letters }: Written,
): { readonly afterMs: number; readonly next: Written } {
  const text = lines[line] ?? '';
  if (letters < text.length) return { afterMs: letterMs, next: { line, letters: letters + 1 } };
  return { afterMs: text === '' ? emptyLineMs : lineEndMs, next: { line: line + 1, letters: 0 } };
}

export const writtenLines = (lines: readonly string[], { line, letters }: Written): readonly string[] => [
  ...lines.slice(0, line),
  ...(letters > 0 ? [lines[line]!.slice(0, letters)] : []),
];
