import { C } from '../kit';
import { fits } from '../pawn';
import { family } from '../pictures';
import { shieldOf } from '../standIns';

const kind = (hex: string, width: number, height = width) => ({
  size: [512, 512] as const,
  standIn: shieldOf(hex, width, height),
  sprite: { kind: 'equipment', fit: fits.shield } as const,
});
const folder = 'assets/combat-pawns/three-kingdoms-v1/shields';

export const pictures = {
  ...family(folder, kind(C.wood, 130), {
    s_scrap_shield: '废料盾: scraps, irregular',
    s_makeshift: '破木板: a broken plank',
  }),
  ...family(folder, kind(C.hemp, 120), { s_buckler: '藤牌: rattan buckler' }),
  ...family(folder, kind(C.wood, 150), {
    s_light_wood: '轻木圆盾: light wooden round shield',
    s_reinforced_wicker: '铁边藤盾: iron-rimmed wicker',
    s_round: '蒙皮圆盾: round shield covered with hide',
    s_cavalry_shield: '骑兵盾: horseman’s shield',
    s_iron_rimmed: '铁边重圆盾: heavy, iron-rimmed',
    s_bronze_clad: '铜面重盾: faced with bronze',
    s_unique_xuanwu: '玄武盾: tortoise shell',
  }),
  ...family(folder, kind(C.lacquer, 150, 165), { s_square_shield: '步战方盾: square foot shield' }),
  ...family(folder, kind(C.lacquer, 140, 200), {
    s_kite_chu: '楚式鸢盾: kite shield of Chu',
    s_kite_iron: '铁覆鸢大盾: the same, iron-faced',
  }),
  ...family(folder, kind(C.lacquer, 150, 220), {
    s_tower: '楚式大盾: tower shield of Chu',
    s_tower_iron: '铁覆楚大盾: the same, iron-faced',
  }),
  ...family('assets/combat-pawns/three-kingdoms-v1/nets', kind(C.hemp, 130), {
    n_plain: {
      shows: '麻绳网: folded hemp net in the hand',
      sprite: { kind: 'equipment', fit: fits.shield, keys: ['n_plain', 'default:offHand:NET'] },
    },
  }),
  ...family('assets/combat-pawns/three-kingdoms-v1', kind(C.rust, 120), {
    tk_shield_small: {
      shows: 'any shield without a picture of its own',
      sprite: { kind: 'equipment', fit: fits.shield, keys: ['default:offHand'] },
    },
  }),
};
