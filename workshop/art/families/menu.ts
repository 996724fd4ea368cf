/*
 * Assembles the pictures of the menu and its interface: the large backgrounds with title and
 * button plate, the resource icons carved in jade, and the signs of the facilities. The icons
 * reuse parts drawn for items and weapons, placed and scaled anew, so a change to such a part
 * shows here as well. Only the large pictures bring paint functions of their own.
 */
import { C, alpha, path2d, rect } from '../kit';
import { jade, metals, type Metal } from '../arms/metals';
import { arrow, bow, hammer, sword } from '../icons/arms';
import { coin, gourd, leaf } from '../icons/craft';
import { ear, jue } from '../icons/food';
import { horseHead } from '../icons/wares';
import { bi, mirrorAndComb } from '../icons/keepsakes';
import { menuPlate } from '../icons/plate';
import { flat, group, loose, put, type Part } from '../icons/stage';
import { anvil, mortar, scales } from '../icons/tools';
import { banner, breastplate } from '../icons/war';
import { menuBackground, menuUpright, title } from '../menuScene';
import { family } from '../pictures';
import { filled, token } from '../standIns';

/**
 * Gives a part that expects a metal the look of coloured jade. It copies steel and replaces only
 * its body: jade comes first, then the ramp of the given colour, then the caller's options, which
 * therefore win over both. The breastplate uses it to appear in the sky hue.
 */
const carved = (hex: string): Metal => ({ ...metals.steel, body: (o) => ({ ...jade(), ramp: flat(hex).ramp, ...o }) });
const sign = (shows: string, part: Part, scale = 1.14) => ({ shows, paint: loose(put(part, { scale })) });
/** Each resource is carved in a jade of its own hue, so that it is known before it is read. */
const hues = { honey: '#d9b45c', young: '#a9c26a', deep: '#6fae8c', sky: '#8fb0bb', rose: '#c9785c' };

/**
 * Entries in the first family differ widely in shape, so 1920 by 1080 is only the fallback for the
 * landscape background; the others state their own size.
 */
export const pictures = {
  ...family(
    'images',
    { size: [1920, 1080], standIn: filled('#17180f') },
    {
      'main-menu-background-v2': {
        shows:
          "what lies behind the menu and every loading screen, same as the video's first frame; text sits in the lowest third",
        paint: menuBackground,
      },
      'main-menu-background-upright': {
        shows:
          'the same for a window that is higher than wide: the name stands in the upper quarter, the ways on in the lower half',
        size: [1080, 2160],
        paint: menuUpright,
      },
      'main-menu-logo-gold-inscription-clean': {
        shows: '烽烟列阵: the title "za·烽烟列阵" as a gold inscription, at most 680 px wide',
        size: [1024, 288],
        paint: title,
      },
      'main-menu-button-backplate-warring': {
        shows: 'plate under all buttons of the menu; also a mask, so clean alpha; readable at opacity 0.32 to 1',
        size: [1824, 335],
        paint: menuPlate,
        standIn: (page) => {
          page.g.fillStyle = alpha(C.lacquer, 0.9);
          // Leaves 20 px free on each side: on the page of 1824 by 335 the filled area is 1784 by
          // 295.
          page.g.fill(path2d(rect(20, 20, page.w - 40, page.h - 40)));
        },
      },
    },
  ),
  ...family(
    'assets/ui/resource-icons/jade-relief-v1',
    { size: [128, 128], standIn: token(C.malachite) },
    {
      gold: sign('钱: a coin', coin(hues.honey), 1.24),
      food: sign('粮: an ear of millet', put(ear(hues.young), { x: -16, y: 16 }), 1.28),
      medicine: sign('药: a gourd of medicine', gourd(hues.deep)),
      repair: sign('甲: a breastplate', breastplate(carved(hues.sky)), 1.2),
      reputation: sign('望: a banner', banner(hues.rose, C.bone), 1.2),
    },
  ),
  ...family(
    'assets/ui/facilities',
    { size: [256, 256], standIn: token(C.bronze) },
    {
      'market-bronze-scale': sign('市: bronze scales', scales),
      'recruit-crossed-jian': sign(
        '募: crossed straight swords',
        group(put(sword({ hilt: C.azurite }), { turn: -0.8 }), put(sword(), { turn: 0.8 })),
        1.28,
      ),
      'grooming-bronze-mirror-comb': sign('容: bronze mirror and comb', mirrorAndComb, 1.1),
      'tavern-wine-vessel': sign('酒: a wine vessel of the old kings', jue),
      'training-bow-arrows': sign(
        '练: bow and arrows',
        group(
          put(arrow, { x: -30, turn: 0.3, scale: 0.96 }),
          put(arrow, { x: -80, turn: 0.1, scale: 0.96 }),
          put(bow(), { x: 50, turn: 0.2 }),
        ),
      ),
      'smithy-hammer-anvil': sign(
        '冶: hammer and anvil',
        group(
          put(anvil(), { y: 44, scale: 0.86 }),
          put(hammer({ metal: metals.steel }), { x: 30, y: -92, turn: -0.9, scale: 0.66 }),
        ),
      ),
      'gem-workshop-jade-bi': sign('玉: a disc of jade', bi(jade({ line: 16, tone: 0.1 })), 1.2),
      'stable-bronze-horse': sign('厩: a horse of bronze', horseHead(undefined, undefined, metals.bronze)),
      'clinic-mortar-herbs': sign(
        '医: mortar and herbs',
        group(
          put(leaf('#7fae5e'), { x: -110, y: -76, turn: -0.5, scale: 0.7 }),
          put(leaf('#93c06a'), { x: -30, y: -84, turn: 0.1, scale: 0.6 }),
          put(mortar, { y: 14 }),
        ),
      ),
    },
  ),
};
