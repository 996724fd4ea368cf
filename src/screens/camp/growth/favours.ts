import type { AdStatus } from '../../../game/placements';
import { showToast } from '../../../game/toast';

/** Growth may be thought over, some times a day. */

export const leftToday = ({ remainingToday, dailyLimit }: AdStatus): string => `${remainingToday}/${dailyLimit}`;

export const tell = (message: string): void => showToast(message, 2600);
