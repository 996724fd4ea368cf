import { stringSeededRandom } from '../../data/random';
import { castSize, givePasts } from '../../events/testCast';
import { beginGame, update } from '../../game/gameStore';
import { onTriggerEvent } from '../../game/storyHandlers';
import { raiseBand } from '../../tools/band';
import { foundWorld } from '../../tools/livingWorld';

/**
 * For work on stories: `/?event=e1&seed=1` opens one without the menu. Further parameters: `names=long`, `perk=1` (the band has the perk
 * that can prevent a loss). Development builds only.
 */
export function startDevEvent(): void {
  const asked = new URLSearchParams(location.search);
  const eventId = asked.get('event');
  if (eventId === null) return;
  const seed = asked.get('seed') ?? '1';
  const rng = stringSeededRandom(`story ${seed}`);
  const world = foundWorld({ seed }, rng);
  const mercenaries = givePasts(raiseBand(12, rng, castSize).members).map((member) => ({
    ...member,
    name: asked.get('names') === 'long' ? `公孙无忌${member.name}` : member.name,
    perks: asked.has('perk') ? [...member.perks, 'bg_social_remedy'] : member.perks,
  }));
  update(() => ({ privacyConsented: true }));
  beginGame({ ...world, party: { ...world.party, mercenaries }, timeScale: 0, view: 'WORLD_MAP' });
  const answer = onTriggerEvent(eventId);
  if (!answer.startsWith('已触发')) throw new Error(answer);
}
