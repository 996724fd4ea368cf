/*
 * Paints the camps of the world map so that their feet end just above the line where the game
 * writes the name. At load it reads that line for each picture from a table of camp art, keyed by
 * picture path. Each camp then shifts its scene to the line, draws it and fades out the lower
 * edge.
 */
import { readFileSync } from 'node:fs';
import { tableFolder } from '../files';
import type { Painting } from '../kit';
import { FRONT, banditCamp, beastLair, cultCamp, graveCamp, nomadCamp } from '../map/camps';
import * as legends from '../map/legends';
import { fadeFoot } from '../map/ground';
import { family, type Paint } from '../pictures';
import { block } from '../standIns';

const folder = 'assets/maps/world-modern-strategy-v1';

/** The game puts this share of a picture's height on the camp's tile, and its name right under it: nothing may reach lower. */
const anchors = new Map(
  readFileSync(`${tableFolder}/world_camp_art.csv`, 'utf8')
    .trim()
    .split('\n')
    .map((row) => row.split('|'))
    .map((cells) => [cells[4], Number(cells[7])]),
);

/**
 * Wraps a scene that knows nothing of anchors and returns an object with one entry, ready to be
 * spread into the family.
 */
const camp = (name: string, shows: string, place: Paint, long: number) => {
  // The key has a leading slash, as in the fifth cell of the table. Every camp needs a row there,
  // since the exclamation mark only quiets the type checker.
  const anchor = anchors.get(`/${folder}/${name}.png`)!;
  const paint = (page: Painting) => {
    const foot = anchor * page.h;
    page.g.save();
    // Moves what the scene draws at height FRONT to 14 px above the line. With an anchor of 0.8 on
    // a page 640 high, foot is 512 and FRONT lands at 498.
    page.g.translate(0, foot - 14 - FRONT);
    place(page);
    page.g.restore();
    // Runs after restore, because its heights are meant in page measures: 499 to 504 in the same
    // example.
    fadeFoot(page, foot - 13, foot - 8);
  };
  return { [name]: { shows, size: [long, long] as const, paint } };
};
const home = (name: string, shows: string, place: Paint) => camp(`camp-boss-${name}-v1`, shows, place, 640);
const common = (name: string, shows: string, place: Paint) => camp(`camp-normal-${name}-v1`, shows, place, 384);

export const pictures = family(
  folder,
  { size: [640, 640], standIn: block('#7d3a22') },
  {
    ...common('bandit', '山贼营地: tents behind stakes, a black flag', banditCamp),
    ...common('nomad', '游骑营地: felt tents and horses', nomadCamp),
    ...common('beast', '野兽巢穴: a cave with eyes in it', beastLair),
    ...common('undead', '荒坟营地: open graves, cold fires', graveCamp),
    ...common('cult', '邪教营地: an altar between paper banners', cultCamp),
    ...home('bawang', '霸王陵: the terraced mound of a king', legends.kingsMound),
    ...home('forge', '铸剑遗址: a furnace and forgotten blades', legends.oldForge),
    ...home('smith', '欧冶子古窟: a smithy in a cave', legends.smithCave),
    ...home('mine', '北疆铁矿深处: a gallery in snowy rock', legends.ironMine),
    ...home('jingke', '荆轲义士墓: a grave under white flags', legends.swornGrave),
    ...home('archer', '养由基射猎场: targets among willows', legends.archersGround),
    ...home('longya', '龙牙山寨: a fort between teeth of rock', legends.toothFort),
    ...home('xipi', '犀皮工坊遗址: stretched hides', legends.hideWorks),
    ...home('huben', '虎贲将军墓: stone tigers in the snow', legends.tigerTomb),
    ...home('pojun', '蚩尤古战场: a horned pillar over old weapons', legends.ancientField),
    ...home('qingqiu', '青丘荒祠: a fallen shrine with fox fires', legends.foxShrine),
  },
);
