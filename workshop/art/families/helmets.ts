import { C } from '../kit';
import { fits, type Fit } from '../pawn';
import { family } from '../pictures';
import { helmetOf } from '../standIns';

const kind = (hex: string, fit: Fit, hideParts = 'hair', fitProfile = 'open_crown') => ({
  size: [512, 512] as const,
  standIn: helmetOf(hex, fit),
  sprite: { kind: 'equipment', fit, hideParts, fitProfile } as const,
});
const closed = [fits.closedHelmet, 'head_neck,hair,beard', 'closed_replace_head'] as const;
const folder = 'assets/combat-pawns/three-kingdoms-v1/helmets';

/** Every helmet takes the hair away: temples or a topknot's opening belong into the picture. */
export const pictures = {
  ...family(folder, kind(C.hemp, fits.openHelmet), {
    h_straw_reinforced: '束草胄: bound straw',
    h_padded_cap: '软革帽: soft leather cap',
    h_hemp_wrap: '葛布轻兜: hemp wrap',
    h_cap: '皮弁: leather cap',
    h_wood_reinforced: '木板胄: wooden slats',
  }),
  ...family(folder, kind(C.hemp, fits.hood), { h_hood: '头巾: head cloth' }),
  ...family(folder, kind(C.leather, fits.openHelmet), {
    h_hardened_leather: '硬皮胄: hardened leather',
    h_lacquered_leather: '漆皮胄: lacquered leather',
  }),
  ...family(folder, kind(C.bronze, fits.openHelmet), {
    h_lamellar_cap: '札甲胄: cap of small plates',
    h_bronze: '青铜胄: bronze',
    h_bronze_plate: '锻青铜胄: forged bronze',
    h_bronze_iron_mix: '青铜铁胄: bronze and iron',
  }),
  ...family(folder, kind(C.iron, fits.openHelmet, 'hair', 'open_neck_guard'), {
    h_decorated_iron: '雕纹铁胄: engraved iron',
    h_heavy_iron: {
      shows: '重型铁胄: heavy iron; also any helmet without a picture of its own',
      sprite: {
        kind: 'equipment',
        fit: fits.openHelmet,
        hideParts: 'hair',
        fitProfile: 'open_neck_guard',
        keys: ['h_heavy_iron', 'default:helmet'],
      },
    },
    h_full_iron: '全覆式铁胄: cheek and neck plates, face open',
    h_smith_unique_helmet_1: '天目战胄: an eye on the brow',
    h_unique_huben: '虎贲盔: tiger crest, plume',
  }),
  ...family(folder, kind(C.iron, ...closed), { h_iron: '铁面兜鍪: iron mask' }),
  ...family(folder, kind(C.cinnabar, ...closed), { h_unique_lacquer_face: '赤漆人面胄: human face in red lacquer' }),
};
