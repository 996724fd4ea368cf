/*
 * Collects the small signs that stand for places and parties on the world map. Places such as the
 * camps, the fort and the ruins hand over a whole scene, while most parties get a medal: a ground
 * chosen by its first argument with one or more parts on it. The scenes of the bandit camp and the
 * beast lair are the same functions that paint the large camps, so a change to either shows in
 * both places.
 */
import { C, mix } from '../kit';
import { axe, bow, cleaver, dagaxe, spear, sword } from '../icons/arms';
import { wolfFace } from '../icons/beasts';
import { bundle } from '../icons/belongings';
import { demon, skull } from '../icons/flesh';
import { talisman } from '../icons/keepsakes';
import { group, loose, medal, put } from '../icons/stage';
import { banner, shield, target, towerShield } from '../icons/war';
import { horseHead } from '../icons/wares';
import { banditCamp, beastLair } from '../map/camps';
import { bandCamp, fort, ruins } from '../map/outworks';
import { family } from '../pictures';
import { token } from '../standIns';

/**
 * Parts in a group go from back to front, so the left weapon lies over the right one. The opposite
 * turns of 0.8 make the cross. Called without arguments it gives two swords, the right one with an
 * azurite hilt to tell them apart.
 */
const crossed = (left = sword(), right = sword({ hilt: C.azurite })) =>
  group(put(right, { turn: -0.8 }), put(left, { turn: 0.8 }));
/**
 * Sets one part in front of a crossed pair. The friendly force, for instance, has two spears at
 * 0.92 and a shield at 0.62, lowered by 10, so that the ends of the spears still show around it.
 */
const before = (front: typeof skull, scale: number, behind = crossed()) =>
  group(put(behind, { scale: 0.92 }), put(front, { y: 10, scale }));

/** Signs for places, and for parties where no figures are drawn: cinnabar is hostile, azure friendly, bronze a merchant. */
export const pictures = family(
  'assets/maps/world-modern-strategy-v1/icons_256',
  { size: [256, 256], standIn: token(C.bronze) },
  {
    player_camp_v4: { shows: 'the band at rest: tents and a fire', size: [384, 384], paint: bandCamp },
    player_party: { shows: "the band's banner", paint: loose(put(banner(C.azurite, C.gold), { scale: 1.16 })) },
    stronghold: { shows: "the band's fort", size: [384, 384], paint: fort },
    bandit_camp: { shows: 'tents behind stakes', paint: banditCamp },
    beast_lair: { shows: 'a cave with eyes in it', paint: beastLair },
    ruins_site: { shows: 'columns and a broken wall', paint: ruins },
    boss_enemy: { shows: 'a legend: a horned mask', paint: medal('wile', put(demon, { scale: 0.86 })) },
    quest_target: { shows: 'whom the contract is about: a target', paint: medal('attack', put(target, { scale: 0.84 })) },
    qin_army: {
      shows: "Qin's army: a black banner",
      paint: medal('order', put(banner(mix(C.soot, C.ink, 0.4), C.bone), { x: -6, scale: 0.8 })),
    },
    ally_force: {
      shows: 'friends: a shield before spears',
      paint: medal('guard', before(shield(C.azurite), 0.62, crossed(spear(), spear()))),
    },
    army_enemy: {
      shows: 'an army: a tall shield before halberds',
      paint: medal('attack', before(towerShield(C.cinnabar), 0.66, crossed(dagaxe(), dagaxe()))),
    },
    bandit_enemy: { shows: 'bandits: cleaver and axe', paint: medal('attack', put(crossed(cleaver(), axe()), { scale: 0.88 })) },
    nomad_enemy: {
      shows: 'riders: a horse and a bow',
      paint: medal(
        'attack',
        put(bow(), { x: -70, turn: -0.2, scale: 0.8 }),
        put(horseHead('#a8683c'), { x: 20, y: 10, scale: 0.74 }),
      ),
    },
    beast_enemy: { shows: 'beasts: a wolf', paint: medal('attack', put(wolfFace, { scale: 0.84 })) },
    undead_enemy: { shows: 'the dead: a skull', paint: medal('attack', put(skull, { scale: 0.82 })) },
    cult_enemy: { shows: 'a cult: a talisman', paint: medal('attack', put(talisman, { scale: 0.86 })) },
    trader_caravan: { shows: 'a caravan: goods on a stick', paint: medal('craft', put(bundle, { scale: 0.8 })) },
  },
);
