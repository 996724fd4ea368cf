import { reportOnce } from '../platform/reportOnce';

/** Draws one frame; true when the next one must follow. */
export type DrawFrame = (now: number) => boolean;

export interface FrameLoop {
  wake(): void;
  leave(): void;
}

interface Member {
  readonly draw: DrawFrame;
  isAwake: boolean;
}

/** One animation frame for all loops of the board, and none while nothing moves. */
export class FrameLoops {
  readonly #members = new Set<Member>();
  #pending = 0;

  join(draw: DrawFrame): FrameLoop {
    const member: Member = { draw, isAwake: true };
    this.#members.add(member);
    this.#request();
    return {
      wake: () => {
        member.isAwake = true;
        this.#request();
      },
      leave: () => void this.#members.delete(member),
    };
  }

  wakeAll(): void {
    for (const member of this.#members) member.isAwake = true;
    this.#request();
  }

  stop(): void {
    cancelAnimationFrame(this.#pending);
    this.#members.clear();
  }

  #request(): void {
    if (this.#pending === 0 && this.#members.size > 0) this.#pending = requestAnimationFrame(this.#run);
  }

  readonly #run = (now: number): void => {
    this.#pending = 0;
    for (const member of this.#members) {
      if (!member.isAwake) continue;
      // asleep before it draws, so that a wake-up out of its own drawing isn't lost
      member.isAwake = false;
      try {
        if (member.draw(now)) member.isAwake = true;
      } catch (error) {
        // this loop loses one frame, and the others none
        member.isAwake = true;
        reportOnce(error);
      }
    }
    if ([...this.#members].some(({ isAwake }) => isAwake)) this.#request();
  };
}
