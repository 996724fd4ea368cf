import { C } from '../kit';
import { family } from '../pictures';
import { token } from '../standIns';

/** One bold glyph each, readable at 12 px. An SVG in an image cannot take the text's colour, so it is baked in. */
export const pictures = family(
  'assets/roster-marks',
  { size: [24, 24], standIn: token(C.ash) },
  {
    'none.svg': '无: #94a3b8',
    'melee.svg': '近战: #f59e0b',
    'tank.svg': '肉盾: #38bdf8',
    'ranged.svg': '远程: #34d399',
    'polearm.svg': '长杆: #a78bfa',
    'breaker.svg': '破甲: #f97316',
    'support.svg': '辅助: #f0abfc',
    'banner.svg': '旗手: #facc15',
    'captain.svg': '核心: #fb7185',
    'reserve.svg': '替补: #64748b',
  },
);
