/*
 * Draws a unit as a figure by stacking the pawn, its net and a layer for net effects in one
 * square, followed by the flash and the morale flag. The stacked parts share one scale, origin and
 * mirroring, so a change to one of these must reach all three or they drift apart. The sign of
 * flight lies outside the square, at the height that pawnFoot derives from the size.
 */
import { uiConfig } from '../../data/uiConfig';
import { NetOverlay } from '../effects/NetOverlay';
import { CombatPawnPreview, pawnArtOrigin } from './CombatPawnPreview';
import { MoraleFlag } from './MoraleFlag';
import { pawnFoot } from './pawnBox';
import { Fleeing, UnitBody } from './UnitBody';
import type { UnitProps } from './unitProps';
import { useBlow } from './useBlow';

interface Props extends UnitProps {
  /** The side of the square that the figure is laid out in. */
  readonly size: number;
}

/** A unit as a figure on its ring. */
export function CombatUnitPawn({ unit, isActive, isAttackConfirmed, isHit, size }: Props) {
  const isStruck = useBlow(isHit);
  const isEnemy = unit.team === 'ENEMY';
  const isFleeing = unit.morale === 'FLEEING';
  // These values go onto an element that React leaves empty, where they can be read from the page.
  // data-flip is written as "true" or "false", so its mere presence doesn't mean mirrored.
  const art = { 'data-art-scale': uiConfig.combatPawnArtScale, 'data-art-origin': pawnArtOrigin, 'data-flip': isEnemy };
  return (
    <UnitBody isActive={isActive} isAttackConfirmed={isAttackConfirmed}>
      <div className="pawn-figure" data-hit={isStruck || undefined} style={{ width: size, height: size }}>
        <div className="pawn-layers" data-fleeing={isFleeing || undefined}>
          <CombatPawnPreview unit={unit} size={size} flip={isEnemy} />
          <NetOverlay unit={unit} flip={isEnemy} artScale={uiConfig.combatPawnArtScale} artTransformOrigin={pawnArtOrigin} />
          <div className="pawn-net-effects" data-combat-net-effect-layer="true" {...art} />
        </div>
        {isStruck && <div className="pawn-flash" />}
        <MoraleFlag unit={unit} size={size} />
      </div>
      <div className="pawn-below" style={{ top: pawnFoot(size) }}>
        {isFleeing && <Fleeing />}
      </div>
    </UnitBody>
  );
}
