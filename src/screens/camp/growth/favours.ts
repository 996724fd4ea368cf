import type { AdStatus } from '../../../game/placements';
import { showToast } from '../../../game/toast';

/* Texts of the favours that let the player choose stats and perks again, some times a day. */

export const leftToday = ({ remainingToday, dailyLimit }: AdStatus): string => `${remainingToday}/${dailyLimit}`;

export const tell = (message: string): void => showToast(message, 2600);
