/** Morale in battle: its states and their effects, who checks it and when, how fear spreads, and how the log tells it. */
export * from './moraleStates';
export * from './moraleChecks';
export * from './moraleSpread';
export * from './moraleTexts';
