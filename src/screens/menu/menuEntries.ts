/*
 * Describes the main menu's buttons as plain data and holds the logo's picture and name. Each call
 * builds the list anew from the caller's actions, so an action left out by the caller becomes
 * `action: undefined` on its entry; the contact entry takes its action from a separate, required
 * parameter.
 */
import { packageFile } from '../../data/packageFiles';

export interface MenuActions {
  /** An entry without its action can't be used. */
  readonly onStartTutorial?: () => void;
  readonly onNewGame?: () => void;
  readonly onLoadGame?: () => void;
}

export type Tone = 'tutorial' | 'primary' | 'secondary' | 'contact';

export interface MenuEntry {
  readonly name: 'tutorial' | 'new_game' | 'load_game' | 'contact';
  readonly label: string;
  readonly tone: Tone;
  readonly testId: string;
  readonly action: (() => void) | undefined;
  /**
   * Has a text only for `load_game`, and only while that entry has no action; once `onLoadGame` is
   * given it is undefined.
   */
  readonly hint?: string;
}

/** The buttons of the main menu, from top to bottom. */
export const menuEntries = (
  { onStartTutorial, onNewGame, onLoadGame }: MenuActions,
  onContact: () => void,
): readonly MenuEntry[] => [
  { name: 'tutorial', label: '新手教程', tone: 'tutorial', testId: 'main-menu-tutorial', action: onStartTutorial },
  { name: 'new_game', label: '新 战 役', tone: 'primary', testId: 'main-menu-new-game', action: onNewGame },
  {
    name: 'load_game',
    label: '续 读 简 牍',
    tone: 'secondary',
    testId: 'main-menu-load-game',
    action: onLoadGame,
    hint: onLoadGame ? undefined : '无存档',
  },
  { name: 'contact', label: '联 系 开 发 者', tone: 'contact', testId: 'main-menu-contact', action: onContact },
];

export const logo = { source: packageFile('/images/main-menu-logo-gold-inscription-clean.png'), name: 'za·烽烟列阵' };
