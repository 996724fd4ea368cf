import { C, alpha, path2d, rect } from '../kit';
import { menuBackground, title } from '../menuScene';
import { family } from '../pictures';
import { filled, token } from '../standIns';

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
      'main-menu-logo-gold-inscription-clean': {
        shows: '烽烟列阵: the title "za·烽烟列阵" as a gold inscription, at most 680 px wide',
        size: [1024, 288],
        paint: title,
      },
      'main-menu-button-backplate-warring': {
        shows: 'plate under all buttons of the menu; also a mask, so clean alpha; readable at opacity 0.32 to 1',
        size: [1824, 335],
        standIn: (page) => {
          page.g.fillStyle = alpha(C.lacquer, 0.9);
          page.g.fill(path2d(rect(20, 20, page.w - 40, page.h - 40)));
        },
      },
    },
  ),
  ...family(
    'assets/ui/resource-icons/jade-relief-v1',
    { size: [128, 128], standIn: token(C.malachite) },
    {
      gold: '钱: coin in jade relief',
      food: '粮: grain',
      medicine: '药: medicine',
      repair: '甲: material to repair armour',
      reputation: '望: renown',
    },
  ),
  ...family(
    'assets/ui/facilities',
    { size: [256, 256], standIn: token(C.bronze) },
    {
      'market-bronze-scale': '市: bronze scales',
      'recruit-crossed-jian': '募: crossed straight swords',
      'grooming-bronze-mirror-comb': '容: bronze mirror and comb',
      'tavern-wine-vessel': '酒: wine vessel',
      'training-bow-arrows': '练: bow and arrows',
      'smithy-hammer-anvil': '冶: hammer and anvil',
      'gem-workshop-jade-bi': '玉: jade disc with a hole',
      'stable-bronze-horse': '厩: bronze horse',
      'clinic-mortar-herbs': '医: mortar and herbs',
    },
  ),
};
