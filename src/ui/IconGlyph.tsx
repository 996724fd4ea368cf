import type { CSSProperties } from 'react';
import { isPackageFile } from '../data/packageFiles';
import { rem } from './rem';

interface Props {
  readonly icon: string;
  /** In pixels at the ordinary size of letters; it grows with them. */
  readonly size: number;
}

/** An icon: the path of a picture, or a character. Assistive technology doesn't read it, so a word must stand beside it. */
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
