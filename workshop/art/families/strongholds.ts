/*
 * Lists the pictures for strongholds: four large scenes, and small signs for what can be done
 * there. Each entry pairs a caption with a painter that runs later, when `paintPage` hands it a
 * page. Both sizes, 768 and 256 pixels, give a page of 512 by 512 units, so parts drawn for one
 * size also fit the other. The signs reuse parts from other icons, moved, turned and scaled; the
 * stakes and the council hall are drawn here.
 */
import { C, band, line, poly, stone, wood } from '../kit';
import { metals } from '../arms/metals';
import { hammer, spear } from '../icons/arms';
import { purse } from '../icons/belongings';
import { scroll } from '../icons/craft';
import { ear, grainSack } from '../icons/food';
import { group, loose, put, type Part } from '../icons/stage';
import { saw } from '../icons/tools';
import { banner, drum, towerShield } from '../icons/war';
import { hall } from '../map/buildings';
import { castle, fort, outpost, stronghold } from '../map/strongholds';
import { family } from '../pictures';
import { block, token } from '../standIns';

/** Stakes side by side, held by two beams. */
const palisade: Part = (page) => {
  // Centres stand 75 apart and each stake is 68 wide, so a gap of 7 stays open between neighbours.
  // Every second tip is 26 higher: -150, -176, -150, -176, -150.
  const stakes = [-150, -75, 0, 75, 150].map((x, i) => {
    const top = -150 - (i % 2) * 26;
    return poly([x - 34, 180], [x - 34, top + 36], [x, top], [x + 34, top + 36], [x + 34, 180]);
  });
  // One draw for each stake: 0.5 leaves the tone as it is, 0 or 1 would shift it by 0.06.
  for (const stake of stakes) page.form(stake, wood(C.wood, { line: 12, dir: 1.5, tone: (page.rnd() - 0.5) * 0.12 }));
  // The beams come after the stakes so that they lie across them, and reach 12 units past the
  // outer edges at -184 and 184.
  for (const y of [-40, 96]) page.form(band(line([-196, y], [196, y]), [20, 20]), wood(C.rust, { line: 11, dir: 0 }));
};

/** On its terrace, as halls of state are. */
const seatOfCouncil: Part = (page) => {
  // Drawn at about a quarter of an icon's size. The `council` entry enlarges it by 4 and `sign` by
  // 1.08, so the terrace, 104 wide at its foot, comes to about 449 of the page's 512 units.
  hall(page, 0, 34, 100, { roof: C.azurite, wall: C.cinnabar, high: 28, rise: 36, width: 3.2 });
  page.form(poly([-46, 33], [46, 33], [52, 46], [-52, 46]), stone('#cdb78d', { line: 3.2, bulge: 0.2, speck: 0.1 }));
};

/**
 * This scale acts on the finished part, on top of any scale inside it: the shield in `garrison`
 * has 0.62 in its group and 1.24 here, about 0.77 together.
 */
const sign = (shows: string, part: Part, scale = 1.14) => ({ shows, paint: loose(put(part, { scale })) });

/**
 * Both families use one folder, so a name may stand in only one of them: where two spreads give
 * the same key, the later one wins.
 */
export const pictures = {
  ...family(
    'assets/ui/strongholds',
    { size: [768, 768], standIn: block(C.earth) },
    {
      outpost: { shows: '前哨: tents behind stakes', paint: outpost },
      fort: { shows: '堡寨: an earthen wall between lookouts', paint: fort },
      castle: { shows: '坞堡: high walls, a moat, rows of houses', paint: castle },
      stronghold: { shows: '要塞: a keep behind two walls', paint: stronghold },
    },
  ),
  ...family(
    'assets/ui/strongholds',
    { size: [256, 256], standIn: token(C.bronze) },
    {
      reports: sign('信息: bamboo slips', scroll()),
      works: sign(
        '营造: hammer and saw',
        group(put(saw, { y: 24, turn: -0.3 }), put(hammer({ metal: metals.steel }), { turn: 0.7 })),
        0.98,
      ),
      stores: sign('仓储: sacks of grain', grainSack),
      garrison: sign(
        '驻扎: a shield before spears',
        group(put(spear(), { turn: -0.8 }), put(spear(), { turn: 0.8 }), put(towerShield(C.azurite), { scale: 0.62 })),
        1.24,
      ),
      trade: sign('商路: a purse', purse),
      sorties: sign('行动: a war drum', drum),
      sites: sign('辖地: the band’s banner', banner(C.azurite, C.gold)),
      palisade: sign('寨墙: stakes side by side', palisade),
      granary: sign('义仓: an ear of millet', put(ear(), { x: -16, y: 16 }), 1.28),
      council: sign('议事厅: a hall under a swept roof', put(seatOfCouncil, { scale: 4 }), 1.08),
    },
  ),
};
