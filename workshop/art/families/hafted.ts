import { C, type Points } from '../kit';
import { fits, type Fit } from '../pawn';
import { family } from '../pictures';
import { weaponOf } from '../standIns';

const axe: Points = '0,6 -40,0 -46,40 0,32';
const hammer: Points = '-20,0 20,0 20,24 -20,24';
const mace: Points = '-8,0 8,0 10,44 -10,44';
const flail: Points = '-3,0 30,20 34,50 22,52 20,26';

const kind = (hex: string, fit: Fit, head: Points) => ({
  size: [512, 512] as const,
  standIn: weaponOf(hex, fit, fit === fits.long ? -150 : -96, fit === fits.long ? 70 : 26, head),
  sprite: { kind: 'equipment', fit } as const,
});
const folder = 'assets/combat-pawns/three-kingdoms-v1/weapons';

export const pictures = {
  ...family(folder, kind(C.bronze, fits.oneHanded, axe), {
    w_axe_1: '伐木斧: woodcutter’s axe',
    w_axe_4: 'bronze hand axe',
    w_axe_3: 'battle axe with a spike',
    w_axe_5: 'crescent axe',
    w_axe_7: 'iron war axe',
    w_axe_8: 'engraved great axe',
  }),
  ...family(folder, kind(C.bronze, fits.long, axe), {
    w_axe_2: '宣花大斧: great flower axe',
    w_axe_6: '长斧: long axe',
    w_longhaft_axe_2: 'axe on a man-high haft, plain',
    w_longhaft_axe_1: '断阵长斧: the same, iron-bound',
    w_longhaft_axe_3: 'the same, steel',
    w_unique_pangu: '盘古斧: huge',
  }),
  ...family(folder, kind(C.iron, fits.oneHanded, hammer), {
    w_hammer_1: '石锤: stone hammer',
    w_hammer_4: 'bronze maul',
    w_hammer_2: 'iron hammer',
    w_hammer_6: 'melon-head hammer',
    w_unique_pojun: '破军锤: breaker of armies',
  }),
  ...family(folder, kind(C.iron, fits.long, hammer), {
    w_hammer_3: '裂甲重锤: heavy armour-splitting hammer',
    w_hammer_5: '长棒: long club',
    w_longhaft_hammer_2: 'hammer on a man-high haft, plain',
    w_longhaft_hammer_1: 'the same, iron-bound',
    w_longhaft_hammer_3: 'the same, steel',
    w_unique_jingang: '金刚锤: the adamant hammer',
  }),
  ...family(folder, kind(C.wood, fits.oneHanded, mace), {
    w_mace_3: 'wooden club',
    w_mace_1: '包铁木棒: iron-bound club',
    w_mace_2: 'studded mace',
    w_mace_4: 'ribbed iron mace',
    w_mace_5: 'gilt mace',
  }),
  ...family(folder, kind(C.iron, fits.oneHanded, flail), {
    w_flail_3: 'grain flail',
    w_flail_1: '铁连鞭: iron flail',
    w_flail_2: 'spiked flail',
    w_flail_5: 'chain with an iron ball',
    w_unique_leigong: '雷公鞭: segmented, thunder pattern',
  }),
  ...family(folder, kind(C.iron, fits.long, mace), { w_flail_4: '双头狼牙棒: wolf-tooth club with two heads' }),
};
