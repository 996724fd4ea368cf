/* `localStorage` for small values. When it is refused (in a private window, on a full disk), the game goes on without it. */

export function readStored(key: string): string | null {
  try {
    return localStorage.getItem(key);
  } catch {
    return null;
  }
}

export function store(key: string, value: string): void {
  try {
    localStorage.setItem(key, value);
  } catch {
    // the value is forgotten when the page closes
  }
}
