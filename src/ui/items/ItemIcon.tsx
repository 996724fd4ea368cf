import './items.css';
import { type CSSProperties, useState } from 'react';
import { gemMaterialsById, gemsById } from '../../crafting/gems';
import type { ItemInstance } from '../../data/items/types';
import { itemIconAssetPath, itemIconPose } from './itemPictures';

interface PictureProps {
  readonly path: string | undefined;
  readonly className?: string;
  readonly style?: CSSProperties;
}

/** A picture that stands beside its name. One that can't be loaded is left out until `path` changes. */
function Picture({ path, className, style }: PictureProps) {
  const [failedPath, setFailedPath] = useState<string>();
  if (!path || path === failedPath) return null;
  return (
    <img
      src={path}
      alt=""
      aria-hidden="true"
      draggable={false}
      decoding="async"
      className={className}
      style={style}
      onError={() => setFailedPath(path)}
    />
  );
}

interface ItemIconProps {
  readonly item: ItemInstance;
  /** For the size and place of the box. What reaches out of it is cut off. */
  readonly className?: string;
  readonly iconScaleMultiplier?: number;
  readonly imageClassName?: string;
}

/** An item's picture, moved so that its visible part lies in the middle of the box. */
export function ItemIcon({ item, className = '', iconScaleMultiplier = 1, imageClassName = '' }: ItemIconProps) {
  const path = itemIconAssetPath(item);
  if (!path) return null;
  const { turn, scale, x, y } = itemIconPose(item, iconScaleMultiplier);
  return (
    <span className={`item-icon ${className}`}>
      <Picture
        path={path}
        className={imageClassName}
        style={{ transform: `rotate(${turn}deg) scale(${scale}) translate(${x}%, ${y}%)` }}
      />
    </span>
  );
}

interface GemMaterialIconProps {
  readonly gemId?: string;
  readonly materialId?: string;
  readonly className?: string;
  readonly style?: CSSProperties;
}

/** The picture of a gem, or of a material for gems. */
export function GemMaterialIcon({ gemId, materialId, className = '', style }: GemMaterialIconProps) {
  const shown = gemId ? gemsById.get(gemId) : gemMaterialsById.get(materialId ?? '');
  return <Picture path={shown?.assetPath} className={`gem-icon ${className}`} style={style} />;
}
