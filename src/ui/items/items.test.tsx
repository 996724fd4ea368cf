/*
 * Checks the item components through the markup they render, without a browser. No event is ever
 * fired: handlers are passed because their presence changes what is drawn. Templates from the real
 * catalogue serve as items, with single fields replaced for the case at hand.
 */
import { renderToStaticMarkup } from 'react-dom/server';
import { describe, expect, it, test } from 'vitest';
import { equipmentSpriteByItemId } from '../../data/equipmentSprites';
import { itemIconSpriteById } from '../../data/itemIcons';
import { equipmentTemplatesById, materialItems } from '../../data/items/catalogue';
import type { ItemInstance, PendingReforge } from '../../data/items/types';
import { EquipmentSlotButton } from './EquipmentSlotButton';
import { ItemDetailCard } from './ItemDetailCard';
import { itemIconAssetPath, itemIconScale } from './itemPictures';
import { StatBar } from './StatBar';

/**
 * Each tag becomes a space, so words from neighbouring elements stay apart. That is why a label
 * and its value are expected with a space between them.
 */
const textOf = (markup: string) =>
  markup
    .replace(/<[^>]+>/g, ' ')
    .replace(/\s+/g, ' ')
    .trim();
const shown = (element: React.ReactElement) => textOf(renderToStaticMarkup(element));
/**
 * The `!` hides a missing id from the type checker; a renamed template would come back as
 * undefined and fail later.
 */
const template = (id: string): ItemInstance => equipmentTemplatesById.get(id)!;
const cloth = template('a_cloth');
/**
 * Any shield will do, so the tests don't depend on a certain id in the catalogue.
 */
const shield = [...equipmentTemplatesById.values()].find(({ type }) => type === 'SHIELD')!;
const sword = [...equipmentTemplatesById.values()].find(({ type, range }) => type === 'WEAPON' && range === 1)!;

test('an item finds its picture under any of its ids', () => {
  const clothPicture = equipmentSpriteByItemId.get('a_cloth')!.assetPath;
  // The known id stands at the start, in the middle and at the end. Splitting at characters
  // outside words leaves `a_cloth` whole, as the underscore belongs to a word.
  const ids = ['a_cloth-1718000000000-x7f', 'loot:a_cloth:3', 'm1-armor-a_cloth'];
  expect(ids.map((id) => itemIconAssetPath({ ...cloth, id, templateId: undefined }))).toEqual(ids.map(() => clothPicture));
  // Here the known id is just a part of a longer word, which must not count as a match.
  expect(itemIconAssetPath({ ...cloth, id: 'xa_cloth', templateId: undefined })).toBeUndefined();

  const material = materialItems[0]!;
  const icon = itemIconSpriteById.get(material.id)!;
  // A material has no scale among those for worn gear, so the one from the table of icons must
  // come through.
  expect([itemIconAssetPath(material), itemIconScale(material)]).toEqual([icon.assetPath, icon.scale]);
});

describe('a slot for gear', () => {
  // Both handlers are always given, so a disabled button can have no other cause than the lock.
  const state = (item: ItemInstance | undefined, locked = false) =>
    renderToStaticMarkup(<EquipmentSlotButton label="副手" item={item} locked={locked} onClick={() => {}} onDrop={() => {}} />);

  it('says what is in it, and is locked while the other hand’s weapon needs both hands', () => {
    expect(state(undefined)).toContain('副手：空');
    expect(textOf(state(undefined))).toBe('— 副手 —');
    const locked = state(undefined, true);
    // The visible text is short, while the reason for the lock is in the accessible label.
    // `textOf` drops attributes, so that label is looked for in the raw markup.
    expect([textOf(locked), locked.includes('disabled=""'), locked.includes('双手武器占用')]).toEqual(['双手武器', true, true]);
  });

  // 61 and 60 lie on both sides of the upper limit, and 30 is the highest value that counts as
  // bad. A maximum of 1 means an item without wear, so no mark is expected.
  it.each([
    [61, 100, 'good'],
    [60, 100, 'worn'],
    [30, 100, 'bad'],
    [1, 1, undefined],
  ])('shows how worn %i of %i is', (durability, maxDurability, wear) => {
    // Without a mark the pattern finds nothing, and `?.` turns that into the undefined of the last
    // row.
    expect(/data-wear="(\w+)"/.exec(state({ ...cloth, durability, maxDurability }))?.[1]).toBe(wear);
  });
});

describe('the card of an item', () => {
  it('names the fatigue of a shield and of a weapon differently', () => {
    // The same field is a loss of maximum stamina on a shield and a cost of skills on a weapon,
    // hence the opposite signs.
    expect(shown(<ItemDetailCard item={{ ...shield, fatigueCost: 8 }} />)).toContain('最大体力： -8');
    expect(shown(<ItemDetailCard item={{ ...sword, fatigueCost: 8 }} />)).toContain('技能体耗： +8');
  });

  it('shows the number and the total value of a stack', () => {
    // The value in the catalogue is for one piece, so the card has to multiply it by 5.
    const pile = { ...materialItems[0]!, stackCount: 5 };
    const card = shown(<ItemDetailCard item={pile} />);
    expect(card).toContain(`${pile.name} x5`);
    expect(card).toContain(`价值 ${pile.value * 5}`);
  });

  it('shows an item with an unfinished reforging as locked, and can leave out its hint', () => {
    // An empty object is enough, as the mere presence of an unfinished reforging locks the item.
    // The handler is needed for the lock button to appear at all.
    const card = shown(
      <ItemDetailCard
        item={{ ...sword, pendingReforge: {} as PendingReforge }}
        onToggleLock={() => {}}
        interactionHint={false}
      />,
    );
    expect(card).toContain('已锁');
    expect(card).not.toContain('点一次装备看详情');
  });

  it('invites to fill an empty socket only where that is possible', () => {
    // Both sockets are there but hold null, so the only difference between the two renderings is
    // the click handler.
    const item = { ...sword, socketCount: 2, socketedGems: [null, null] };
    expect(shown(<ItemDetailCard item={item} />)).not.toContain('点击镶嵌');
    expect(shown(<ItemDetailCard item={item} onGemSocketClick={() => {}} />)).toContain('槽位 2 · 空 点击镶嵌');
  });
});

test('a stat shows its value with all temporary changes, and their sum', () => {
  const adjustments = [
    { label: '战旗', value: 5 },
    { label: '伤病', value: -8 },
  ];
  const markup = renderToStaticMarkup(<StatBar label="胆识" val={40} maxPossible={50} adjustments={adjustments} />);
  // 40 + 5 - 8 is 37, and the changes alone make -3. No stars and no question mark appear, as
  // neither talent nor description is given.
  expect(textOf(markup)).toBe('胆识 37 -3');
  expect(markup).toContain('title="战旗 +5 / 伤病 -8"');
  // 37 of 50: the bar follows the changed value and not the base of 40, which would give 0.8.
  expect(markup).toContain('--v:0.74');
});
