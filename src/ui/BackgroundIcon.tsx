import { getBackground, type BackgroundBearer } from '../data/backgrounds';
import { uiConfig } from '../data/uiConfig';
import { IconGlyph } from './IconGlyph';

/** The icon of what a person was before he joined, such as a farmer or a hunter. */
export function BackgroundIcon({ person }: { readonly person: BackgroundBearer }) {
  const background = getBackground(person);
  return (
    <span className="background-icon" title={background?.name ?? person.background}>
      <IconGlyph icon={background?.iconAssetPath || background?.icon || '?'} size={uiConfig.backgroundIconSizePx} />
    </span>
  );
}
