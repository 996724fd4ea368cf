/*
 * Gathers what a new game needs: origin, leader's name, roster, difficulty and world. Difficulty
 * lives in the game store, the rest in React state, with names and rosters stored by origin id. An
 * origin must be chosen before a name is typed or a roster drawn. `gather` then leads to the
 * confirmation, and `setOut` hands everything to `beginWith`.
 */
import { useState } from 'react';
import type { DifficultyId } from '../../data/difficulty';
import { update } from '../../game/gameStore';
import { beginWith } from '../../game/newGame';
import { useGame } from '../../game/useGame';
import type { Mercenary } from '../../people/types';
import type { Origin } from '../../world/gen/origins';
import { buildStartingRosterPreview, leaderNameOrDefault, renameLeader } from '../../world/gen/startingRoster';
import { useWorldSetup } from './useWorldSetup';

export type Step = 'ORIGIN' | 'DIFFICULTY' | 'WORLD_SETUP' | 'CONFIRM';

/** The leader's typed name and the members for one origin. They are kept while the player looks at other origins. */
interface Company {
  readonly name?: string;
  readonly roster?: readonly Mercenary[];
}

const chooseDifficulty = (difficulty: DifficultyId): void => update(({ party }) => ({ party: { ...party, difficulty } }));

/** The player's choices for a new game, and the functions that change them. */
export function useNewGame() {
  const difficulty = useGame(({ party }) => party.difficulty);
  const [step, goTo] = useState<Step>('ORIGIN');
  const [origin, chooseOrigin] = useState<Origin | null>(null);
  const [companies, setCompanies] = useState<Readonly<Record<string, Company>>>({});
  const world = useWorldSetup(origin, step === 'WORLD_SETUP');

  const company = companies[origin?.id ?? ''];
  // An emptied field stays empty here, because ?? replaces only null and undefined.
  const typedName = company?.name ?? origin?.mercenaries[0]?.name ?? '';
  const name = origin ? leaderNameOrDefault(origin, typedName) : '';
  // The name is applied on each render, so typing after the draw renames the leader without
  // drawing again.
  const roster = renameLeader(company?.roster ?? [], name);
  // Merges into the stored entry, so a new name keeps the roster and a new roster keeps the name.
  const change = (news: Company): void => setCompanies((all) => ({ ...all, [origin!.id]: { ...all[origin!.id], ...news } }));
  const drawRoster = (): void => change({ roster: buildStartingRosterPreview(origin!, typedName) });

  return {
    step,
    goTo,
    origin,
    chooseOrigin,
    difficulty,
    chooseDifficulty,
    world,
    typedName,
    typeName: (typed: string): void => change({ name: typed }),
    roster,
    drawRoster,
    gather: (): void => {
      // Draws only when there is no roster yet, so coming back to this step keeps the same people.
      if (roster.length === 0) drawRoster();
      goTo('CONFIRM');
    },
    setOut: (): void => {
      if (!origin || !world.selection || roster.length === 0) return;
      void beginWith({ origin, name, roster, difficulty, world: world.selection });
    },
  };
}

export interface StepProps {
  readonly choices: ReturnType<typeof useNewGame>;
}
