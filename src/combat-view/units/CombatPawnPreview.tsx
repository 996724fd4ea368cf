import './pawns.css';
import { memo, useEffect, useMemo, useState, type CSSProperties } from 'react';
import { uiConfig } from '../../data/uiConfig';
import { combatPawnCompositeKey, getCombatPawnComposite, readyPawnComposite } from './pawnComposite';
import { buildPawnLayers, preparePawnUnit, type PawnDress, type PawnLayer, type PawnPerson } from './pawnLayers';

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

const { combatPawnCompositeResolutionPx: resolution, combatPawnCompositeCacheEntries: maxEntries } = uiConfig;

export const pawnArtOrigin = `50% ${uiConfig.combatPawnArtAnchorYRatio * 100}%`;

/** The picture of a person as they look now, for any screen. */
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
  const composite = usePawnComposite(layers);
  const transform = [flip && 'scaleX(-1)', artScale !== 1 && `scale(${artScale})`].filter(Boolean).join(' ');
  return (
    <div className={`pawn-picture ${className}`} style={{ width: size, height: size, ...style }} aria-hidden="true">
      <div
        className="pawn-art"
        data-combat-pawn-render-mode={composite ? 'composite' : 'layers'}
        style={transform ? { transform, transformOrigin: artTransformOrigin } : undefined}
      >
        {composite ? (
          <img src={composite} alt="" draggable={false} decoding="sync" />
        ) : (
          layers.map((layer) => <StackedLayer key={layer.id} layer={layer} size={size} />)
        )}
      </div>
    </div>
  );
});

function StackedLayer({ layer: { assetPath, zIndex, offsetX, offsetY, scale }, size }: { layer: PawnLayer; size: number }) {
  return (
    <img
      src={assetPath}
      alt=""
      draggable={false}
      style={{ zIndex, transform: `translate(${(offsetX * size) / 512}px, ${(offsetY * size) / 512}px) scale(${scale})` }}
    />
  );
}

/** The layers as one picture, once it is there. */
function usePawnComposite(layers: readonly PawnLayer[]): string | null | undefined {
  const key = combatPawnCompositeKey(layers, resolution);
  const [made, setMade] = useState<{ readonly key: string; readonly url: string | null }>();
  useEffect(() => {
    let isCurrent = true;
    void getCombatPawnComposite(layers, resolution, maxEntries).then((url) => {
      if (isCurrent) setMade((known) => (known?.key === key ? known : { key, url }));
    });
    return () => {
      isCurrent = false;
    };
  }, [key, layers]);
  return made?.key === key ? made.url : readyPawnComposite(key);
}
