import type { ReactNode } from 'react';
import type { UnitProps } from './unitProps';

type Props = Pick<UnitProps, 'isActive' | 'isAttackConfirmed'> & { readonly children: ReactNode };

/** What figures and cards have in common: the active one floats, a chosen target glows. Blows move this element. */
export function UnitBody({ isActive, isAttackConfirmed, children }: Props) {
  return (
    <div className="unit-body" data-combat-attack-confirmed={isAttackConfirmed || undefined}>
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
