import { C, type Pt } from '../kit';
import { fits, type Fit } from '../pawn';
import { family } from '../pictures';
import { weaponOf } from '../standIns';

const blade = (length: number, width: number): Pt[] => [
  [-width / 2, length],
  [-width / 2, width],
  [0, 0],
  [width / 2, width],
  [width / 2, length],
];
const kind = (fit: Fit, length: number, width: number) => ({
  size: [512, 512] as const,
  standIn: weaponOf(C.steel, fit, -length, fit === fits.long ? 70 : 18, blade(length - 8, width)),
  sprite: { kind: 'equipment', fit } as const,
});
const folder = 'assets/combat-pawns/three-kingdoms-v1/weapons';

export const pictures = {
  ...family(folder, kind(fits.oneHanded, 120, 14), {
    w_sword_0: 'short worn bronze sword',
    w_sword_5: 'plain bronze sword, cord grip',
    w_sword_1: '锈蚀铁剑: rusted iron sword',
    w_sword_2: 'polished bronze sword',
    w_sword_6: 'long iron sword',
    w_sword_3: 'lozenge-patterned sword, jade pommel',
    w_sword_4: 'fine steel sword, gilt fittings',
    w_smith_unique_sword_1: '天玄剑: black blade with star points',
    w_unique_ganjiang: '干将: tortoise pattern, ember edge',
    w_unique_moye: '莫邪: slim, water pattern',
    w_unique_chunjun: '纯钧: ornate, lotus sheen',
    w_unique_zhanlu: '湛卢: dark, plain, noble',
  }),
  ...family(folder, kind(fits.long, 150, 24), { w_unique_taie: '太阿: broad two-handed sword' }),
  ...family(folder, kind(fits.oneHanded, 100, 20), {
    w_cleaver_1: "butcher's knife",
    w_cleaver_2: '环首刀: ring-pommel sabre',
    w_cleaver_4: 'broad sabre',
    w_cleaver_3: 'heavy backed sabre',
    w_cleaver_5: 'steel ring sabre',
  }),
  ...family(folder, kind(fits.long, 150, 22), {
    w_longhaft_cleaver_2: 'sabre blade on a man-high haft, plain',
    w_longhaft_cleaver_1: 'the same, iron-bound',
    w_longhaft_cleaver_3: 'the same, steel',
    w_unique_longya: '龙牙刀: dragon-tooth sabre',
  }),
  ...family(folder, kind(fits.oneHanded, 62, 12), {
    w_dagger_1: '骨匕: bone dagger',
    w_dagger_2: 'bronze dagger',
    w_dagger_4: 'iron dagger',
    w_dagger_3: 'steel stiletto',
    w_unique_jingke: '荆轲匕: the assassin’s dagger',
  }),
  ...family('assets/combat-pawns/three-kingdoms-v1', kind(fits.oneHanded, 120, 14), {
    tk_weapon_sword: {
      shows: 'any blade without a picture of its own',
      sprite: {
        kind: 'equipment',
        fit: fits.oneHanded,
        keys: ['weaponClass:sword', 'weaponClass:dagger', 'weaponClass:cleaver', 'weaponClass:throw', 'default:mainHand'],
      },
    },
  }),
};
