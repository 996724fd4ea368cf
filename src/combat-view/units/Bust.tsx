import { memo, useMemo } from 'react';
import { PawnArt } from './PawnArt';
import { buildPawnLayers, preparePawnUnit, type PawnPerson } from './pawnLayers';
import { portraitPainting } from './pawnPaintings';

interface Props {
  readonly person: PawnPerson;
}

/** A person's face with all of the hair. It fills the element around it. */
export const Portrait = memo(function Portrait({ person }: Props) {
  const layers = useMemo(() => buildPawnLayers(preparePawnUnit(person, {})), [person]);
  const painting = portraitPainting(layers);
  return <PawnArt layers={layers} shown={painting.cut} painting={painting} />;
});

/** The same in a frame. */
export const Bust = ({ person }: Props) => (
  <span className="face" aria-hidden="true">
    <Portrait person={person} />
  </span>
);
