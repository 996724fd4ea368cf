import { choice, indexById, number, readTable, text, type RecordOf } from '../data/table/schema';
import { update, type GameView } from './gameStore';
import { onTutorialEvent, type TutorialEvent } from './tutorialEvents';

/* Tips, each shown once in a game, when it first applies. */

const tipSchema = {
  id: text(),
  text: text(),
  /** Used with a mouse, where `text` speaks of fingers. */
  mouseText: text(),
  /** It disappears by itself after this time. */
  durationMs: number(7000, { min: 0 }),
  position: choice(['top', 'bottom'], 'bottom'),
  /** The only scene in which it is shown. Empty: all scenes. */
  scene: choice<GameView | ''>(['', 'WORLD_MAP', 'COMBAT', 'CITY', 'CAMP', 'CAMPAIGN', 'STRONGHOLD'], ''),
};
export type ContextualTip = RecordOf<typeof tipSchema>;

export const contextualTips = indexById(readTable('contextual_tips', tipSchema, ['id', 'text']));

/** Some triggers of tips also complete a step of the tutorial. */
const tutorialEvents: Readonly<Record<string, TutorialEvent>> = {
  city_market_open: 'CITY_MARKET_OPEN',
  city_tavern_open: 'CITY_TAVERN_OPEN',
  city_recruit_open: 'CITY_RECRUIT_OPEN',
  quest_first_accept: 'QUEST_ACCEPT',
  squad_first_open: 'CAMP_OPEN',
  combat_first_move: 'COMBAT_FIRST_MOVE',
  combat_wait: 'COMBAT_WAIT',
  combat_end_turn: 'COMBAT_END_TURN',
  combat_first_attack: 'COMBAT_FIRST_ATTACK',
  combat_ap_zero: 'COMBAT_AP_ZERO',
};

export function onTriggerTip(id: string): void {
  const event = tutorialEvents[id];
  if (event) onTutorialEvent(event);
  update(({ party, tips, isGameActive, tutorial }) => {
    const tip = contextualTips.get(id);
    const { shownTips = [] } = party;
    // no tips in the tutorial: they would cover what its guide points at
    if (!tip || !isGameActive || tutorial || shownTips.includes(id)) return {};
    return { party: { ...party, shownTips: [...shownTips, id] }, tips: [...tips, tip] };
  });
}

export const dismissTip = (): void => update(({ tips }) => ({ tips: tips.slice(1) }));

/** Removes tips whose place the player has left. They may be shown again later. */
export const forgetTips = (isPast: (tip: ContextualTip) => boolean): void =>
  update(({ tips, party }) => {
    const past = tips.filter(isPast);
    if (past.length === 0) return {};
    const shownTips = party.shownTips?.filter((id) => past.every((tip) => tip.id !== id));
    return { tips: tips.filter((tip) => !past.includes(tip)), party: { ...party, shownTips } };
  });
