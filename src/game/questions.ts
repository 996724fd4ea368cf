import { gameStore, update } from './gameStore';

/** A dialog that the player must answer, or at least read, before the game goes on. */
export interface Question {
  readonly title?: string;
  readonly message: string;
  readonly confirmText?: string;
  /** Empty when there is nothing to choose. */
  readonly cancelText?: string;
  /** Declining has consequences too, so the dialog closes only by its buttons. */
  readonly mustBeAnswered?: boolean;
  readonly answer: (isYes: boolean) => void;
}

/** Replaces an open question, which then counts as declined. So does one whose game ends before it is answered. */
const pose = (question: Omit<Question, 'answer'>): Promise<boolean> =>
  new Promise((resolve) => {
    gameStore.getState().question?.answer(false);
    const answer = (isYes: boolean) => {
      resolve(isYes);
      update(({ question: posed }) => (posed?.answer === answer ? { question: null } : {}));
    };
    update(() => ({ question: { ...question, answer } }));
    const unsubscribe = gameStore.subscribe(({ question: posed }) => {
      if (posed?.answer === answer) return;
      unsubscribe();
      resolve(false);
    });
  });

export const askPlayer = (message: string, question: Partial<Omit<Question, 'answer'>> = {}): Promise<boolean> =>
  pose({ ...question, message });

export const tellPlayer = async (message: string): Promise<void> => {
  await pose({ title: '提示', message, confirmText: '知道了', cancelText: '' });
};
