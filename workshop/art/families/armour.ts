import { C } from '../kit';
import { fits } from '../pawn';
import { family } from '../pictures';
import { armourOf } from '../standIns';

const kind = (hex: string) => ({
  size: [512, 512] as const,
  standIn: armourOf(hex),
  sprite: { kind: 'equipment', fit: fits.armour } as const,
});
const folder = 'assets/combat-pawns/three-kingdoms-v1/armor';

/** Armour covers torso and upper arms and leaves both hands free. */
export const pictures = {
  ...family(folder, kind(C.hemp), {
    a_cloth: '粗布衣: coarse cloth, hem of a robe',
    a_robe: '厚战袍: thick war robe, hem of a robe',
    a_hemp_vest: '葛布战甲: hemp vest',
  }),
  ...family(folder, kind(C.leather), {
    a_padded_leather: '加厚皮袄: padded leather coat',
    a_copper_studded: '铜钉皮甲: copper-studded leather',
    a_leather: '皮甲: leather',
    a_hardened_leather: '硬化皮胸甲: hardened leather breastplate',
    a_iron_studded: '铁钉皮甲: iron-studded leather',
    a_unique_xipi: '犀皮甲: rhinoceros hide',
  }),
  ...family(folder, kind(C.bronze), {
    a_bronze_cuirass: '青铜胸甲: bronze breastplate',
    a_bronze_riveted: '铜钉扎甲: riveted bronze plates',
    a_lamellar_l: '合甲 (轻): light lamellar',
    a_composite_lamellar: '复合扎甲: composite lamellar',
    a_heavy_bronze_cuirass: '重型青铜胸甲: heavy bronze breastplate',
    a_lamellar_h: '青铜扎甲: bronze lamellar',
    a_reinforced_lamellar: '强化扎甲: reinforced lamellar',
  }),
  ...family(folder, kind(C.iron), {
    a_iron_segmented: '铁片甲 (轻): light iron segments',
    a_iron_cuirass: '铁胸甲: iron breastplate',
    a_iron_lamellar: '铁片扎甲: iron lamellar',
    a_heavy_iron_lamellar: '重型铁扎甲: heavy iron lamellar',
    a_iron_scale: '铁鳞甲: iron scales',
  }),
  ...family(folder, kind(C.steel), {
    a_scale: '精铁鱼鳞甲: fine iron fish scales',
    a_steel_scale: '精钢鱼鳞甲: steel fish scales',
    a_heavy_steel_lamellar: '重型精钢扎甲: heavy steel lamellar',
  }),
  ...family(folder, kind(C.soot), {
    a_smith_unique_armor_1: '玄鳞重铠: black scales',
    a_unique_jinlv: '金缕玄甲: jade plates, gold thread',
  }),
  ...family('assets/combat-pawns/three-kingdoms-v1', kind(C.silk), {
    tk_armor_cloth_light_open: {
      shows: 'any armour without a picture of its own: light open cloth',
      sprite: { kind: 'equipment', fit: fits.armour, keys: ['default:armor'] },
    },
  }),
};
