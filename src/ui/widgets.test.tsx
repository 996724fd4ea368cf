/*
 * Renders small widgets to static markup, without a browser page, and compares their text and
 * attributes with what the data tables hold. One test reads the style sheets as plain text
 * instead, because a missing icon rule would leave no trace in the markup.
 */
import { readFileSync } from 'node:fs';
import { renderToStaticMarkup } from 'react-dom/server';
import { expect, test } from 'vitest';
import { rosterMarksById } from '../data/rosterMarks';
import { traitsById } from '../data/traits';
import { ResourceAmount } from './ResourceIcon';
import type { ResourceId } from './resources';
import { RosterMarkBadge } from './RosterMarkBadge';
import { WholeWords } from './WholeWords';

const textOf = (markup: string) => markup.replace(/<[^>]+>/g, '');

test('an amount says its name once: in words or in the picture', () => {
  const labelled = renderToStaticMarkup(
    <ResourceAmount id="gold" showLabel>
      {120}
    </ResourceAmount>,
  );
  const bare = renderToStaticMarkup(<ResourceAmount id="gold">{120}</ResourceAmount>);
  expect([textOf(labelled), textOf(bare)]).toEqual(['金钱 120', '120']);
  expect([labelled.includes('alt="金钱"'), bare.includes('alt="金钱"')]).toEqual([false, true]);
  // The cast gets an unknown id past the type check: it must render nothing rather than throw.
  expect(renderToStaticMarkup(<ResourceAmount id={'wood' as ResourceId}>{1}</ResourceAmount>)).toBe('');
});

test('the mark for none shows only in the picker', () => {
  const none = rosterMarksById.get('none');
  expect(renderToStaticMarkup(<RosterMarkBadge mark={none} />)).toBe('');
  expect(renderToStaticMarkup(<RosterMarkBadge mark={none} showNone />)).toContain('title="无"');
  expect(renderToStaticMarkup(<RosterMarkBadge mark={rosterMarksById.get('melee')} />)).toContain('近战');
});

test('every trait has its sign', () => {
  // The paths are relative to the working directory, so the tests must run from the project's
  // root.
  const drawn = ['paint', 'traits'].map((file) => readFileSync(`src/ui/style/${file}.css`, 'utf8')).join('');
  // The search is literal: a rule counts only if its selector ends in the icon's class, one space
  // and the brace.
  const bare = [...traitsById.values()].filter(({ icon }) => !drawn.includes(`.i-${icon} {`));
  expect(bare.map(({ name }) => name)).toEqual([]);
});

test('a line may end between words, not within one, and the text stays the same', () => {
  const text = '市集购买价格 +10%，离开据点';
  const markup = renderToStaticMarkup(<WholeWords>{text}</WholeWords>);
  expect(textOf(markup)).toBe(text);
  // Punctuation and signs stay outside the word spans, so `+10%，` contributes only `10`.
  expect(Array.from(markup.matchAll(/"word">([^<]+)/g), ([, word]) => word)).toEqual('市集 购买 价格 10 离开 据点'.split(' '));
});
