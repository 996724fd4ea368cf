/** By code units: the same order on every device, whatever its language. */
export const compareTexts = (a: string, b: string): number => (a < b ? -1 : a > b ? 1 : 0);

export const twoDigits = (value: number): string => String(value).padStart(2, '0');

/** A share in percent. */
export const percentText = (share: number): string => `${Math.round(share * 100)}%`;
