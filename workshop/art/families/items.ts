import { C } from '../kit';
import { family } from '../pictures';
import { token } from '../standIns';

const size = [256, 256] as const;

/** Items that nobody wears or wields. */
export const pictures = {
  ...family(
    'assets/items/non-equipment-v1',
    { size, standIn: token(C.azurite), itemType: 'BLUEPRINT' },
    {
      bp_hantie_jian: '寒铁剑图谱',
      bp_sangpi_dou: '桑皮兜图谱',
      bp_gebu_jia: '葛布战甲图谱',
      bp_qingfeng_mao: '青锋矛图谱',
      bp_liuyun_dao: '流云刀图谱',
      bp_shoujin_jia: '兽筋扎甲图谱',
      bp_hongyu_gong: '鸿羽长弓图谱',
      bp_xuantie_dou: '玄铁护盔图谱',
      bp_pofeng_jian: '破锋剑图谱',
      bp_xuanxi_kai: '玄犀重铠图谱',
      bp_zhuque_kui: '朱雀面胄图谱',
      bp_feihong_dao: '飞虹刀图谱',
      bp_liefeng_yue: '烈风巨钺图谱',
      bp_shanhe_kai: '山河铁鳞铠图谱',
      bp_guanri_qiang: '贯日长枪图谱',
      bp_tianxuan_jian: '天玄剑图谱',
      bp_xuanlin_jia: '玄鳞重铠图谱',
      bp_tianmu_zhou: '天目战胄图谱',
      bp_qiongqi_wing_talisman: '穷奇翼符图谱',
    },
  ),
  ...family(
    'assets/items/non-equipment-v1',
    { size, standIn: token(C.leather), itemType: 'MATERIAL' },
    {
      iron_ingot: '生铁锭',
      tanned_hide: '鞣制兽皮',
      mulberry_wood: '桑木条',
      steel_ingot: '精钢锭',
      beast_sinew: '兽筋',
      fire_flint: '火浣燧石',
      forged_iron: '百炼铁条',
      meteor_iron: '玄髓晶',
      qiongqi_wing_bone: '穷奇翼骨',
    },
  ),
  ...family(
    'assets/items/gem-system-v1/materials',
    { size, standIn: token(C.malachite), itemType: 'MATERIAL' },
    {
      gem_mat_red_agate: '赤玛瑙碎',
      gem_mat_blue_jade: '苍玉碎',
      gem_mat_black_jade: '墨玉碎',
      gem_mat_turquoise: '绿松石碎',
      gem_mat_white_crystal: '白水晶碎',
      gem_mat_amber: '琥珀碎',
    },
  ),
  ...family(
    'assets/items/non-equipment-v1',
    { size, standIn: token(C.ochre), itemType: 'TRADE_GOOD' },
    {
      tg_shu_brocade: '蜀锦',
      tg_salt: '盐巴',
      tg_iron_ingot: '铁锭',
      tg_herbs: '药材',
      tg_fur: '皮毛',
      tg_tea: '茶叶',
      tg_jade: '玉石',
      tg_grain: '粮秣',
      tg_wine: '佳酿',
      tg_dye: '染料',
      tg_spice: '香料',
      tg_horse: '马匹',
    },
  ),
  ...family(
    'assets/items/accessories-v1',
    { size, standIn: token(C.plum), itemType: 'ACCESSORY' },
    {
      a_strongman_bracer: '壮士护腕',
      a_ox_sinew_belt: '牛筋束带',
      a_composure_jade: '镇心玉',
      a_light_feather_pendant: '轻羽佩',
      a_weapon_grip_cord: '握兵绳',
      a_eagle_bone_thumb_ring: '鹰骨韘',
      a_streamlined_thumb_ring: '顺羽韘',
      a_heartguard_jade: '护心玉',
      a_qiongqi_wing_talisman: '穷奇翼符',
    },
  ),
  ...family(
    'assets/items/non-equipment-v1',
    { size, standIn: token(C.moss), itemType: 'CONSUMABLE' },
    {
      c_food1: '干粮',
      c_food2: '腌肉',
      c_food3: '上等口粮',
      c_med1: '金创药',
      c_med2: '续命膏',
      c_rep1: '修甲工具',
      c_rep2: '精铁修甲具',
    },
  ),
  ...family(
    'assets/items/non-equipment-v1',
    { size, standIn: token(C.soot), itemType: 'CAPTIVE' },
    {
      captive: '俘虏: a bound prisoner',
    },
  ),
  ...family(
    'assets/items/nets-v1',
    { size, standIn: token(C.hemp), itemType: 'NET' },
    {
      n_plain: '麻绳网: hemp net',
    },
  ),
};
