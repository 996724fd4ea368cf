import { update, type Game, type SettingsCategory, type SystemMenuPage } from './gameStore';

interface Opening {
  readonly initialPage?: SystemMenuPage;
  readonly initialSettingsCategory?: SettingsCategory;
}

/** On the map, time stands still until the menu and the dialogs it leads to are closed. */
export const openSystemMenu = ({ initialPage = 'MENU', initialSettingsCategory = 'GAMEPLAY' }: Opening = {}): void =>
  update((game) => {
    if (game.systemMenuOpen) return game;
    const isOnMap = game.view === 'WORLD_MAP';
    return {
      systemMenuOpen: true,
      systemMenuInitialPage: initialPage,
      systemMenuInitialCategory: initialSettingsCategory,
      timeScaleBeforeMenu: isOnMap ? game.timeScale : null,
      timeScale: isOnMap ? 0 : game.timeScale,
    };
  });

export const closeSystemMenu = (): void => update(() => ({ systemMenuOpen: false }));

export const openContactDialog = (): void => update(() => ({ systemMenuOpen: false, contactDialogOpen: true }));

export const askReturnToMainMenu = (): void => update(() => ({ systemMenuOpen: false, returnToMenuConfirmOpen: true }));

/** Why the game can't be saved or loaded now; null when it can. */
export const getSaveRefusal = ({ gameMode, corpsePreview, battleResult }: Game): string | null => {
  if (gameMode === 'TUTORIAL') return '新手教程为独立体验，不提供存档与读档。完成后会直接返回主菜单。';
  if (corpsePreview) return '预览中不能存档与读档。';
  // the dead, the loot and the experience are booked when the result is closed: a save made before would undo the battle
  return battleResult ? '战果尚未结算，结算后才能存档与读档。' : null;
};

const openSaves = (mode: 'SAVE' | 'LOAD') => (): void =>
  update((game) => (getSaveRefusal(game) ? {} : { systemMenuOpen: false, saveDialogMode: mode }));

export const openSaveDialog = openSaves('SAVE');
export const openLoadDialog = openSaves('LOAD');
export const closeSaveDialog = (): void => update(() => ({ saveDialogMode: null }));
