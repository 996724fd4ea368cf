/** The painting kit: one import for everything a picture is made of. */
export * from './kit/numbers';
export * from './kit/noise';
export * from './kit/colour';
export * from './kit/shapes';
export * from './kit/materials';
export * from './kit/painting';
