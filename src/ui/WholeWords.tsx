interface Piece {
  text: string;
  /** Not a comma, a sign or a space. */
  readonly isWord: boolean;
}

/** Firefox has this since 2024. Without it lines break after any character, as Chinese does by itself. */
const dictionary = 'Segmenter' in Intl ? new Intl.Segmenter('zh', { granularity: 'word' }) : null;

/** A short text whose lines end at commas or between words, never within a word. */
export const WholeWords = ({ children }: { readonly children: string }) => (
  <span>
    {children.match(/[^，；]*[，；]|[^，；]+/g)?.map((clause, place) => (
      <span key={place} className="clause">
        {piecesOf(clause).map(({ text, isWord }, index) =>
          isWord ? (
            <span key={index} className="word">
              {text}
            </span>
          ) : (
            text
          ),
        )}
      </span>
    ))}
  </span>
);

/** The dictionary lacks words such as 市集 and cuts them into characters, so a single character is joined to the word before it. */
function piecesOf(text: string): readonly Piece[] {
  const pieces: Piece[] = [];
  for (const { segment, isWordLike: isWord = false } of dictionary?.segment(text) ?? [{ segment: text }]) {
    const last = pieces.at(-1);
    if (isWord && last?.isWord && (segment.length === 1 || last.text.length === 1)) last.text += segment;
    else pieces.push({ text: segment, isWord });
  }
  return pieces;
}
