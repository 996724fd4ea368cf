/*
 * Decides from the game state which dialogs and notices lie over a scene. The list pairs a
 * condition with a component, and several conditions may hold at once, so the position in the list
 * settles what covers what. The small components at the end adapt shared dialogs to this scheme:
 * they read the store themselves and, when closed, change the field that their condition reads.
 */
import type { ComponentType } from 'react';
import { resetToMainMenu, update, type Game } from '../game/gameStore';
import { prepareNewGameMap } from '../game/newGame';
import { getSaveRefusal } from '../game/systemMenu';
import { isTutorialOver } from '../game/tutorialSteps';
import { useGame } from '../game/useGame';
import { ConfirmDialog } from '../ui/ConfirmDialog';
import { loadingScreenConfig as texts } from '../ui/loadingScreenConfig';
import { SceneLoadingScreen } from '../ui/SceneLoadingScreen';
import { WholeWords } from '../ui/WholeWords';
import AmbitionChoiceScreen from './camp/AmbitionChoiceScreen';
import RouteChoiceDialog from './campaign/RouteChoiceDialog';
import CorpsePreview from './gm/CorpsePreview';
import GmPanel from './gm/GmPanel';
import { ContactDialog } from './menu/ContactDialog';
import ArchiveImport from './saves/ArchiveImport';
import SaveSlotPanel from './saves/SaveSlotPanel';
import SystemMenu from './system/SystemMenu';
import Guide from './tutorial/Guide';
import Summary from './tutorial/Summary';
import AnnouncementDialog from './world/AnnouncementDialog';
import EncounterDialog from './world/EncounterDialog';
import TipToast from './world/TipToast';

export interface Overlay {
  readonly name: string;
  /**
   * Gets the whole game, so that a condition can weigh several fields, such as an open flag
   * against a pending encounter.
   */
  readonly isOpen: (game: Game) => boolean;
  /**
   * Is rendered without props, so whatever it shows or calls has to come from the store or from
   * imports.
   */
  readonly Screen: ComponentType;
}

/**
 * A set mode isn't enough: the panel stays closed as long as `getSaveRefusal` returns a reason.
 */
const isChoosingSave = (game: Game): boolean => game.saveDialogMode !== null && getSaveRefusal(game) === null;

/** Closed while something more urgent is open. Afterwards other ambitions may be offered. */
const isChoosingAmbition = (game: Game): boolean =>
  game.ambitionChoiceOpen && game.view === 'WORLD_MAP' && !game.pendingEncounter && game.saveDialogMode === null;

/** Waits until a battle is over and its result is closed. */
const isChoosingRoute = ({ party, view, battleResult }: Game): boolean =>
  party.campaignState.pendingRouteChoice === true && view !== 'COMBAT' && battleResult === null;

/** Not after a lost tutorial battle: its result leaves nothing to do but to repeat it or to give up. */
const isTeaching = (game: Game): boolean =>
  game.tutorial !== null && (game.view !== 'BATTLE_RESULT' || game.battleResult?.victory === true);

/** What may lie over any scene, from the lowest to the highest. */
export const overlays: readonly Overlay[] = [
  { name: 'guide', isOpen: isTeaching, Screen: Guide },
  { name: 'ambition choice', isOpen: isChoosingAmbition, Screen: AmbitionChoiceScreen },
  { name: 'corpse preview', isOpen: (game) => game.corpsePreview !== null, Screen: CorpsePreview },
  { name: 'system menu', isOpen: (game) => game.systemMenuOpen, Screen: SystemMenu },
  { name: 'gm panel', isOpen: (game) => game.gmPanelOpen, Screen: GmPanel },
  { name: 'saves', isOpen: isChoosingSave, Screen: SaveSlotPanel },
  { name: 'archive import', isOpen: (game) => game.pendingArchiveImport !== null, Screen: ArchiveImport },
  { name: 'contact', isOpen: (game) => game.contactDialogOpen, Screen: Contact },
  { name: 'tutorial summary', isOpen: isTutorialOver, Screen: Summary },
  { name: 'return to menu', isOpen: (game) => game.returnToMenuConfirmOpen, Screen: ReturnToMenu },
  { name: 'route choice', isOpen: isChoosingRoute, Screen: RouteChoiceDialog },
  {
    name: 'announcement',
    // A pending encounter holds announcements back. They can show once it is gone, provided that
    // the list still has entries.
    isOpen: ({ announcements, pendingEncounter }) => announcements.length > 0 && !pendingEncounter,
    Screen: AnnouncementDialog,
  },
  { name: 'encounter', isOpen: (game) => game.pendingEncounter !== null, Screen: EncounterDialog },
  { name: 'tip', isOpen: (game) => game.tips.length > 0 && !isChoosingAmbition(game), Screen: TipToast },
  { name: 'question', isOpen: (game) => game.question !== null, Screen: Ask },
  { name: 'preparation', isOpen: (game) => game.isLoadingSave || game.mapPreparationStatus !== null, Screen: Preparation },
  { name: 'toast', isOpen: (game) => game.toastText !== null, Screen: Toast },
];

/**
 * Shows a yes or no question that some other code has put into the store. The question brings its
 * own `answer` function, which receives true on confirming and false on cancelling.
 */
function Ask() {
  const asked = useGame((game) => game.question);
  if (!asked) return null;
  // `answer` is taken out because the remaining fields are spread onto the dialog as its props.
  const { answer, ...question } = asked;
  // The message serves as key, so a question with another text mounts a new dialog instead of
  // reusing the state of the one before.
  return (
    <ConfirmDialog open key={question.message} {...question} onConfirm={() => answer(true)} onCancel={() => answer(false)} />
  );
}

/** Shown while a world is generated or loaded. */
function Preparation() {
  // A failure takes precedence: with the status 'error', the error title and text show even if
  // `isLoadingSave` is true.
  const isFailed = useGame(({ mapPreparationStatus }) => mapPreparationStatus === 'error');
  // Changes only the status text. The title is the same for loading a save and for generating a
  // map.
  const isLoadingSave = useGame((game) => game.isLoadingSave);
  return (
    <SceneLoadingScreen
      testId="map-preparation-loading"
      error={isFailed}
      title={isFailed ? texts.mapErrorTitle : texts.mapTitle}
      status={isFailed ? texts.mapErrorText : isLoadingSave ? texts.saveText : texts.generateText}
      onRetry={prepareNewGameMap}
      onBack={resetToMainMenu}
    />
  );
}

/**
 * The text may become null before this is unmounted, hence the fallback to an empty string. The
 * status role lets screen readers announce the news without moving the focus.
 */
function Toast() {
  return (
    <div className="news" role="status">
      <span className="toast">
        <WholeWords>{useGame((game) => game.toastText) ?? ''}</WholeWords>
      </span>
    </div>
  );
}

/**
 * Supplies the `onClose` that the dialog needs, as the list passes no props. Clearing the flag
 * makes the overlay's condition false.
 */
function Contact() {
  return <ContactDialog onClose={() => update(() => ({ contactDialogOpen: false }))} />;
}

/**
 * Cancelling only clears the flag, so the running game stays as it is. Confirming leaves the rest
 * to `resetToMainMenu`.
 */
function ReturnToMenu() {
  return (
    <ConfirmDialog
      open
      title="返回主菜单"
      message="返回主菜单将结束当前游戏，未保存的进度会丢失。确定继续？"
      confirmText="确定返回"
      cancelText="继续游戏"
      onConfirm={resetToMainMenu}
      onCancel={() => update(() => ({ returnToMenuConfirmOpen: false }))}
    />
  );
}
