import { gameStore, update } from './gameStore';

/* Lines of text that disappear by themselves. The answer to an action of the player shows at once; news waits for its turn. */

export interface News {
  readonly text: string;
  readonly durationMs: number;
  /** Later news of the same topic replaces it. */
  readonly topic?: string;
}

let timer: ReturnType<typeof setTimeout> | undefined;

function show(text: string, durationMs: number, then: () => void): void {
  clearTimeout(timer);
  update(() => ({ toastText: text }));
  timer = setTimeout(then, durationMs);
}

/** Shows the answer to an action at once. News that it interrupts is shown again afterwards. */
export const showToast = (text: string, durationMs = 3200): void => show(text, durationMs, tellNews);

const topicOf = ({ topic, text }: News): string => topic ?? text;

/** Shows news when the lines before it have had their time. */
export function showNews(news: News): void {
  const { waitingNews, toastText } = gameStore.getState();
  const earlier = waitingNews.findIndex((other) => topicOf(other) === topicOf(news));
  // news that repeats every day would otherwise keep all others waiting
  if (waitingNews[earlier]?.text === news.text) return;
  const isReplaced = earlier === 0 && toastText === waitingNews[0]!.text;
  update(() => ({ waitingNews: earlier < 0 ? [...waitingNews, news] : waitingNews.with(earlier, news) }));
  if (toastText === null || isReplaced) tellNews();
}

/** News leaves the queue only when its whole time is over. */
function tellNews(): void {
  const [news] = gameStore.getState().waitingNews;
  if (!news) return update(() => ({ toastText: null }));
  show(news.text, news.durationMs, () => {
    update(({ waitingNews }) => ({ waitingNews: waitingNews.filter((other) => other !== news) }));
    tellNews();
  });
}
