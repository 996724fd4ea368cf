import { C } from '../kit';
import { family } from '../pictures';
import { patch, token } from '../standIns';

export const pictures = {
  ...family(
    'assets/ui/morale-icons',
    { size: [128, 128], standIn: token(C.ash) },
    {
      morale_confident_battle_v3: { shows: '昂: small banner on a pole, #22c55e', standIn: token('#22c55e') },
      morale_steady_battle_v3: { shows: '稳: #94a3b8', standIn: token('#94a3b8') },
      morale_wavering_battle_v3: { shows: '摇: #eab308', standIn: token('#eab308') },
      morale_breaking_battle_v3: { shows: '溃: #f97316', standIn: token('#f97316') },
      morale_fleeing_battle_v3: { shows: '逃: #ef4444', standIn: token('#ef4444') },
    },
  ),
  ...family(
    'assets/ui/combat-status-icons',
    { size: [128, 128], standIn: token(C.plum) },
    {
      adrenaline: '血激',
      bannerman: '旗手',
      fast_adaptation: '应变',
      gorge: '饱食',
      grabbed: '被擒',
      head_hunter: '索首',
      heavy_injury: '重伤',
      temp_dazed: '眩晕',
      temp_flesh_wound: '皮肉伤',
      temp_swollen_eye: '眼肿',
      temp_arm_trauma: '臂伤',
      temp_leg_trauma: '腿伤',
      temp_deep_cut: '深创',
      temp_concussion: '脑震',
      temp_cracked_ribs: '肋裂',
      temp_puncture: '穿刺伤',
      bleeding: '流血',
      indomitable: '不屈',
      killing_frenzy: '杀意',
      one_handed_no_shield: '单手无盾',
      overwhelm: '压制',
      qiongqi_vulnerable: '破绽',
      qiongqi_wing_momentum: '翼势',
      reach_advantage: '兵势',
      regen_blocked: '止愈',
      riposte: '反击',
      shieldwall: '盾墙',
      spearwall: '矛墙',
      stunned: '击晕',
      taunted: '受激',
      taunting: '挑衅',
      'netted-v1': '缚网',
    },
  ),
  ...family(
    'assets/ui/combat-action-markers',
    { size: [256, 256], standIn: token(C.bone) },
    {
      'move-footprint': 'a pair of footprints, toes up',
    },
  ),
  ...family(
    'assets/ui',
    { size: [512, 256], standIn: patch(C.ink, false) },
    {
      'combat-text-ink-v1': 'dark brush stroke with feathered ends, stretched behind light text',
    },
  ),
};
