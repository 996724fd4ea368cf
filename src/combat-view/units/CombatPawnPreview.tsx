import { memo, useMemo, type CSSProperties } from 'react';
import { uiConfig } from '../../data/uiConfig';
import { PawnArt } from './PawnArt';
import { buildPawnLayers, preparePawnUnit, type PawnDress, type PawnPerson } from './pawnLayers';
import { figurePainting } from './pawnPaintings';

interface Props extends PawnDress {
  readonly unit: PawnPerson;
  readonly size?: number;
  /** Looks to the left. */
  readonly flip?: boolean;
  readonly artScale?: number;
  readonly artTransformOrigin?: string;
  readonly className?: string;
  readonly style?: CSSProperties;
}

export const pawnArtOrigin = `50% ${uiConfig.combatPawnArtAnchorYRatio * 100}%`;

/** A whole figure as it looks now, enlarged about a point of its box. */
export const CombatPawnPreview = memo(function CombatPawnPreview({
  unit,
  team,
  hideHelmet,
  hideEquipment,
  size = 96,
  flip = false,
  artScale = uiConfig.combatPawnArtScale,
  artTransformOrigin = pawnArtOrigin,
  className = '',
  style,
}: Props) {
  const layers = useMemo(
    () => buildPawnLayers(preparePawnUnit(unit, { team, hideHelmet, hideEquipment })),
    [unit, team, hideHelmet, hideEquipment],
  );
  const shown = useMemo(() => cutInBox(artScale, artTransformOrigin), [artScale, artTransformOrigin]);
  return (
    <div className={`pawn-picture ${className}`} style={{ width: size, height: size, ...style }} aria-hidden="true">
      <PawnArt
        layers={layers}
        shown={shown}
        painting={figurePainting(layers)}
        style={flip ? { transform: 'scaleX(-1)', transformOrigin: artTransformOrigin } : undefined}
      />
    </div>
  );
});

/** The part of the canvas that is left in the box when the canvas is enlarged about this point. */
function cutInBox(scale: number, origin: string) {
  const [x = 0, y = 0] = origin.split(' ').map((share) => parseFloat(share) / 100);
  return { left: x * (1 - 1 / scale), top: y * (1 - 1 / scale), side: 1 / scale };
}
