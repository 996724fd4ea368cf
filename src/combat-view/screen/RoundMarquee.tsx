/*
 * Shows the number of a new round for a set time. The banner stands while the battle's round is
 * ahead of the last one `seen`, and a timer then brings `seen` up to it.
 */
import { type CSSProperties, useEffect, useState } from 'react';
import { uiConfig } from '../../data/uiConfig';
import { useBattle } from '../useBattle';

/**
 * An empty text in the settings falls back to the built-in one. Round 3 gives 第3回合.
 */
const roundMarqueeText = (round: number): string =>
  (uiConfig.combatRoundMarqueeText || '第{round}回合').replaceAll('{round}', String(round));

const look = {
  '--yl-round-marquee-duration': `${uiConfig.combatRoundMarqueeDurationMs}ms`,
  '--yl-round-marquee-top': `${uiConfig.combatRoundMarqueeTopPct}%`,
  '--yl-round-marquee-width': `${uiConfig.combatRoundMarqueeWidthPct}%`,
  '--yl-round-marquee-accent-rgb': uiConfig.combatRoundMarqueeAccentRgb,
} as CSSProperties;

/** A banner across the board as each round after the first begins. */
export function RoundMarquee() {
  const round = useBattle((state) => state.round);
  // Starts at the current round, so mounting in the middle of a battle shows no banner until the
  // next round.
  const [seen, setSeen] = useState(round);
  const isShown = uiConfig.combatRoundMarqueeEnabled && round > 1 && round > seen;
  useEffect(() => {
    if (!isShown) return;
    // Waits 120 ms longer than the duration given to the styles, so the element isn't removed
    // before that has run out. If another round begins meanwhile, the cleanup drops this timer and
    // a full one starts.
    const timer = setTimeout(() => setSeen(round), uiConfig.combatRoundMarqueeDurationMs + 120);
    return () => clearTimeout(timer);
  }, [isShown, round]);
  if (!isShown) return null;
  return (
    <div key={round} className="round-marquee" role="status" data-testid="combat-round-marquee" style={look}>
      <p>{roundMarqueeText(round)}</p>
    </div>
  );
}
