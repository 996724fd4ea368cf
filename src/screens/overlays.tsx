import type { ComponentType } from 'react';
import { recordPrivacyConsent } from '../platform/privacy';
import { resetToMainMenu, update, type Game } from '../game/gameStore';
import { getSaveRefusal } from '../game/systemMenu';
import { isTutorialOver } from '../game/tutorialSteps';
import { useGame } from '../game/useGame';
import { ConfirmDialog } from '../ui/ConfirmDialog';
import { later } from '../ui/later';
import { loadingScreenConfig as texts } from '../ui/loadingScreenConfig';
import { SceneLoadingScreen } from '../ui/SceneLoadingScreen';
import { ContactDialog } from './menu/ContactDialog';
import { MissingOverlay } from './missing';
import { PrivacyConsentGate } from './privacy/PrivacyConsentGate';

export interface Overlay {
  readonly name: string;
  readonly isOpen: (game: Game) => boolean;
  readonly Screen: ComponentType;
  readonly prefetch?: () => Promise<unknown>;
}

const isChoosingSave = (game: Game): boolean => game.saveDialogMode !== null && getSaveRefusal(game) === null;

/** Hidden while something more urgent is asked; then there is a new offer. */
const isChoosingAmbition = (game: Game): boolean =>
  game.ambitionChoiceOpen && game.view === 'WORLD_MAP' && !game.pendingEncounter && game.saveDialogMode === null;

/** A battle is fought out first, and its result seen. */
const isChoosingRoute = ({ party, view, battleResult }: Game): boolean =>
  party.campaignState.pendingRouteChoice === true && view !== 'COMBAT' && battleResult === null;

/** After a lost lesson there is nothing to do but to begin it anew. */
const isTeaching = (game: Game): boolean =>
  game.tutorial !== null && (game.view !== 'BATTLE_RESULT' || game.battleResult?.victory === true);

/** What may lie over any scene, from the lowest to the highest. */
export const overlays: readonly Overlay[] = [
  { name: 'guide', isOpen: isTeaching, ...later(() => import('./tutorial/Guide'), MissingOverlay) },
  { name: 'ambition choice', isOpen: isChoosingAmbition, ...later(() => import('./camp/AmbitionChoiceScreen'), MissingOverlay) },
  {
    name: 'corpse preview',
    isOpen: (game) => game.corpsePreview !== null,
    ...later(() => import('./gm/CorpsePreview'), MissingOverlay),
  },
  { name: 'system menu', isOpen: (game) => game.systemMenuOpen, ...later(() => import('./system/SystemMenu'), MissingOverlay) },
  { name: 'gm panel', isOpen: (game) => game.gmPanelOpen, ...later(() => import('./gm/GmPanel'), MissingOverlay) },
  { name: 'saves', isOpen: isChoosingSave, ...later(() => import('./saves/SaveSlotPanel'), MissingOverlay) },
  {
    name: 'archive import',
    isOpen: (game) => game.pendingArchiveImport !== null,
    ...later(() => import('./saves/ArchiveImport'), MissingOverlay),
  },
  { name: 'contact', isOpen: (game) => game.contactDialogOpen, Screen: Contact },
  { name: 'privacy', isOpen: (game) => !game.privacyConsented, Screen: Privacy },
  { name: 'tutorial summary', isOpen: isTutorialOver, ...later(() => import('./tutorial/Summary'), MissingOverlay) },
  { name: 'return to menu', isOpen: (game) => game.returnToMenuConfirmOpen, Screen: ReturnToMenu },
  { name: 'route choice', isOpen: isChoosingRoute, ...later(() => import('./campaign/RouteChoiceDialog'), MissingOverlay) },
  {
    name: 'announcement',
    isOpen: ({ announcements, pendingEncounter }) => announcements.length > 0 && !pendingEncounter,
    ...later(() => import('./world/AnnouncementDialog'), MissingOverlay),
  },
  {
    name: 'encounter',
    isOpen: (game) => game.pendingEncounter !== null,
    ...later(() => import('./world/EncounterDialog'), MissingOverlay),
  },
  {
    name: 'tip',
    isOpen: (game) => game.tips.length > 0 && !isChoosingAmbition(game),
    ...later(() => import('./world/TipToast'), MissingOverlay),
  },
  { name: 'question', isOpen: (game) => game.question !== null, Screen: Ask },
  { name: 'preparation', isOpen: (game) => game.isLoadingSave || game.mapPreparationStatus !== null, Screen: Preparation },
  { name: 'toast', isOpen: (game) => game.toastText !== null, Screen: Toast },
];

function Ask() {
  const asked = useGame((game) => game.question);
  if (!asked) return null;
  const { answer, ...question } = asked;
  return (
    <ConfirmDialog open key={question.message} {...question} onConfirm={() => answer(true)} onCancel={() => answer(false)} />
  );
}

/** A world is made or read behind it. */
function Preparation() {
  const isFailed = useGame(({ mapPreparationStatus }) => mapPreparationStatus === 'error');
  const isLoadingSave = useGame((game) => game.isLoadingSave);
  const retry = () => void import('../game/newGame').then(({ prepareNewGameMap }) => prepareNewGameMap());
  return (
    <SceneLoadingScreen
      testId="map-preparation-loading"
      error={isFailed}
      title={isFailed ? texts.mapErrorTitle : texts.mapTitle}
      status={isFailed ? texts.mapErrorText : isLoadingSave ? texts.saveText : texts.generateText}
      onRetry={retry}
      onBack={resetToMainMenu}
    />
  );
}

function Toast() {
  return (
    <div className="news" role="status">
      <span className="toast">{useGame((game) => game.toastText)}</span>
    </div>
  );
}

function Contact() {
  return <ContactDialog onClose={() => update(() => ({ contactDialogOpen: false }))} />;
}

function Privacy() {
  const accept = () => {
    recordPrivacyConsent();
    update(() => ({ privacyConsented: true }));
  };
  return <PrivacyConsentGate onAccept={accept} />;
}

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
