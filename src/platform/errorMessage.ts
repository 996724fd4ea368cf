/** What an error has to say, or `fallback` when it is silent. Phones fail with plain texts, too. */
export function errorMessageOr(error: unknown, fallback: string): string {
  const message = typeof error === 'string' ? error : (error as { message?: unknown } | null | undefined)?.message;
  return (typeof message === 'string' && message.trim()) || fallback;
}
