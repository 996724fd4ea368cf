/*
 * Defines the monsters of the combat field, each as a paint function together with a fit that
 * tells how large its sprite stands. Beasts and undead start from different base fits. Size in the
 * game therefore depends on the fit as well as on the drawing.
 */
import { C } from '../kit';
import { bear, boar, tiger, tigerHead, wolf, type Cat } from '../pawns/beasts';
import { monsterFit } from '../pawn';
import { corpse } from '../pawns/corpse';
import { fox, foxfire, ogre, qiongqi, suanyu, taoyan } from '../pawns/spirits';
import { family, type Paint } from '../pictures';
import { beastOf } from '../standIns';

/**
 * The winged tiger spreads this result and then replaces the sprite, because it needs offsets that
 * this helper does not take.
 */
const beast = (shows: string, scale: number, paint?: Paint) => ({
  shows,
  paint,
  sprite: { kind: 'part', fit: monsterFit('monster_beast', scale) } as const,
});
/**
 * The walking corpse passes its fit to its paint as well, so 0.46 and -32 appear twice there and
 * must be changed together.
 */
const undead = (shows: string, scale: number, paint?: Paint, offsetY?: number) => ({
  shows,
  paint,
  sprite: { kind: 'part', fit: monsterFit('monster_undead', scale, offsetY) } as const,
});

const striped: Cat = { hex: '#b56c2c', belly: C.bone, stripe: '#2b1d18' };

/**
 * Feet stay at y 440 in both points given to measure, which differ only by 6 in x.
 */
const nineTails: Paint = (page) => {
  page.measure([256, 440], [262, 440], 0.92);
  // Nine tails of four points each, from the root near the rump to the tip. They fan out from
  // upright, ending at 300,40, to nearly level behind the fox, ending at 28,338.
  const tails = [
    '190,300 300,190 320,100 300,40',
    '186,300 250,190 252,96 232,26',
    '182,300 206,190 190,94 166,26',
    '178,300 160,200 128,110 104,46',
    '176,300 126,214 76,140 48,86',
    '174,302 104,236 48,186 18,140',
    '174,304 96,262 42,236 4,204',
    '174,308 100,292 50,288 10,274',
    '176,312 116,322 70,336 28,338',
  ];
  fox(page, { hex: '#d9cdb8', tip: C.cinnabar, tails });
};
/**
 * One fire is painted before the fox and one after it, so the first lies behind the animal and the
 * second in front.
 */
const charmer: Paint = (page) => {
  foxfire(page, [120, 110], 1.1);
  fox(page, { hex: '#b8602c', tip: C.bone, tails: ['176,300 100,300 60,220 110,170', '176,306 96,350 34,310 26,240'] });
  foxfire(page, [250, 130], 0.8);
};

/** Feet at y 440, facing right. Of the largest, what reaches above the canvas is cut: keep the top of the picture free. */
export const pictures = family(
  'assets/combat-pawns/three-kingdoms-v1/monsters',
  { size: [512, 512], standIn: beastOf(C.ash) },
  {
    monster_beast_01: beast('grey wild wolf; also any beast without a name', 0.46, (page) => wolf(page, { hex: '#7d766b' })),
    monster_beast_alpha_wolf_01: beast('pack leader, bigger, scarred', 0.54, (page) =>
      wolf(page, { hex: '#6a5f58', leader: true }),
    ),
    monster_beast_boar_01: beast('boar', 0.52, boar),
    monster_beast_tiger_01: beast('tiger, also for the leopard', 0.6, (page) => {
      // Body first, then the head over it; both take the same coat so that their colours agree.
      tiger(page, striped);
      tigerHead(page, striped);
    }),
    monster_beast_bear_01: beast('bear', 0.64, bear),
    monster_beast_shankui_01: beast('mountain ogre 山魁, boss, throws rocks', 0.8, (page) => {
      page.measure([256, 440], [256, 440], 0.9);
      ogre(page, { hex: '#4f5a4a', boulder: true });
    }),
    monster_beast_shankui_minion_01: beast('its smaller kin', 0.56, (page) => {
      // The same measure as for the large ogre: the kin is smaller through its fit, 0.56 against
      // 0.8, and differs in colour and in having no boulder.
      page.measure([256, 440], [256, 440], 0.9);
      ogre(page, { hex: '#6b5a44', boulder: false });
    }),
    monster_beast_qiongqi_01: {
      ...beast('穷奇, winged tiger, boss; top 72 px free', 0.82, qiongqi),
      sprite: { kind: 'part', fit: { ...monsterFit('monster_beast', 0.82, -105), offsetX: -1 } },
    },
    monster_beast_nine_tail_01: beast('nine-tailed fox 九尾, boss; top 62 px free', 0.8, nineTails),
    monster_beast_qingqiu_charm_01: beast('charming fox of Qingqiu', 0.5, charmer),
    monster_undead_01: undead(
      'walking corpse in human measures: wears armour and weapons',
      0.46,
      (page) => corpse(page, monsterFit('monster_undead', 0.46, -32)),
      -32,
    ),
    monster_undead_suanyu_01: undead('酸与, snake-bodied bird, the wailing ghost', 0.6, suanyu),
    monster_undead_taoyan_01: undead('饕魇, corpse devourer, boss; top 62 px free', 0.8, (page) => {
      page.measure([256, 440], [256, 440], 0.9);
      taoyan(page);
    }),
  },
);
