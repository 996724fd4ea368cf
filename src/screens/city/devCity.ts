import { stringSeededRandom } from '../../data/random';
import { enterCity } from '../../game/cityUpkeep';
import { beginGame, update } from '../../game/gameStore';
import { contextualTips } from '../../game/tips';
import { applyGmRichPreset } from '../../gm/richBand';
import { foundWorld } from '../../tools/livingWorld';
import type { Party } from '../../world/types';

/**
 * For work on cities: `/?city=咸阳&seed=1` opens one without the menu; for an unknown name, the first of the world.
 * Further parameters: `view=MARKET` (the first page), `rich=1` (a band that has everything). Development builds only.
 */
export function startDevCity(): void {
  const asked = new URLSearchParams(location.search);
  const name = asked.get('city');
  if (name === null) return;
  const seed = asked.get('seed') ?? '1';
  const world = foundWorld({ seed }, stringSeededRandom(`world ${seed}`));
  const city = world.cities.find((other) => other.name === name) ?? world.cities[0]!;
  const { x, y } = city;
  const shownTips = [...contextualTips.keys()];
  const band: Party = { ...world.party, x, y, shownTips, mercenaries: world.party.mercenaries.map(wound) };
  update(() => ({ privacyConsented: true }));
  beginGame({ ...world, party: asked.has('rich') ? applyGmRichPreset(band) : band, timeScale: 0 });
  enterCity(city, { subView: asked.get('view') ?? undefined });
}

/** Wounds every other member, so that the healer has patients. */
const wound = (member: Party['mercenaries'][number], place: number): Party['mercenaries'][number] => {
  if (place % 2 === 0) return member;
  const injury = { instanceId: `dev-${place}`, templateId: 'temp_deep_cut', inflictedDay: 1 };
  const temporaryInjuries = [{ ...injury, initialRecoveryDays: 9, remainingRecoveryDays: 4.3 }];
  return { ...member, hp: Math.ceil(member.maxHp / 2), temporaryInjuries };
};
