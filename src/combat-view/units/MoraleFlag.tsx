import type { CombatUnit } from '../../combat/types';
import { uiConfig } from '../../data/uiConfig';
import type { MoraleState } from '../../people/types';
import { HudIcon } from '../hud/HudIcon';
import { moraleStatusEntry, statusIcon } from '../hud/statuses';
import { pawnSide } from './pawnBox';

/** Steady people carry no flag. */
const moraleFlagStates: readonly MoraleState[] = ['CONFIDENT', 'WAVERING', 'BREAKING', 'FLEEING'];

/** For looking at the flags' pictures: any state, but always the same one for the same unit. */
function previewMoraleForUnit(id: string): MoraleState {
  let hash = 0;
  for (let index = 0; index < id.length; index++) hash = (Math.imul(hash, 31) + id.charCodeAt(index)) >>> 0;
  return moraleFlagStates[hash % moraleFlagStates.length]!;
}

/** The sign of a unit's morale, unless that is steady. */
export function pawnMoraleFlag({ id, morale }: CombatUnit) {
  if (!uiConfig.combatPawnStatusOverviewEnabled) return undefined;
  if (uiConfig.combatMoraleFlagPreviewRandom) return moraleStatusEntry(previewMoraleForUnit(id));
  return moraleFlagStates.includes(morale) ? moraleStatusEntry(morale) : undefined;
}

interface Props {
  readonly unit: CombatUnit;
  /** The side of the figure's square. */
  readonly size: number;
}

/** It stands behind the unit's back, where no weapon covers it. */
export function MoraleFlag({ unit, size }: Props) {
  const flag = pawnMoraleFlag(unit);
  if (!flag) return null;
  const side = Math.max(uiConfig.combatMoraleFlagMinSizePx, Math.round(size * uiConfig.combatMoraleFlagSizeRatio));
  const inset = pawnSide(size) + Math.round(size * uiConfig.combatMoraleFlagInsetXRatio);
  return (
    <div
      className="pawn-morale-flag"
      role="img"
      aria-label={flag.label}
      style={{
        width: side,
        height: side,
        top: Math.round(size * uiConfig.combatMoraleFlagInsetYRatio),
        [unit.team === 'ENEMY' ? 'left' : 'right']: inset,
      }}
    >
      <HudIcon icon={statusIcon(flag)} style={{ width: side, height: side, fontSize: side - 4 }} />
    </div>
  );
}
