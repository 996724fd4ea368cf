/** A length that grows with the letters: so many pixels where they have their ordinary size. */
export const rem = (pixels: number): string => `${pixels / 16}rem`;
