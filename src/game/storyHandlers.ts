import { applyEventEffects, type AppliedEffects, type EventSummaryLine } from '../events/effects';
import {
  canPayRemedy,
  findRemedy,
  recordEventOutcome,
  remedyEffects,
  resolveEventChoice,
  type EventRemedy,
} from '../events/outcomes';
import { findEventTemplate } from '../events/templates';
import { forceStoryEvent } from '../events/trigger';
import type { EventChoice, EventEffect, EventInstance } from '../events/types';
import type { WorldEntity } from '../world/types';
import { startCombat } from './battle';
import { gameStore, update } from './gameStore';
import { returnFromStory } from './stories';

/* What the player does in a story. */

/** The result of a choice. */
export interface EventResultView {
  readonly text: string;
  /** While the player may still choose a remedy: what he will lose without it. */
  readonly summary: readonly EventSummaryLine[];
  /** They are applied already, unless the player may still choose a remedy. */
  readonly effects: readonly EventEffect[];
  readonly targetId?: string;
  readonly nextEventId?: string;
  readonly pendingRemedy?: EventRemedy;
  /** Begins when the story ends. */
  readonly pendingCombat: WorldEntity | null;
}

const activeEvent = (): EventInstance | null => gameStore.getState().party.eventState.activeEvent;

const showResult = (result: EventResultView): void => update(({ story }) => (story ? { story: { ...story, result } } : {}));

/** What the effects would change. The game stays as it is. */
function foreseeEffects(event: EventInstance, { effects, targetId }: EventResultView): AppliedEffects {
  const game = gameStore.getState();
  const scene = { event, checkMemberId: targetId, cityId: game.story?.cityId, rng: Math.random };
  return applyEventEffects(game, effects, scene);
}

/** Applies the effects to the game, and adds what they changed to the result. */
function applyEffects(event: EventInstance, result: EventResultView): EventResultView {
  const { world, summary, pendingCombat } = foreseeEffects(event, result);
  update(() => world);
  return { ...result, summary, pendingCombat };
}

export function chooseEventOption(choice: EventChoice): void {
  const event = activeEvent();
  const { party, story } = gameStore.getState();
  if (!event || story?.result) return;
  const { success, resultText, effects, targetId, nextEventId } = resolveEventChoice(choice, party, event.participants);
  const pendingRemedy = success ? undefined : findRemedy(party, event.id, choice.id);
  const result = { text: resultText, summary: [], effects, targetId, nextEventId, pendingRemedy, pendingCombat: null };
  showResult(pendingRemedy ? { ...result, summary: foreseeEffects(event, result).summary } : applyEffects(event, result));
}

export function payEventRemedy(): void {
  const event = activeEvent();
  const { party, story } = gameStore.getState();
  const { pendingRemedy: remedy, text, effects } = story?.result ?? {};
  if (!event || !story?.result || !remedy || !effects || !canPayRemedy(party, remedy)) return;
  const smoothed = {
    ...story.result,
    pendingRemedy: undefined,
    text: `${text}\n周旋后，损失得到部分补救。`,
    effects: remedyEffects(effects, remedy),
  };
  showResult(applyEffects(event, smoothed));
}

/** Ends the story. If the player hasn't chosen the remedy, the effects are applied now. */
export function finishStoryEvent(): void {
  const event = activeEvent();
  const shown = gameStore.getState().story?.result ?? null;
  const result = event && shown?.pendingRemedy ? applyEffects(event, shown) : shown;
  update(({ party }) => {
    const template = event && findEventTemplate(event.id);
    const eventState =
      template && result
        ? recordEventOutcome(party.eventState, template, party.day, result.effects, result.nextEventId)
        : { ...party.eventState, activeEvent: null };
    return { party: { ...party, eventState } };
  });
  const enemy = result?.pendingCombat;
  const options = enemy && { customEnemyName: enemy.name, customEnemyType: enemy.type, keepWorldEntity: true };
  if (enemy && options && startCombat(enemy, options)) update(() => ({ story: null }));
  else returnFromStory();
}

export interface ForceOptions {
  /** For trailers, which may be set up in the tutorial. */
  readonly allowInTutorial?: boolean;
}

/** For the game master. Returns a text with the result. An unfinished story is shown before the one that he asks for. */
export function onTriggerEvent(eventId: string, { allowInTutorial = false }: ForceOptions = {}): string {
  const game = gameStore.getState();
  if (game.gameMode === 'TUTORIAL' && !allowInTutorial) return '新手教程中不能强制触发事件。';
  if (game.view === 'EVENT') return '当前已有事件正在进行。';
  if (game.pendingEncounter) return '战斗遭遇准备中，无法强制触发事件。';
  const { party, view, currentCity, timeScale } = game;
  const { event, state, error } = forceStoryEvent(eventId, { trigger: 'WORLD_TRAVEL', party }, party.eventState);
  if (!event) return error ?? '事件触发失败。';
  update(() => ({
    story: { returnView: view, cityId: currentCity?.id ?? null, timeScale, encampsAfterwards: false, result: null },
    party: { ...party, eventState: state },
    gmPanelOpen: false,
    view: 'EVENT',
    timeScale: 0,
  }));
  return `已触发事件：${event.title}`;
}
