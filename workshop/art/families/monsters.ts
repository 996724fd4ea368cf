import { C } from '../kit';
import { monsterFit } from '../pawn';
import { family } from '../pictures';
import { beastOf } from '../standIns';

const beast = (shows: string, scale: number, offsetY?: number) => ({
  shows,
  sprite: { kind: 'part', fit: monsterFit('monster_beast', scale, offsetY) } as const,
});
const undead = (shows: string, scale: number, offsetY?: number) => ({
  shows,
  sprite: { kind: 'part', fit: monsterFit('monster_undead', scale, offsetY) } as const,
});

/** Feet at y 440, facing right. Of the largest, what reaches above the canvas is cut: keep the top of the picture free. */
export const pictures = family(
  'assets/combat-pawns/three-kingdoms-v1/monsters',
  { size: [512, 512], standIn: beastOf(C.ash) },
  {
    monster_beast_01: beast('grey wild wolf; also any beast without a name', 0.46),
    monster_beast_alpha_wolf_01: beast('pack leader, bigger, scarred', 0.54),
    monster_beast_boar_01: beast('boar', 0.52),
    monster_beast_tiger_01: beast('tiger, also for the leopard', 0.6),
    monster_beast_bear_01: beast('bear', 0.64),
    monster_beast_shankui_01: beast('mountain ogre 山魁, boss, throws rocks', 0.8),
    monster_beast_shankui_minion_01: beast('its smaller kin', 0.56),
    monster_beast_qiongqi_01: {
      ...beast('穷奇, winged tiger, boss; top 72 px free', 0.82),
      sprite: { kind: 'part', fit: { ...monsterFit('monster_beast', 0.82, -105), offsetX: -1 } },
    },
    monster_beast_nine_tail_01: beast('nine-tailed fox 九尾, boss; top 62 px free', 0.8),
    monster_beast_qingqiu_charm_01: beast('charming fox of Qingqiu', 0.5),
    monster_undead_01: undead('walking corpse in human measures: wears armour and weapons', 0.46, -32),
    monster_undead_suanyu_01: undead('酸与, snake-bodied bird, the wailing ghost', 0.6),
    monster_undead_taoyan_01: undead('饕魇, corpse devourer, boss; top 62 px free', 0.8),
  },
);
