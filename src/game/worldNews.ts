import type { WorldEvent } from '../world/sim/world';
import type { Announcement } from '../world/types';
import { gameStore, update } from './gameStore';
import { showNews, showToast } from './toast';

/* Shows the events of the world to the player. */

/** Queues an announcement. Time stands still until the player has closed all of them. */
export const announce = (announcement: Announcement | null | undefined): void =>
  update(({ announcements }) => (announcement ? { announcements: [...announcements, announcement], timeScale: 0 } : {}));

export const closeAnnouncement = (): void => update(({ announcements }) => ({ announcements: announcements.slice(1) }));

/** Shows the small news of a day in one line, each of them once. */
export function showDailyNotices(texts: readonly string[], day: number): void {
  if (texts.length === 0) return;
  const today = Math.floor(day);
  update(({ dailyNotices: told }) => {
    const earlier = told.day === today ? told.texts : [];
    return { dailyNotices: { day: today, texts: [...new Set([...earlier, ...texts])] } };
  });
  const text = gameStore.getState().dailyNotices.texts.join('；').replaceAll('。；', '；');
  showNews({ text, durationMs: 4200, topic: 'day' });
}

type NewsOf<Type extends WorldEvent['type']> = Extract<WorldEvent, { readonly type: Type }>;
type Tellers = { readonly [Type in WorldEvent['type']]?: (event: NewsOf<Type>) => void };

const tellers: Tellers = {
  toast: showNews,
  refusal: ({ text }) => showToast(text),
  notices: ({ texts, day }) => showDailyNotices(texts, day),
  crisis: ({ announcement }) => announce(announcement),
  campaign: ({ announcement }) => announce(announcement),
};

export function tellWorldNews(events: readonly WorldEvent[], others: Tellers = {}): void {
  const all = { ...tellers, ...others };
  for (const event of events) (all[event.type] as ((event: WorldEvent) => void) | undefined)?.(event);
}
