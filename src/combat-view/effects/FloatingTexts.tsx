/*
 * Shows the battle's floating texts above their hexes. React renders a group element with its
 * entries whenever the list in the store changes; from then on a frame loop writes each group's
 * position straight into its style, without rendering again. The rise or fade of an entry is an
 * animation on the inner element, so it never competes with the transform of the group around it.
 * Start times are compared with `performance.now()` and have to come from the same clock.
 */
import './effects.css';
import { type CSSProperties, type RefCallback, useEffect, useLayoutEffect, useRef } from 'react';
import { useStore } from 'zustand';
import { hexKey } from '../../combat/rules/hex';
import { clamp } from '../../data/numbers';
import { useBattleUi, useBattleView } from '../useBattle';
import { animateElement } from './animateElement';
import { resolveFloatingTextAnchor } from './textAnchor';
import {
  type CombatTextStyle,
  combatTextSettings as settings,
  type FloatingTextEntry,
  type FloatingTextGroup,
  isGearText,
  isMainText,
  placeTextGroup,
  reachOf,
  totalMs,
} from './textGroups';

/**
 * Eight hard shadows around the glyph make the outline; the pair 0, 0 is dropped because it would
 * lie right behind the text. With `outlinePx` at 2 the first is `-2px -2px` and the last `2px
 * 2px`.
 */
const outline = [-1, 0, 1]
  .flatMap((x) => [-1, 0, 1].map((y) => [x, y] as const))
  .filter(([x, y]) => x !== 0 || y !== 0)
  .map(([x, y]) => `${x * settings.outlinePx}px ${y * settings.outlinePx}px ${settings.outlineColor}`);

const look = {
  zIndex: settings.layerZIndex,
  fontFamily: `"${settings.fontFamily}", serif`,
  textShadow: [...outline, `0 2px ${settings.shadowBlurPx}px ${settings.shadowColor}`].join(', '),
  '--ink': `url("${settings.inkAsset}")`,
  '--ink-width': `${settings.inkWidthPercent}%`,
  '--ink-height': `${settings.inkHeightPercent}%`,
  '--row-gap': `${settings.rowGapPx}px`,
  '--column-gap': `${settings.columnGapPx}px`,
} as CSSProperties;

/** Numbers and words that rise over the board. */
export function FloatingTexts() {
  const view = useBattleView();
  const groups = useStore(view.presentation.texts);
  const scale = useBattleUi(({ layout }) => clamp(layout.compactFontScale, settings.minFontScale, settings.maxFontScale));
  const elements = useRef(new Map<number, HTMLElement>());
  /** How far each group in an upper lane stands above the lower one: the height of the tallest group that has been under it. */
  const laneHeights = useRef(new Map<number, number>());

  // Joins the frame loop anew when the groups or the scale change, because the callback closes
  // over both. With no groups it joins nothing and forgets the lane heights; `clear()` returns
  // undefined, so React gets no clean-up to call.
  useEffect(() => {
    if (groups.length === 0) return laneHeights.current.clear();
    // `offsetHeight` ignores CSS transforms, so the scale that `writePlace` applies has to be
    // multiplied in here; the width below is treated in the same way.
    const heightOf = ({ id }: FloatingTextGroup): number => (elements.current.get(id)?.offsetHeight ?? 0) * scale;
    // The height is kept for the upper group's id and can only grow. If the lower group was 40
    // high and disappears, the upper one still stands at 40 instead of dropping; if one of 55
    // takes its place, it moves up to 55.
    const laneHeightOf = (here: readonly FloatingTextGroup[]): number => {
      const upper = here.find(({ lane }) => lane > 0);
      if (!upper) return 0;
      const lower = here.find(({ lane }) => lane === 0);
      const tallest = Math.max(laneHeights.current.get(upper.id) ?? 0, lower ? heightOf(lower) : 0);
      laneHeights.current.set(upper.id, tallest);
      return tallest;
    };
    const loop = view.frames.join(() => {
      const now = performance.now();
      const shown = groups.filter(({ startAt }) => startAt <= now);
      const anchors = new Map(shown.map(({ x, y }) => [hexKey({ q: x, r: y }), resolveFloatingTextAnchor(view, { q: x, r: y })]));
      // everything is measured before anything is moved, so that the page lays itself out only once
      const places = groups.map((group) => {
        const element = elements.current.get(group.id);
        const anchor = anchors.get(hexKey({ q: group.x, r: group.y }));
        // A group that hasn't started, or whose hex has no anchor, gets no place and is hidden. It
        // keeps its box in the layout, so its size can be measured in the very frame in which it
        // appears.
        if (!element || !anchor || !shown.includes(group)) return { element, place: undefined };
        const here = shown.filter(({ x, y }) => x === group.x && y === group.y);
        const laneHeight = laneHeightOf(here);
        // The largest reach of all groups on the hex is used for each of them, so they are placed
        // by the same limits.
        const reach = Math.max(...here.map((other) => reachOf(other, heightOf(other), laneHeight, scale)));
        return { element, place: placeTextGroup(group, anchor, element.offsetWidth * scale, { reach, laneHeight }) };
      });
      for (const { element, place } of places) if (element) writePlace(element, place, scale);
      return true;
    });
    return loop.leave;
  }, [view, groups, scale]);

  return (
    <div className="floating-texts" data-testid="combat-floating-text-layer" aria-hidden="true" style={look}>
      {groups.map((group) => (
        <TextGroup
          key={group.id}
          group={group}
          register={(element) => {
            // React calls this with null when the group goes away, and also between renders, as
            // the function is a new one each time. The old one deletes the entry and the new one
            // sets it again, so the map holds mounted elements only.
            if (element) elements.current.set(group.id, element);
            else elements.current.delete(group.id);
          }}
        />
      ))}
    </div>
  );
}

