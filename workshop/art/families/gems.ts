import { C } from '../kit';
import { family } from '../pictures';
import { token } from '../standIns';

/** Cut gems; the colours are those of the two materials that make them. */
export const pictures = family(
  'assets/items/gem-system-v1/gems',
  { size: [256, 256], standIn: token(C.malachite) },
  {
    gem_melee_skill: '斩将: red',
    gem_weapon_damage: '烈锋: red and blue',
    gem_armor_damage: '碎甲: red and black',
    gem_attack_fatigue: '节力: red and green',
    gem_crit_damage: '绝命: red and white',
    gem_shield_damage: '裂盾: red and amber',
    gem_ranged_skill: '穿杨: blue',
    gem_armor_pen: '透甲: blue and black',
    gem_head_hit: '击首: blue and green',
    gem_ranged_defense: '蔽矢: blue and white',
    gem_crit_chance: '会心: blue and amber',
    gem_melee_defense: '当关: black',
    gem_move_fatigue: '轻行: black and green',
    gem_body_durability: '固铠: black and white',
    gem_helmet_durability: '护胄: black and amber',
    gem_initiative: '先登: green',
    gem_max_fatigue: '蓄力: green and white',
    gem_fatigue_recovery: '回气: green and amber',
    gem_resolve: '镇心: white',
    gem_weapon_durability: '护刃: white and amber',
    gem_max_hp: '长生: amber',
  },
);
