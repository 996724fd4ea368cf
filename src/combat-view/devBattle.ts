import { instanceFromTemplate } from '../crafting/itemInstances';
import { findItemTemplate } from '../data/items/catalogue';
import { stringSeededRandom } from '../data/random';
import { defaultParty } from '../game/defaultParty';
import { startCombat } from '../game/battle';
import { update } from '../game/gameStore';
import { generateMercenary } from '../people/generation';
import type { EncounterOptions } from '../combat/types';
import type { Mercenary } from '../people/types';

/**
 * For developers: `/?battle=BANDIT&seed=7` opens a battle without a menu. Further parameters: `terrain=SNOW` (the ground), `day=30` (the
 * enemies' strength), `band=6` (how many units the player has), `camp=BANDIT` (an attack on a camp of this kind), `siege=2` (an attack on
 * a city with walls of this tier), `raid` (raiders in the player's stronghold), `opening=MELEE_CLASH` (begins in close combat),
 * `arms=w_bow_1` (what the player's units hold; `arms=w_sword_1,s_round` for both hands). Development builds only.
 */
export function startDevBattle(): void {
  const asked = new URLSearchParams(location.search);
  const type = asked.get('battle');
  if (!type) return;
  const number = (name: string, fallback: number): number => Number(asked.get(name) ?? fallback);
  const seed = number('seed', 7);
  const rng = stringSeededRandom(`battle ${seed}`);
  const mercenaries = Array.from({ length: number('band', 6) }, (_, index) =>
    armed(generateMercenary(`dev-${seed}-${index}`, { rng, formationIndex: index }), asked.get('arms')),
  );
  const options: EncounterOptions = {
    rng,
    terrainSeedOverride: seed,
    mapSize: 64,
    openingMode: asked.get('opening') ?? undefined,
    terrainTypeOverride: asked.get('terrain') ?? undefined,
    ...(asked.has('camp') && { encounterKindOverride: 'CAMP', campEntityTypeOverride: asked.get('camp')! }),
    ...(asked.has('raid') && { encounterKindOverride: 'SIEGE' }),
    ...(asked.has('siege') && { siegeQuest: { id: 'dev-siege', type: 'SIEGE', siegeTier: number('siege', 1) } }),
  };
  const band = { ...defaultParty, mercenaries, day: number('day', 1) };
  update(() => ({ privacyConsented: true }));
  startCombat({ id: 'dev-enemy', name: type, type, x: 0, y: 0 }, { ...options, preserveParty: true }, band);
}

function armed(mercenary: Mercenary, arms: string | null): Mercenary {
  if (!arms) return mercenary;
  const [mainHand = null, offHand = null] = arms.split(',').map((id) => {
    const template = findItemTemplate({ id });
    return template && instanceFromTemplate(template, `${id} of ${mercenary.id}`);
  });
  return { ...mercenary, equipment: { ...mercenary.equipment, mainHand, offHand } };
}
