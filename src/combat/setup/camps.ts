/** What enemy camps add to a battle: champions, the retinues of bosses, and stores to carry off. */
export * from './bossCompositions';
export * from './campRewards';
export * from './champions';
