/*
 * Builds the gem icons from one or two colours through a single helper. Six colours give 6 plain
 * gems and 15 pairs, 21 in all, with no pair repeated. The first colour of a pair is the one that
 * comes earlier in the order red, blue, black, green, white, amber.
 */
import { C } from '../kit';
import { cutGem, type Hue } from '../icons/gems';
import { loose, put } from '../icons/stage';
import { family } from '../pictures';
import { token } from '../standIns';

/**
 * Without a second colour the description stops after the first: 斩将 gives "斩将: red", 烈锋 gives "烈锋:
 * red and blue". `cutGem` then receives undefined as its second hue.
 */
const gem = (name: string, first: Hue, second?: Hue) => ({
  shows: `${name}: ${first}${second ? ` and ${second}` : ''}`,
  paint: loose(put(cutGem(first, second), { scale: 1.12 })),
});

/** Cut gems; the colours are those of the two materials that make them. */
export const pictures = family(
  'assets/items/gem-system-v1/gems',
  { size: [256, 256], standIn: token(C.malachite) },
  {
    gem_melee_skill: gem('斩将', 'red'),
    gem_weapon_damage: gem('烈锋', 'red', 'blue'),
    gem_armor_damage: gem('碎甲', 'red', 'black'),
    gem_attack_fatigue: gem('节力', 'red', 'green'),
    gem_crit_damage: gem('绝命', 'red', 'white'),
    gem_shield_damage: gem('裂盾', 'red', 'amber'),
    gem_ranged_skill: gem('穿杨', 'blue'),
    gem_armor_pen: gem('透甲', 'blue', 'black'),
    gem_head_hit: gem('击首', 'blue', 'green'),
    gem_ranged_defense: gem('蔽矢', 'blue', 'white'),
    gem_crit_chance: gem('会心', 'blue', 'amber'),
    gem_melee_defense: gem('当关', 'black'),
    gem_move_fatigue: gem('轻行', 'black', 'green'),
    gem_body_durability: gem('固铠', 'black', 'white'),
    gem_helmet_durability: gem('护胄', 'black', 'amber'),
    gem_initiative: gem('先登', 'green'),
    gem_max_fatigue: gem('蓄力', 'green', 'white'),
    gem_fatigue_recovery: gem('回气', 'green', 'amber'),
    gem_resolve: gem('镇心', 'white'),
    gem_weapon_durability: gem('护刃', 'white', 'amber'),
    gem_max_hp: gem('长生', 'amber'),
  },
);
