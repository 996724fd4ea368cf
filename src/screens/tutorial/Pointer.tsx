import { useEffect, useState } from 'react';

const lookAgainMs = 150;

/** A ring around the next key on the way, wherever this window has put it. */
export function Pointer({ names }: { readonly names: readonly string[] }) {
  const [place, setPlace] = useState('');
  useEffect(() => {
    const timer = setInterval(() => setPlace(placeOf(findNext(names))), lookAgainMs);
    return () => clearInterval(timer);
  }, [names]);
  const [left, top, width, height] = place.split(' ').map(Number);
  return place && <div className="tutorial-pointer" aria-hidden="true" style={{ left, top, width, height }} />;
}

/** Of all keys on the way the last that is in view; none where it has led already. */
function findNext(names: readonly string[]): Element | undefined {
  const keys = [...document.querySelectorAll('.screen button:enabled:not([aria-disabled=true])')].filter(isInView);
  const places = [...document.querySelectorAll('.screen :is(h1, [aria-selected=true])')].filter(isInView).map(written);
  for (const name of names.toReversed()) {
    const key = keys.find((each) => written(each).includes(name));
    if (places.includes(name)) return undefined;
    if (key) return key;
  }
  return undefined;
}

/** Some titles are spaced out. */
const written = (element: Element): string => element.textContent.replace(/\s/g, '');

function isInView(element: Element): boolean {
  const { left, top, right, bottom } = element.getBoundingClientRect();
  return right > left && bottom > 0 && top < window.innerHeight && right > 0 && left < window.innerWidth;
}

/** As text, so that nothing is drawn anew while it stands still. */
function placeOf(key: Element | undefined): string {
  if (!key) return '';
  const { left, top, width, height } = key.getBoundingClientRect();
  return [left, top, width, height].map(Math.round).join(' ');
}
