/*
 * Draws the main menu as one background picture, a logo and plain buttons. The entries come from
 * the same menuEntries as in the full menu, and only the way to show the contact differs. Boot
 * marks record mounting, the logo's loading, touches and chosen actions.
 */
import { useEffect } from 'react';
import { bootMark } from '../../platform/bootMark';
import { loadingScreenConfig } from '../../ui/loadingScreenConfig';
import { contact } from './contact';
import { logo, menuEntries, type MenuActions } from './menuEntries';

/**
 * Uses the browser's own alert, so this menu needs no dialog and no state.
 */
const showContact = () => window.alert(`官方交流群：${contact.groupNumber}\n社区账号：${contact.account}`);

/**
 * Touches bubble up to the main element, so this also records those that hit no button. The mark
 * names the test id of the touched element, else its tag, and 'unknown' for a target that is no
 * HTML element, such as an SVG shape.
 */
const markTouch = ({ target }: { readonly target: EventTarget }) =>
  bootMark('legacy_safe_menu_touch', target instanceof HTMLElement ? (target.dataset.testid ?? target.tagName) : 'unknown');

/** The same menu for old iOS web views: a single still picture, without anything that needs the graphics chip. */
export function LegacySafeMainMenu(actions: MenuActions) {
  useEffect(() => bootMark('legacy_safe_menu_mounted'), []);
  return (
    <main
      className="legacy-menu"
      data-testid="legacy-ios-safe-menu"
      data-webview-render-mode="legacy-ios-safe-single-layer"
      style={{
        backgroundImage: `linear-gradient(rgb(0 0 0 / 0.12), rgb(0 0 0 / 0.42)), url("${loadingScreenConfig.posterSrc}")`,
      }}
      onTouchStart={markTouch}
    >
      <img
        src={logo.source}
        alt={logo.name}
        onLoad={() => bootMark('legacy_safe_menu_logo_loaded')}
        onError={() => bootMark('legacy_safe_menu_logo_error', logo.source)}
      />
      <nav>
        {menuEntries(actions, showContact).map(({ name, label, hint, tone, testId, action }) => (
          <button
            key={name}
            type="button"
            data-tone={tone}
            data-testid={testId}
            disabled={!action}
            onClick={() => {
              // Marked before the action runs, so the record exists even if the action throws.
              bootMark('legacy_safe_menu_action', name);
              action?.();
            }}
          >
            {hint ? `${label} · ${hint}` : label}
          </button>
        ))}
      </nav>
    </main>
  );
}
