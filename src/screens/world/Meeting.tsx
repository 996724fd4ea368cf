/*
 * Draws the figure of one world entity in front of a landscape. The entity leads to a unit visual,
 * and that to the layers of the pawn; the biome and the camp behind the scene come from the game's
 * store.
 */
import { useMemo } from 'react';
import { fromHeadToFoot } from '../../combat-view/units/Figure';
import { PawnArt } from '../../combat-view/units/PawnArt';
import { wholeCanvas } from '../../combat-view/units/pawnComposite';
import { biomeHere } from '../../game/stories';
import { useGame } from '../../game/useGame';
import { Landscape } from '../../ui/Landscape';
import type { WorldEntity } from '../../world/types';
import { findCampArt } from '../../world-view/actors/campArt';
import { findUnitVisual, unitVisualLayers } from '../../world-view/actors/unitVisuals';

/** A picture of the party that the band has met, in its landscape. As on the map, one figure stands for the whole party. */
export function Meeting({ entity }: { readonly entity: WorldEntity }) {
  const biome = useGame(biomeHere);
  // Undefined when no camp has the entity's campId: then the landscape gets no landmark and
  // data-at-home is false.
  const camp = useGame(({ camps }) => camps.find(({ id }) => id === entity.campId));
  const visual = findUnitVisual(entity);
  const isMonster = visual.partId !== '';
  // Rebuilt only when findUnitVisual hands over another object, since useMemo compares by
  // identity.
  const layers = useMemo(() => unitVisualLayers(visual), [visual]);
  return (
    <div className="meeting" data-at-home={camp !== undefined}>
      <Landscape biome={biome} landmark={camp && findCampArt(camp)?.assetPath} />
      <div className="pawn-picture">
        <PawnArt layers={layers} shown={isMonster ? wholeCanvas : fromHeadToFoot} />
      </div>
    </div>
  );
}
