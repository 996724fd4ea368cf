/** "+5", "0", "-3". */
export const signedNumber = (value: number): string => (value > 0 ? `+${value}` : String(value));
