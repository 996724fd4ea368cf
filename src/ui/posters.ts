import type { CSSProperties } from 'react';
import { loadingScreenConfig } from './loadingScreenConfig';

/** For a box with the class `poster`: its style finds the title's picture in `--poster`, as it suits the window. */
export const posters = {
  '--wide-poster': `url("${loadingScreenConfig.posterSrc}")`,
  '--upright-poster': `url("${loadingScreenConfig.uprightPosterSrc}")`,
} as CSSProperties;
