const quotaErrorNames = ['QuotaExceededError', 'NS_ERROR_DOM_QUOTA_REACHED'];

export function isQuotaExceededError(error: unknown): boolean {
  const { name = '', code = 0, message = '' } = (error ?? {}) as Partial<DOMException>;
  return quotaErrorNames.includes(name) || code === 22 || code === 1014 || String(message).toLowerCase().includes('quota');
}

/** The text for the player: the error's own message if that is in Chinese, else `fallback`. The native shell may throw plain strings. */
export function errorMessageOr(error: unknown, fallback: string): string {
  const message = typeof error === 'string' ? error : (error as { message?: unknown } | null | undefined)?.message;
  if (typeof message === 'string' && /\p{Script=Han}/u.test(message)) return message.trim();
  return isQuotaExceededError(error) ? '存储空间不足' : fallback;
}
