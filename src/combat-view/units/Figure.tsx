import { memo, useMemo } from 'react';
import { PawnArt } from './PawnArt';
import type { PawnCut } from './pawnComposite';
import { buildPawnLayers, preparePawnUnit, type PawnDress, type PawnPerson } from './pawnLayers';

interface Props extends PawnDress {
  readonly person: PawnPerson;
  /** The part of the canvas that fills the box. Arms may reach beyond it. */
  readonly shown?: PawnCut;
  readonly className?: string;
}

/** With room for the plume of a helmet. */
export const fromHeadToFoot: PawnCut = { left: 0.24, top: 0.09, side: 0.53 };

/** One person, large: the layers with all their pixels, and without the ring on the ground. */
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
