import type { ComponentType } from 'react';
import { recordPrivacyConsent } from '../platform/privacy';
import { resetToMainMenu, update, type Game } from '../game/gameStore';
import { useGame } from '../game/useGame';
import { ConfirmDialog } from '../ui/ConfirmDialog';
import { later } from '../ui/later';
import { ContactDialog } from './menu/ContactDialog';
import { PrivacyConsentGate } from './privacy/PrivacyConsentGate';

export interface Overlay {
  readonly name: string;
  readonly isOpen: (game: Game) => boolean;
  readonly Screen: ComponentType;
  readonly prefetch?: () => Promise<unknown>;
}

/** What may lie over any scene, from the lowest to the highest. */
export const overlays: readonly Overlay[] = [
  { name: 'system menu', isOpen: (game) => game.systemMenuOpen, ...later(() => import('./system/SystemMenu')) },
  { name: 'gm panel', isOpen: (game) => game.gmPanelOpen, ...later(() => import('./gm/GmPanel')) },
  { name: 'corpse preview', isOpen: (game) => game.corpsePreview !== null, ...later(() => import('./gm/CorpsePreview')) },
  { name: 'contact', isOpen: (game) => game.contactDialogOpen, Screen: Contact },
  { name: 'privacy', isOpen: (game) => !game.privacyConsented, Screen: Privacy },
  { name: 'return to menu', isOpen: (game) => game.returnToMenuConfirmOpen, Screen: ReturnToMenu },
  { name: 'toast', isOpen: (game) => game.toastText !== null, Screen: Toast },
];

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
