const quotaErrorNames = ['QuotaExceededError', 'NS_ERROR_DOM_QUOTA_REACHED'];

export function isQuotaExceededError(error: unknown): boolean {
  const { name = '', code = 0, message = '' } = (error ?? {}) as Partial<DOMException>;
  return quotaErrorNames.includes(name) || code === 22 || code === 1014 || String(message).toLowerCase().includes('quota');
}

/** What an error has to say to the player, or `fallback` when it says nothing in his language. Phones fail with plain texts, too. */
export function errorMessageOr(error: unknown, fallback: string): string {
  const message = typeof error === 'string' ? error : (error as { message?: unknown } | null | undefined)?.message;
  if (typeof message === 'string' && /\p{Script=Han}/u.test(message)) return message.trim();
  return isQuotaExceededError(error) ? '存储空间不足' : fallback;
}
