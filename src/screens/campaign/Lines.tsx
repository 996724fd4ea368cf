/** Lines of text, one below the other; an empty one is a pause. */
export const Lines = ({ lines }: { readonly lines: readonly string[] }) => (
  <div className="verses">{lines.map((line, place) => (line ? <p key={place}>{line}</p> : <hr key={place} />))}</div>
);
