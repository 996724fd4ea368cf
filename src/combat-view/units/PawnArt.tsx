import './pawns.css';
import { useEffect, useState, type CSSProperties } from 'react';
import { readyPawnComposite, type PawnCut } from './pawnComposite';
import type { PawnLayer } from './pawnLayers';
import { paintingKey, paintPawn, type PawnPainting } from './pawnPaintings';

interface Props {
  readonly layers: readonly PawnLayer[];
  /** What of the canvas fills the box. The rest of the figure lies around it. */
  readonly shown: PawnCut;
  /** Without it the layers are shown one by one: with all their pixels, but too slow for many figures. */
  readonly painting?: PawnPainting;
  readonly style?: CSSProperties;
}

/**
 * Where a square of the canvas lies within another one. These are sizes, not transforms: some browsers would paint a small picture and
 * enlarge it.
 */
const placeWithin = (outer: PawnCut, { left, top, side }: PawnCut): CSSProperties => ({
  left: percent((left - outer.left) / outer.side),
  top: percent((top - outer.top) / outer.side),
  width: percent(side / outer.side),
  height: percent(side / outer.side),
});
const percent = (share: number): string => `${share * 100}%`;

const placeOf = ({ offsetX, offsetY, scale }: PawnLayer): PawnCut => ({
  left: (1 - scale) / 2 + offsetX / 512,
  top: (1 - scale) / 2 + offsetY / 512,
  side: scale,
});

/** A person's layers in a box: one by one, or as one picture as soon as that is there. */
export function PawnArt({ layers, shown, painting, style }: Props) {
  const composite = usePawnComposite(layers, painting);
  return (
    <div className="pawn-art" data-combat-pawn-render-mode={composite ? 'composite' : 'layers'} style={style}>
      {composite ? (
        <img src={composite} alt="" draggable={false} decoding="sync" style={placeWithin(shown, painting!.cut)} />
      ) : (
        layers.map((layer) => (
          <img key={layer.id} src={layer.assetPath} alt="" draggable={false} style={placeWithin(shown, placeOf(layer))} />
        ))
      )}
    </div>
  );
}

/** The layers as one picture, once it is there. */
function usePawnComposite(layers: readonly PawnLayer[], painting: PawnPainting | undefined): string | null | undefined {
  const key = painting && paintingKey(layers, painting);
  const [made, setMade] = useState<{ readonly key: string; readonly url: string | null }>();
  useEffect(() => {
    if (!key || !painting) return undefined;
    let isCurrent = true;
    void paintPawn(layers, painting).then((url) => {
      if (isCurrent) setMade((known) => (known?.key === key ? known : { key, url }));
    });
    return () => {
      isCurrent = false;
    };
  }, [key, layers, painting]);
  if (!key) return undefined;
  return made?.key === key ? made.url : readyPawnComposite(key);
}
