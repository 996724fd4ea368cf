/*
 * Lays the net's picture over a pawn while its unit is both netted and active, and renders nothing
 * otherwise. The caller passes in flip, scale and origin, so the net can follow the transform of
 * the art below it.
 */
import './effects.css';
import type { CombatUnit } from '../../combat/types';
import { isActiveUnit } from '../../combat/rules/footprint';
import { isNetted } from '../../combat/rules/nets';
import { netPicturePlace, nettedOverlay } from './netMotion';

interface Props {
  readonly unit: CombatUnit;
  readonly flip: boolean;
  readonly artScale: number;
  readonly artTransformOrigin: string;
}

/** The net over a unit that is caught in one; it lies above the pawn's picture. */
export function NetOverlay({ unit, flip, artScale, artTransformOrigin }: Props) {
  if (!isNetted(unit) || !isActiveUnit(unit)) return null;
  // Flipped, with an `artScale` of 1.2, this is `scaleX(-1) scale(1.2)`; both work around
  // `artTransformOrigin`.
  const transform = `${flip ? 'scaleX(-1) ' : ''}scale(${artScale})`;
  const { zIndex, opacity, assetPath } = nettedOverlay;
  return (
    <div
      className="net"
      data-testid={`combat-pawn-net-overlay-${unit.id}`}
      data-combat-live-net="true"
      role="img"
      aria-label="被麻绳网困住"
      style={{ zIndex, opacity, transform, transformOrigin: artTransformOrigin }}
    >
      <img src={assetPath} alt="" draggable={false} style={netPicturePlace} />
    </div>
  );
}
