import { memo, useMemo } from 'react';
import { PawnArt } from './PawnArt';
import type { PawnCut } from './pawnComposite';
import { buildPawnLayers, preparePawnUnit, type PawnDress, type PawnPerson } from './pawnLayers';

interface Props extends PawnDress {
  readonly person: PawnPerson;
  /** What of him fills the box; his arms may reach beyond it. */
  readonly shown?: PawnCut;
  readonly className?: string;
}

/** From the plume to the soles. */
export const fromHeadToFoot: PawnCut = { left: 0.24, top: 0.09, side: 0.53 };

/** One person, large: every stroke as it was painted, and no ring to stand on. */
export const Figure = memo(function Figure({ person, shown = fromHeadToFoot, className = '', hideHelmet, hideEquipment }: Props) {
  const layers = useMemo(
    () => buildPawnLayers(preparePawnUnit(person, { hideHelmet, hideEquipment })).filter(({ slot }) => slot !== 'pawn_base'),
    [person, hideHelmet, hideEquipment],
  );
  return (
    <div className={`pawn-picture whole ${className}`} aria-hidden="true">
      <PawnArt layers={layers} shown={shown} />
    </div>
  );
});
