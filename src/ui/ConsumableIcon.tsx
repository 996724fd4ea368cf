import { statusIconPaths } from '../data/statusIcons';
import { rem } from './rem';

interface Props {
  /** The id of a wound or another state, as in the table of status icons. */
  readonly templateId: string;
  readonly name: string;
  readonly size?: number;
  readonly className?: string;
}

/** The icon of a wound or another state, shown beside its name. */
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
