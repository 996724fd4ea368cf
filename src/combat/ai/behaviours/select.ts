/*
 * Chooses a unit's action: each behaviour listed for its `aiType` may make a proposal, its score
 * is multiplied by the listed weight, and the highest that isn't blocked wins. The table is parsed
 * once, when the module loads, so a bad entry throws then and not during a battle.
 */
import { list, readTable, text } from '../../../data/table/schema';
import { type AiAction, type AiContext, isActionBlocked, wait } from '../context';
import { attackMelee, attackRanged } from './attack';
import type { Behaviour, Proposal } from './behaviour';
import { engage } from './engage';
import { flee } from './flee';
import { kite } from './kite';
import { protectAlly } from './protectAlly';
import { shieldWall } from './shieldWall';
import { reload, swapWeapon } from './weaponCare';

/**
 * The keys are the ids that the table uses, so renaming one breaks the entries that name it.
 */
const behaviours: Readonly<Record<string, Behaviour>> = {
  attackMelee,
  attackRanged,
  engage,
  flee,
  shieldWall,
  kite,
  protectAlly,
  swapWeapon,
  reload,
};

interface Inclination {
  readonly behaviour: Behaviour;
  readonly weight: number;
}

function parseInclination(entry: string): Inclination {
  const [id = '', weight = ''] = entry.split(':');
  const behaviour = behaviours[id];
  // A missing weight becomes 0 and a word becomes NaN; neither is above 0, so both throw, as
  // "kite" alone would.
  if (!behaviour || !(Number(weight) > 0)) throw new Error(`ai_behaviors: no behaviour to make of "${entry}"`);
  return { behaviour, weight: Number(weight) };
}

/** The behaviours of each `aiType` with their weights. Their order is that of the random draws. */
const inclinations: ReadonlyMap<string, readonly Inclination[]> = new Map(
  readTable('ai_behaviors', { aiType: text(), behaviors: list() }, ['aiType']).map(({ aiType, behaviors }) => [
    aiType,
    behaviors.map(parseInclination),
  ]),
);

/**
 * Compared after weighting: a score of 20 at weight 0.2 is 4 and drops out.
 */
const leastScore = 5;

/** The best proposal that hasn't been refused yet, or waiting. */
export function selectUtilityAction(context: AiContext): AiAction {
  // A missing or unlisted `aiType` falls back to BANDIT, so the table must keep that row.
  const kind = inclinations.get(context.unit.aiType ?? '') ?? inclinations.get('BANDIT')!;
  const proposals = kind
    .flatMap(({ behaviour, weight }): Proposal[] => {
      const proposal = behaviour(context);
      return proposal ? [{ ...proposal, score: proposal.score * weight }] : [];
    })
    .filter(({ score }) => score > leastScore)
    .sort((a, b) => b.score - a.score);
  return proposals.find(({ action }) => !isActionBlocked(action, context.blockedActions))?.action ?? wait;
}
