import { C, mix } from '../kit';
import { jade, metals, polished } from '../arms/metals';
import { hammer } from '../icons/arms';
import { gourd, medicineJar, mending } from '../icons/craft';
import { cakes, foodBox, grainSack, joint, wineJar } from '../icons/food';
import {
  brocade,
  crystals,
  dyes,
  flint,
  foldedBar,
  herbs,
  horseHead,
  ingots,
  pelt,
  salt,
  sinew,
  spice,
  tea,
  timber,
} from '../icons/wares';
import { captive } from '../icons/flesh';
import { agate, amber, hues, rawJade, turquoise } from '../icons/gems';
import {
  bi,
  bracer,
  dragonJade,
  feather,
  girdle,
  gripCord,
  heartPlate,
  pendant,
  talisman,
  thumbRing,
  wingBone,
} from '../icons/keepsakes';
import { blueprint } from '../icons/likeness';
import { loose, put, type Part } from '../icons/stage';
import { net } from '../icons/war';
import { family, type Paint, type PictureTable } from '../pictures';
import { token } from '../standIns';
import { pictures as armour } from './armour';
import { pictures as blades } from './blades';
import { pictures as hafted } from './hafted';
import { pictures as helmets } from './helmets';
import { pictures as poles } from './poles';
import { pictures as shooting } from './shooting';

/**
 * Shared by all the families below, so a change here resizes every item picture at once. The const
 * assertion keeps it a fixed pair; without it the type would widen to a list of numbers of unknown
 * length.
 */
const size = [256, 256] as const;
/**
 * Five of the families write into this folder, while gems, accessories and the net have their own.
 * The families are spread into one object, so a name must not occur twice within this folder: with
 * equal keys the later entry silently replaces the earlier one.
 */
const folder = 'assets/items/non-equipment-v1';
const item = (shows: string, part: Part, scale = 1.16) => ({ shows, paint: loose(put(part, { scale })) });

/**
 * Serves only the lookup for blueprints and is not exported again from here. Keys are whole
 * picture paths, so tables with different folders cannot overwrite each other.
 */
const gear: PictureTable = { ...armour, ...blades, ...hafted, ...helmets, ...poles, ...shooting };
/**
 * Finds the paint of a piece of equipment by its bare id. For the first blueprint, w_sword_0 is
 * sought as a path ending in /w_sword_0.png; plan then adds the wood colour of the common rank
 * and, because the id starts with w_, a slant of 0.62. Ids starting with h_ or a_ get 0 and lie
 * straight.
 */
const pictureOf = (id: string): Paint => {
  // The slash and the extension pin the match to the whole file name: w_spear_1 can match neither
  // a longer name that merely ends in it nor w_spear_10. Should two folders hold the same file
  // name, the table spread first into gear wins.
  const path = Object.keys(gear).find((name) => name.endsWith(`/${id}.png`));
  // Without a match path is undefined, and the check keeps it from being used as a key. An entry
  // that exists but has no paint ends up in the same error below.
  const paint = path && gear[path].paint;
  // Thrown while pictures is being built, so renaming a piece of equipment without its blueprint
  // stops the import instead of leaving an empty sheet.
  if (!paint) throw new Error(`No picture of ${id} to draw on a blueprint`);
  // The function itself is handed over, not called: nothing is drawn until the blueprint is
  // painted.
  return paint;
};
/** Colours of the rollers, from common to unique. */
const ranks = {
  common: C.wood,
  rare: C.azurite,
  epic: '#8a4c86',
  legendary: C.ochre,
  unique: C.cinnabar,
};
/** A weapon lies slanting across its sheet. */
const plan = (name: string, rank: keyof typeof ranks, id: string) =>
  item(`${name}: drawn on silk`, blueprint(id, pictureOf(id), ranks[rank], id.startsWith('w_') ? 0.62 : 0), 1.12);

