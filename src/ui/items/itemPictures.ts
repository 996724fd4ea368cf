import { instanceSuffix, equipmentSpriteByItemId } from '../../data/equipmentSprites';
import { itemIconSpriteById, spriteTrimByAssetPath } from '../../data/itemIcons';
import type { ItemInstance, ItemType } from '../../data/items/types';
import { remembered } from '../../data/remember';

const knownIds: ReadonlySet<string> = new Set(
  [...equipmentSpriteByItemId.keys(), ...itemIconSpriteById.keys()].filter((id) => !id.includes(':')),
);

/** The longest id of a picture that stands as a word of its own in this text: "loot-a_cloth-3" holds "a_cloth". */
const idInside = (text: string): string | undefined =>
  text
    .split(/\W+/)
    .filter((word) => knownIds.has(word))
    .sort((a, b) => b.length - a.length)[0];

/** Under which ids a picture of the item may be found, the best first. */
function pictureIds({ templateId, blueprintId, tradeGoodId, id }: ItemInstance): string[] {
  const own = [templateId, blueprintId, tradeGoodId, id, id.replace(instanceSuffix, '')].filter((own) => own !== undefined);
  return [...own, ...own.flatMap((own) => idInside(own) ?? [])];
}

interface ItemPicture {
  readonly assetPath?: string;
  /** The scale that the table of icons gives it. */
  readonly scale: number;
}

/** Remembered for each item, because lists show the same ones again and again. */
const pictureOf = remembered((item: ItemInstance): ItemPicture => {
  const ids = pictureIds(item);
  const icon = ids.map((id) => itemIconSpriteById.get(id)).find((icon) => icon?.itemType === item.type);
  if (icon) return icon;
  const assetPath = ids.map((id) => equipmentSpriteByItemId.get(id)?.assetPath).find(Boolean);
  return { assetPath, scale: 1 };
});

/** Pictures of gear are made for the figures in battle: they are small in their frame, so icons enlarge them. */
const wornScales: Partial<Record<ItemType, number>> = { WEAPON: 1.3, SHIELD: 1.495, HELMET: 1.32, ARMOR: 1.1 };

export const itemIconAssetPath = (item: ItemInstance): string | undefined => pictureOf(item).assetPath;
export const itemIconScale = (item: ItemInstance): number => wornScales[item.type] ?? pictureOf(item).scale;

export interface IconPose {
  /** In degrees. */
  readonly turn: number;
  readonly scale: number;
  /** Moves the visible part to the middle, in percent of the picture's side. */
  readonly x: number;
  readonly y: number;
}

/** A weapon at least this many times as long as wide is turned by `slant` degrees: upright, the tile's labels would cover both ends. */
const slimness = 1.5;
const slant = 42;
/** A turned weapon has more room, so it is enlarged. */
const growth = 1.15;
const pictureSide = 512;

export function itemIconPose(item: ItemInstance, multiplier = 1): IconPose {
  const scale = itemIconScale(item) * multiplier;
  const trim = spriteTrimByAssetPath.get(itemIconAssetPath(item) ?? '');
  if (!trim) return { turn: 0, scale, x: 0, y: 0 };
  const { translateX: x, translateY: y, visibleWidth: width, visibleHeight: height } = trim;
  if (item.type !== 'WEAPON' || height < slimness * width) return { turn: 0, scale, x, y };
  const angle = (slant * Math.PI) / 180;
  const reach = height * Math.cos(angle) + width * Math.sin(angle);
  return { turn: slant, scale: Math.min(scale * growth, pictureSide / reach), x, y };
}
