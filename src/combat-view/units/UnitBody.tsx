import type { CSSProperties, ReactNode } from 'react';
import { uiConfig } from '../../data/uiConfig';
import type { UnitProps } from './unitProps';

const variables = {
  '--yl-combat-attack-confirm-scale': uiConfig.combatAttackConfirmScale,
  '--yl-combat-attack-confirm-duration': `${uiConfig.combatAttackConfirmPulseDurationMs}ms`,
  '--yl-combat-attack-confirm-glow-radius': `${uiConfig.combatAttackConfirmGlowRadiusPx}px`,
  '--yl-combat-attack-confirm-color': `rgba(${uiConfig.combatAttackConfirmGlowRgb}, ${uiConfig.combatAttackConfirmGlowAlpha})`,
  '--yl-combat-attack-confirm-peak-brightness': uiConfig.combatAttackConfirmPeakBrightness,
  '--yl-combat-attack-confirm-peak-saturation': uiConfig.combatAttackConfirmPeakSaturation,
  '--yl-active-unit-float-offset': `-${uiConfig.combatActiveUnitFloatOffsetPx}px`,
  '--yl-active-unit-float-duration': `${uiConfig.combatActiveUnitFloatDurationMs}ms`,
} as CSSProperties;

type Props = Pick<UnitProps, 'isActive' | 'isAttackConfirmed'> & { readonly children: ReactNode };

/** What a unit and a card have in common: the one whose turn it is floats, a chosen target glows. Blows move this element. */
export function UnitBody({ isActive, isAttackConfirmed, children }: Props) {
  return (
    <div className="unit-body" data-combat-attack-confirmed={isAttackConfirmed || undefined} style={variables}>
      <div className={isActive ? 'unit-floats' : undefined}>{children}</div>
    </div>
  );
}

export function TurnBadge({ turnIndex, isActive }: { readonly turnIndex: number; readonly isActive: boolean }) {
  const place = turnIndex + 1;
  return (
    <b className="turn-badge" data-active={isActive || undefined} title={isActive ? '当前行动' : `第${place}个行动`}>
      {place}
    </b>
  );
}

export const Fleeing = () => <b className="unit-fleeing">逃跑中</b>;
