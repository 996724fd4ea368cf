/** Nerve in battle: the states and what they do, who checks and when, how fear spreads, and how it is told. */
export * from './moraleStates';
export * from './moraleChecks';
export * from './moraleSpread';
export * from './moraleTexts';
