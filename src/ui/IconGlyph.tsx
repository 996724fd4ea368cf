import type { CSSProperties } from 'react';
import { isPackageFile } from '../data/packageFiles';
import { rem } from './rem';

interface Props {
  readonly icon: string;
  /** In pixels, where letters have their ordinary size; it grows with them. */
  readonly size: number;
}

/** A picture of the package, or a sign written as text. Always beside a word that says the same. */
export function IconGlyph({ icon, size }: Props) {
  const style = { '--icon-glyph': rem(size) } as CSSProperties;
  if (!isPackageFile(icon))
    return (
      <span className="icon-glyph" aria-hidden="true" style={style}>
        {icon}
      </span>
    );
  return (
    <img
      className="icon-glyph"
      src={icon}
      alt=""
      aria-hidden="true"
      width={size}
      height={size}
      decoding="async"
      draggable={false}
      style={style}
    />
  );
}
