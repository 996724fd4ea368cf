import type { ReactNode } from 'react';
import { resourceIcons, type ResourceId } from './resources';

interface IconProps {
  readonly id: ResourceId;
  /** Set when its name stands beside it. */
  readonly decorative?: boolean;
  readonly className?: string;
}

/** The picture of one of the band's five resources. */
export function ResourceIcon({ id, decorative = false, className = '' }: IconProps) {
  const resource = resourceIcons.get(id);
  if (!resource) return null;
  return (
    <img
      className={`resource-icon ${className}`}
      src={resource.assetPath}
      alt={decorative ? '' : resource.label}
      aria-hidden={decorative || undefined}
      title={resource.label}
      draggable={false}
    />
  );
}

interface AmountProps {
  readonly id: ResourceId;
  readonly showLabel?: boolean;
  /** Instead of the resource's own name. */
  readonly label?: string;
  readonly className?: string;
  readonly children: ReactNode;
}

/** `<ResourceAmount id="gold" showLabel>{party.gold}</ResourceAmount>`: the picture, its name if wanted, and how much. */
export function ResourceAmount({ id, showLabel = false, label, className = '', children }: AmountProps) {
  const resource = resourceIcons.get(id);
  if (!resource) return null;
  return (
    <span className={`resource-amount ${className}`}>
      <ResourceIcon id={id} decorative={showLabel} />
      {showLabel && <span className="label">{label ?? resource.label} </span>}
      <b className="num">{children}</b>
    </span>
  );
}
