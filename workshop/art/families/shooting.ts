import { C, curve, line, type Painting } from '../kit';
import { fits, held } from '../pawn';
import { family } from '../pictures';
import { weaponOf } from '../standIns';

const bow = (page: Painting) => {
  held(page, fits.bow, 'bowHand', [0, 0], 1);
  page.ink(line('-20,-75 0,0 -20,75'), 8, { hex: C.wood, head: 1, tail: 1 });
  page.ink(line('-20,-75 -20,75'), 2);
};
const crossbow = (page: Painting) => {
  held(page, fits.bow, 'bowHand', [28, -4], 1);
  page.form(curve('-54,-5! 54,-5! 54,5! -54,5!'), { ramp: new Uint8Array(768).fill(90), line: 2 });
  page.ink(line('30,-44 44,0 30,44'), 8, { hex: C.wood, head: 1, tail: 1 });
};
const kind = (standIn: typeof bow) => ({
  size: [512, 512] as const,
  standIn,
  sprite: { kind: 'equipment', fit: fits.bow } as const,
});
const thrown = {
  size: [512, 512] as const,
  standIn: weaponOf(C.steel, fits.oneHanded, -90, 40, '0,0 7,18 0,28 -7,18'),
  sprite: { kind: 'equipment', fit: fits.oneHanded } as const,
};
const folder = 'assets/combat-pawns/three-kingdoms-v1/weapons';

export const pictures = {
  ...family(folder, kind(bow), {
    w_bow_3: 'self bow',
    w_bow_1: '猎弓: hunting bow',
    w_bow_2: 'war bow',
    w_bow_4: 'horn bow',
    w_bow_5: 'lacquered great bow',
    w_unique_yangyouji: '养由基弓: the master’s bow',
  }),
  ...family(folder, kind(crossbow), {
    w_xbow_2: 'hunting crossbow',
    w_xbow_1: '秦弩: Qin crossbow',
    w_xbow_3: 'heavy crossbow',
    w_unique_liannu: '连弩: repeating crossbow with magazine',
  }),
  ...family(folder, thrown, {
    w_throw_1: 'stones in a pouch',
    w_throw_5: 'throwing knives',
    w_throw_2: '短标枪: short javelin',
    w_throw_3: 'javelin',
    w_throw_4: 'throwing axes',
    w_throw_6: 'barbed javelin',
    w_throw_7: 'steel javelin',
    w_unique_feilian_throw: '飞廉投矛: the wind god’s javelin',
  }),
  ...family('assets/combat-pawns/three-kingdoms-v1', kind(bow), {
    tk_weapon_bow: {
      shows: 'any bow without a picture of its own',
      sprite: { kind: 'equipment', fit: fits.bow, keys: ['weaponClass:bow', 'weaponClass:crossbow'] },
    },
  }),
};
