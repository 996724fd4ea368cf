export type Styles = Readonly<Record<string, string>>;

const written = new WeakMap<HTMLElement, Styles>();

/** Writes what differs from the last time: a unit that stands still costs the page nothing. */
export function writeStyles(element: HTMLElement, styles: Styles): void {
  const before = written.get(element);
  for (const name in styles) if (before?.[name] !== styles[name]) element.style.setProperty(name, styles[name]!);
  written.set(element, { ...before, ...styles });
}
