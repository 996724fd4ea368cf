const here = new URL('.', import.meta.url).pathname;

/** The finished files, as the game plays them. */
export const AUDIO = `${here}../../public/audio`;
/** Targets and results, spectrograms, scores as piano rolls. */
export const CHECKS = `${here}../tmp/sound`;
export const SCRATCH = `${here}../tmp/parts`;
