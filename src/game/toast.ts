import { gameStore, update } from './gameStore';

/** One line at a time, gone by itself. What the player has just done is answered at once; whatever comes of it waits for its turn. */

export interface News {
  readonly text: string;
  readonly durationMs: number;
  /** Later news of the same topic stands in its place. */
  readonly topic?: string;
}

let timer: ReturnType<typeof setTimeout> | undefined;

function show(text: string, durationMs: number, then: () => void): void {
  clearTimeout(timer);
  update(() => ({ toastText: text }));
  timer = setTimeout(then, durationMs);
}

/** The answer to a deed: takes the place of whatever line is on screen. News that it interrupts is told anew. */
export const showToast = (text: string, durationMs = 3200): void => show(text, durationMs, tellNews);

const topicOf = ({ topic, text }: News): string => topic ?? text;

/** What nobody has asked for, and nobody may miss. */
export function showNews(news: News): void {
  const { waitingNews, toastText } = gameStore.getState();
  const earlier = waitingNews.findIndex((other) => topicOf(other) === topicOf(news));
  // what every day brings anew would keep all else waiting
  if (waitingNews[earlier]?.text === news.text) return;
  const isReplaced = earlier === 0 && toastText === waitingNews[0]!.text;
  update(() => ({ waitingNews: earlier < 0 ? [...waitingNews, news] : waitingNews.with(earlier, news) }));
  if (toastText === null || isReplaced) tellNews();
}

/** News counts as told when its time is over. */
function tellNews(): void {
  const [news] = gameStore.getState().waitingNews;
  if (!news) return update(() => ({ toastText: null }));
  show(news.text, news.durationMs, () => {
    update(({ waitingNews }) => ({ waitingNews: waitingNews.filter((other) => other !== news) }));
    tellNews();
  });
}
