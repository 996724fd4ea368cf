import { C, type Points } from '../kit';
import { fits } from '../pawn';
import { family } from '../pictures';
import { weaponOf } from '../standIns';

const spear: Points = '0,0 9,22 0,36 -9,22';
const hook: Points = '0,0 6,26 2,44 -46,34 -4,26';

const kind = (head: Points) => ({
  size: [512, 512] as const,
  standIn: weaponOf(C.bronze, fits.long, -160, 70, head),
  sprite: { kind: 'equipment', fit: fits.long } as const,
});
const folder = 'assets/combat-pawns/three-kingdoms-v1/weapons';

export const pictures = {
  ...family(folder, kind(spear), {
    w_spear_4: 'sharpened pole',
    w_spear_1: 'wooden spear, small iron head',
    w_spear_2: '青铜矛: bronze spear',
    w_spear_3: 'iron spear, red tassel',
    w_spear_5: '长阵矛: long line spear',
    w_spear_6: 'leaf-bladed spear',
    w_spear_7: 'steel spear',
    w_unique_bawang: '霸王枪: the overlord’s spear',
    w_unique_bird_script_spear: '鸟篆王矛: royal spear, gold inlay',
  }),
  ...family(folder, kind(hook), {
    w_pole_4: 'plain dagger-axe',
    w_pole_1: '青铜戈: bronze dagger-axe',
    w_pole_2: 'halberd 戟',
    w_pole_5: 'iron hook halberd',
    w_pole_3: '长柄大刀: great sabre on a pole',
    w_unique_xiangyu: '项羽戟: Xiang Yu’s halberd',
    w_banner_warflag: '战团战旗: pole with a plain red banner and a blade',
  }),
  ...family('assets/combat-pawns/three-kingdoms-v1', kind(spear), {
    tk_weapon_spear: {
      shows: 'any hafted weapon without a picture of its own',
      sprite: {
        kind: 'equipment',
        fit: fits.long,
        keys: ['spear', 'polearm', 'axe', 'hammer', 'mace'].map((name) => `weaponClass:${name}`),
      },
    },
  }),
};
