import { update, type SettingsCategory, type SystemMenuPage } from './gameStore';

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
