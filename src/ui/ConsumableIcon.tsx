import { statusIconPaths } from '../data/statusIcons';
import { rem } from './rem';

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
  const square = { width: rem(size), height: rem(size) };
  return path ? (
    <img src={path} alt="" title={name} className={className} style={square} draggable={false} />
  ) : (
    <span title={name} aria-hidden="true" className={className} style={{ ...square, fontSize: rem(size - 2) }}>
      🩹
    </span>
  );
}
