import { useEffect, useState } from 'react';

const lookAgainMs = 150;

/** A ring around the next button that the player needs for his step, wherever it stands in this window. */
export function Pointer({ names }: { readonly names: readonly string[] }) {
  const [place, setPlace] = useState('');
  useEffect(() => {
    const timer = setInterval(() => setPlace(placeOf(findNext(names))), lookAgainMs);
    return () => clearInterval(timer);
  }, [names]);
  const [left, top, width, height] = place.split(' ').map(Number);
  return place && <div className="tutorial-pointer" aria-hidden="true" style={{ left, top, width, height }} />;
}

/** Of the named buttons, which lead from one to the next, the last that is in view. None when the place to which it leads is open. */
function findNext(names: readonly string[]): Element | undefined {
  const buttons = [...document.querySelectorAll('.screen button:enabled:not([aria-disabled=true])')].filter(isInView);
  const places = [...document.querySelectorAll('.screen :is(h1, [aria-selected=true])')].filter(isInView).map(written);
  for (const name of names.toReversed()) {
    const button = buttons.find((each) => written(each).includes(name));
    if (places.includes(name)) return undefined;
    if (button) return button;
  }
  return undefined;
}

/** Without spaces, which some titles have between their characters. */
const written = (element: Element): string => element.textContent.replace(/\s/g, '');

function isInView(element: Element): boolean {
  const { left, top, right, bottom } = element.getBoundingClientRect();
  return right > left && bottom > 0 && top < window.innerHeight && right > 0 && left < window.innerWidth;
}

/** As text, so that an unchanged place isn't rendered again. */
function placeOf(button: Element | undefined): string {
  if (!button) return '';
  const { left, top, width, height } = button.getBoundingClientRect();
  return [left, top, width, height].map(Math.round).join(' ');
}