/**
 * Styles are written only when they differ. The transform works from right to left: the group is
 * shifted by half its width and its full height, then scaled, then moved, so `x` and `y` are not
 * scaled themselves. A hidden group keeps its last transform.
 */
function writePlace(element: HTMLElement, place: { readonly x: number; readonly y: number } | undefined, scale: number): void {
  const visibility = place ? 'visible' : 'hidden';
  if (element.style.visibility !== visibility) element.style.visibility = visibility;
  if (!place) return;
  const transform = `translate(${place.x}px, ${place.y}px) scale(${scale}) translate(-50%, -100%)`;
  if (element.style.transform !== transform) element.style.transform = transform;
}

interface GroupProps {
  readonly group: FloatingTextGroup;
  readonly register: RefCallback<HTMLElement>;
}

/** Numbers with what the gear lost beside them; words below. */
function TextGroup({ group, register }: GroupProps) {
  const { id, startAt, entries } = group;
  const main = entries.filter(isMainText);
  const gear = entries.filter(isGearText);
  // Whatever is neither main nor gear text ends up here, so an entry of a new kind is still shown.
  const words = entries.filter((entry) => !isMainText(entry) && !isGearText(entry));
  const show = (entry: FloatingTextEntry) => <TextEntry key={entry.id} entry={entry} startAt={startAt} />;
  return (
    <div ref={register} className="text-group" data-combat-text-group={id} style={{ maxWidth: settings.maxWidthPx }}>
      {main.length + gear.length > 0 && (
        <div className="text-impact">
          {main.length > 0 && <div>{main.map(show)}</div>}
          {gear.length > 0 && <div>{gear.map(show)}</div>}
        </div>
      )}
      {words.length > 0 && <div className="text-words">{words.map(show)}</div>}
    </div>
  );
}

function TextEntry({ entry, startAt }: { readonly entry: FloatingTextEntry; readonly startAt: number }) {
  const view = useBattleView();
  const element = useRef<HTMLDivElement>(null);
  const { delayMs, style } = entry;

  // A layout effect runs before the browser paints, so the first pose, with opacity 0, is in force
  // before the text could flash up. The delay is counted from `startAt`: with a start at 1000, a
  // delay of 50 and the clock at 1100 it is -50, and the animation joins in 50 ms after its
  // beginning. A later run of the effect therefore picks up at the right moment.
  useLayoutEffect(() => {
    const isFade = view.isReducedMotion();
    return animateElement(view, element.current, isFade ? fadePoses(style) : risePoses(style), {
      durationMs: totalMs(style),
      delayMs: startAt + delayMs - performance.now(),
      holds: true,
      isFade,
    });
  }, [view, startAt, delayMs, style]);

  const fontSize = style.fontSizePx * entry.sizeScale;
  // For a critical hit the ink moves from the whole entry to its label. `|| undefined` matters in
  // both places: React omits a `data-` attribute that is undefined but would write out `false`.
  const isCritical = style.id === 'critical';
  const label = style.label && (
    <small
      data-ink={isCritical || undefined}
      style={isCritical ? { fontSize: settings.labelFontPx, color: settings.criticalLabelColor } : undefined}
    >
      {style.label}
    </small>
  );
  return (
    <div
      ref={element}
      className="text-entry"
      data-combat-text-kind={style.id}
      data-ink={(style.ink && !isCritical) || undefined}
      style={{ fontSize, color: entry.color }}
    >
      {label}
      <span>{entry.text}</span>
    </div>
  );
}

/**
 * A positive `rise` goes up, hence the minus: y grows downwards on the page.
 */
const pose = (offset: number, opacity: number, rise: number, scale: number, drift = 0): Keyframe => ({
  offset,
  opacity,
  transform: `translate(${drift}px, ${-rise}px) scale(${scale})`,
});

/**
 * With a total of 1000, enter 100, settle 100 and exit 200, the offsets are 0, 0.1, 0.2, 0.8 and
 * 1. They must not decrease, or `animate` throws. A `risePx` of 40 gives heights of 0, 4, 6, 10
 * and 40, so most of the climb, and all of the drift, falls into the exit.
 */
function risePoses(style: CombatTextStyle): Keyframe[] {
  const { enterMs, settleMs, exitMs, startScale, peakScale, risePx, driftPx } = style;
  const total = totalMs(style);
  return [
    pose(0, 0, 0, startScale),
    pose(enterMs / total, 1, 0.1 * risePx, peakScale),
    pose((enterMs + settleMs) / total, 1, 0.15 * risePx, 1),
    pose(1 - exitMs / total, 1, 0.25 * risePx, 1),
    pose(1, 0, risePx, 1, driftPx),
  ];
}

/**
 * Has no transform, which is what lets the caller pass `isFade`; without that flag
 * `animateElement` would play nothing under reduced motion.
 */
function fadePoses(style: CombatTextStyle): Keyframe[] {
  const total = totalMs(style);
  return [
    { offset: 0, opacity: 0 },
    { offset: style.enterMs / total, opacity: 1 },
    { offset: 1 - style.exitMs / total, opacity: 1 },
    { offset: 1, opacity: 0 },
  ];
}
