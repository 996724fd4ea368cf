import { number, readTable, text, type RecordOf } from './table/schema';

const iconSchema = { itemId: text(), itemType: text(), assetPath: text(), scale: number(1) };
const trimSchema = {
  assetPath: text(),
  translateX: number(),
  translateY: number(),
  visibleWidth: number(),
  visibleHeight: number(),
};

export type ItemIconSprite = RecordOf<typeof iconSchema>;
/** What is visible of a picture, in its pixels, and the shift, in percent of its side, that brings that to its middle. */
export type SpriteTrim = RecordOf<typeof trimSchema>;

/** Pictures of things that nobody wears; what is worn shows its picture from the pawn. */
export const itemIconSpriteById: ReadonlyMap<string, ItemIconSprite> = new Map(
  readTable('item_icons', iconSchema, ['itemId', 'assetPath']).map((icon) => [icon.itemId, icon]),
);
export const spriteTrimByAssetPath: ReadonlyMap<string, SpriteTrim> = new Map(
  readTable('sprite_trims', trimSchema, ['assetPath']).map((trim) => [trim.assetPath, trim]),
);
