import { isPackageFile } from '../data/packageFiles';

/** A picture of the package, or a sign written as text. Always beside a word that says the same. */
export function IconGlyph({ icon, size }: { readonly icon: string; readonly size: number }) {
  if (!isPackageFile(icon))
    return (
      <span aria-hidden="true" style={{ fontSize: size }}>
        {icon}
      </span>
    );
  return (
    <img
      src={icon}
      alt=""
      aria-hidden="true"
      width={size}
      height={size}
      decoding="async"
      draggable={false}
      style={{ pointerEvents: 'none' }}
    />
  );
}
