// Small pictures as text that a style file can hold.

export const uri = (w, h, body) =>
  `url("data:image/svg+xml,${`<svg xmlns='http://www.w3.org/2000/svg' width='${w}' height='${h}' viewBox='0 0 ${w} ${h}'>${body}</svg>`
    .replace(/"/g, "'")
    .replace(/\s*\n\s*/g, '')
    .replace(/%/g, '%25')
    .replace(/#/g, '%23')
    .replace(/</g, '%3C')
    .replace(/>/g, '%3E')}")`;

/** A path drawn as lines, `w` wide. */
export const lines = (d, w = 2.4) =>
  `<path d="${d}" fill="none" stroke="#000" stroke-width="${w}" stroke-linecap="round" stroke-linejoin="round"/>`;

/** A filled path; a shape within a shape is a hole. */
export const silhouette = (d) => `<path fill-rule="evenodd" d="${d}"/>`;

/** The rules for signs on 24 x 24, each by its name: `.i .i-name`. */
export const signRules = (signs) =>
  `@layer kit {\n${Object.entries(signs)
    .map(([name, body]) => `.i-${name} { --sign: ${uri(24, 24, body)} }`)
    .join('\n')}\n}\n`;
