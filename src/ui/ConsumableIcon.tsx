import { statusIconPaths } from '../data/statusIcons';

interface Props {
  /** A wound's template, or a state of the fight. */
  readonly templateId: string;
  readonly name: string;
  readonly size?: number;
  readonly className?: string;
}

/** What ails somebody, beside the words for it. */
export function ConsumableIcon({ templateId, name, size = 18, className }: Props) {
  const path = statusIconPaths.get(templateId);
  return path ? (
    <img src={path} alt="" title={name} width={size} height={size} className={className} draggable={false} />
  ) : (
    <span title={name} aria-hidden="true" className={className} style={{ width: size, height: size, fontSize: size - 2 }}>
      🩹
    </span>
  );
}
