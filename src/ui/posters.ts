import type { CSSProperties } from 'react';
import { loadingScreenConfig } from './loadingScreenConfig';

/** Style for an element with the class `poster`, which makes of it `--poster`: the title's picture for a wide or an upright window. */
export const posters = {
  '--wide-poster': `url("${loadingScreenConfig.posterSrc}")`,
  '--upright-poster': `url("${loadingScreenConfig.uprightPosterSrc}")`,
} as CSSProperties;