/** Items that nobody wears or wields. */
export const pictures = {
  ...family(
    folder,
    { size, standIn: token(C.azurite), itemType: 'BLUEPRINT' },
    {
      bp_hantie_jian: plan('寒铁剑图谱', 'common', 'w_sword_0'),
      bp_sangpi_dou: plan('桑皮兜图谱', 'common', 'h_hemp_wrap'),
      bp_gebu_jia: plan('葛布战甲图谱', 'common', 'a_hemp_vest'),
      bp_qingfeng_mao: plan('青锋矛图谱', 'common', 'w_spear_1'),
      bp_liuyun_dao: plan('流云刀图谱', 'rare', 'w_cleaver_4'),
      bp_shoujin_jia: plan('兽筋扎甲图谱', 'rare', 'a_composite_lamellar'),
      bp_hongyu_gong: plan('鸿羽长弓图谱', 'rare', 'w_bow_2'),
      bp_xuantie_dou: plan('玄铁护盔图谱', 'rare', 'h_bronze'),
      bp_pofeng_jian: plan('破锋剑图谱', 'epic', 'w_sword_3'),
      bp_xuanxi_kai: plan('玄犀重铠图谱', 'epic', 'a_iron_lamellar'),
      bp_zhuque_kui: plan('朱雀面胄图谱', 'epic', 'h_iron'),
      bp_feihong_dao: plan('飞虹刀图谱', 'epic', 'w_cleaver_3'),
      bp_liefeng_yue: plan('烈风巨钺图谱', 'legendary', 'w_axe_7'),
      bp_shanhe_kai: plan('山河铁鳞铠图谱', 'legendary', 'a_steel_scale'),
      bp_guanri_qiang: plan('贯日长枪图谱', 'legendary', 'w_spear_6'),
      bp_tianxuan_jian: plan('天玄剑图谱', 'unique', 'w_smith_unique_sword_1'),
      bp_xuanlin_jia: plan('玄鳞重铠图谱', 'unique', 'a_smith_unique_armor_1'),
      bp_tianmu_zhou: plan('天目战胄图谱', 'unique', 'h_smith_unique_helmet_1'),
      bp_qiongqi_wing_talisman: item('穷奇翼符图谱: on silk', blueprint('talisman', loose(talisman), ranks.unique), 1.12),
    },
  ),
  ...family(
    folder,
    { size, standIn: token(C.leather), itemType: 'MATERIAL' },
    {
      iron_ingot: item('生铁锭: a rough bar of iron', ingots(metals.rustyIron, 1)),
      tanned_hide: item('鞣制兽皮: a tanned hide', pelt(C.leather, false)),
      mulberry_wood: item('桑木条: mulberry staves', timber),
      steel_ingot: item('精钢锭: a bright bar of steel', ingots(metals.steel, 1)),
      beast_sinew: item('兽筋: a coil of sinew', sinew),
      fire_flint: item('火浣燧石: a stone that holds fire', flint),
      forged_iron: item('百炼铁条: iron folded a hundred times', foldedBar),
      meteor_iron: item('玄髓晶: dark crystals', crystals('#3c3a58', '#8f9ad8', C.soot)),
      qiongqi_wing_bone: item("穷奇翼骨: a winged tiger's bone", wingBone),
    },
  ),
  ...family(
    'assets/items/gem-system-v1/materials',
    { size, standIn: token(C.malachite), itemType: 'MATERIAL' },
    {
      gem_mat_red_agate: item('赤玛瑙碎: banded red agate', agate),
      gem_mat_blue_jade: item('苍玉碎: blue jade in its rind', rawJade('blue')),
      gem_mat_black_jade: item('墨玉碎: black jade in its rind', rawJade('black')),
      gem_mat_turquoise: item('绿松石碎: veined turquoise', turquoise),
      gem_mat_white_crystal: item('白水晶碎: clear crystals', crystals(mix(hues.white, C.azurite, 0.14), '#ffffff')),
      gem_mat_amber: item('琥珀碎: amber with a fly', amber),
    },
  ),
  ...family(
    folder,
    { size, standIn: token(C.ochre), itemType: 'TRADE_GOOD' },
    {
      tg_shu_brocade: item('蜀锦: a bolt of brocade', brocade),
      tg_salt: item('盐巴: a basket of salt', salt),
      tg_iron_ingot: item('铁锭: bars of iron', ingots()),
      tg_herbs: item('药材: a bundle of herbs', herbs),
      tg_fur: item('皮毛: a fur', pelt('#8a6444', true), 1.08),
      tg_tea: item('茶叶: pressed tea', tea),
      tg_jade: item('玉石: a disc of jade', bi(jade({ line: 16, tone: 0.1 }))),
      tg_grain: item('粮秣: a sack of grain', grainSack),
      tg_wine: item('佳酿: a sealed jar', wineJar),
      tg_dye: item('染料: bowls of dye', dyes),
      tg_spice: item('香料: spices', spice),
      tg_horse: item('马匹: a horse', horseHead()),
    },
  ),
  ...family(
    'assets/items/accessories-v1',
    { size, standIn: token(C.plum), itemType: 'ACCESSORY' },
    {
      a_strongman_bracer: item('壮士护腕: a studded bracer', bracer),
      a_ox_sinew_belt: item('牛筋束带: a broad belt', girdle),
      a_composure_jade: item(
        '镇心玉: a dragon of white jade',
        pendant(dragonJade(polished(mix(C.bone, C.malachite, 0.2))), C.azurite, 0.7),
      ),
      a_light_feather_pendant: item('轻羽佩: a feather on a cord', pendant(feather(), C.malachite, 0.62)),
      a_weapon_grip_cord: item('握兵绳: cord for a grip', gripCord),
      a_eagle_bone_thumb_ring: item('鹰骨韘: a thumb ring of bone', thumbRing(metals.bone.body(), C.cinnabar)),
      a_streamlined_thumb_ring: item('顺羽韘: a thumb ring of jade', thumbRing(jade(), C.gold)),
      a_heartguard_jade: item('护心玉: a plate for the heart', heartPlate),
      a_qiongqi_wing_talisman: item('穷奇翼符: signs on a wing bone', talisman),
    },
  ),
  ...family(
    folder,
    { size, standIn: token(C.moss), itemType: 'CONSUMABLE' },
    {
      c_food1: item('干粮: dry cakes', cakes),
      c_food2: item('腌肉: cured meat', joint),
      c_food3: item('上等口粮: a lacquer box of food', foodBox),
      c_med1: item('金创药: a jar of salve', medicineJar),
      c_med2: item('续命膏: a precious flask', gourd(mix(C.malachite, C.bone, 0.4))),
      c_rep1: item('修甲工具: needle and plates', mending),
      c_rep2: item('精铁修甲具: hammer and fine plates', (page) => {
        // The mended plates go down first, so that the hammer lies on top of them. Both calls
        // paint on the same page, and the scale given by item covers the two together.
        put(mending, { x: -20, y: 40, scale: 0.84 })(page);
        // Here hammer is a factory that takes its options first, whereas mending is already a
        // part. The closing call with the page does the drawing; without it put would only return
        // a function and the hammer would be missing without any error.
        put(hammer({ metal: metals.steel, hilt: C.cinnabar }), { x: 60, y: -50, turn: 0.66, scale: 0.76 })(page);
      }),
    },
  ),
  ...family(
    folder,
    { size, standIn: token(C.soot), itemType: 'CAPTIVE' },
    {
      captive: item('俘虏: a prisoner in a wooden collar', captive, 1.14),
    },
  ),
  ...family(
    'assets/items/nets-v1',
    { size, standIn: token(C.hemp), itemType: 'NET' },
    {
      n_plain: item('麻绳网: a cast net', net()),
    },
  ),
};
