/*
 * Shows one information card over the world map, with a menu to switch between categories and a
 * button to fold the card away. The game state decides which categories exist; the panel keeps the
 * player's choice, drops it once that category has ended, and renders nothing when none is left.
 * Categories that appear later are announced by a badge on the selector until they have been
 * noticed. Keyboard focus moves between the selector and the menu through element ids, not refs,
 * so both sides must build those ids the same way.
 */
import { useEffect, useRef, useState, type ComponentType, type KeyboardEvent } from 'react';
import { useShallow } from 'zustand/react/shallow';
import { useGame } from '../../game/useGame';
import { AmbitionCard } from './AmbitionCard';
import { CrisisCard } from './CrisisCard';
import { getRaidedStrongholds, listInfoCategories, pickInfoCategory, type InfoCategory } from './infoCategories';
import { QuestCard } from './QuestCard';
import { RaidCard } from './RaidCard';

/**
 * Being keyed by the whole of InfoCategory, the table fails to compile when a category is added
 * without a sign, a label and a card.
 */
const pages: Readonly<Record<InfoCategory, { readonly sign: string; readonly label: string; readonly Card: ComponentType }>> = {
  RAID: { sign: 'blade', label: '军情', Card: RaidCard },
  QUEST: { sign: 'slips', label: '契约', Card: QuestCard },
  AMBITION: { sign: 'star', label: '志向', Card: AmbitionCard },
  CRISIS: { sign: 'sun', label: '灾情', Card: CrisisCard },
};

/**
 * Gives an option its element id, so RAID becomes world-map-info-option-raid. The menu sets it and
 * the key handlers look it up.
 */
const optionId = (category: InfoCategory): string => `world-map-info-option-${category.toLowerCase()}`;
/**
 * Waits for the next frame because the element may not exist yet when a state change has just been
 * requested. An id that isn't found is passed over.
 */
const focusSoon = (id: string): void => void requestAnimationFrame(() => document.getElementById(id)?.focus());
const selectorId = 'world-map-info-selector';
const menuId = 'world-map-info-selector-menu';
const bodyId = 'world-map-info-panel';

/** One card at a time: raided strongholds, the contract, the ambition or the crisis. */
export function InfoPanel() {
  // The list is built anew on each read, so it is compared by its elements; otherwise every change
  // in the game would count as a new list.
  const available = useGame(useShallow(({ party }) => listInfoCategories(party)));
  // QUEST merely fills the state when there is nothing to tell; the panel then stays hidden, and
  // the first category to appear replaces it.
  const [selected, setSelected] = useState<InfoCategory>(available[0] ?? 'QUEST');
  const [isMenuOpen, setMenuOpen] = useState(false);
  const [isCollapsed, setCollapsed] = useState(false);
  // Starts with everything available, so no badge appears for what was already there when the
  // panel was first shown.
  const [noticed, setNoticed] = useState<readonly InfoCategory[]>(available);
  const panel = useRef<HTMLElement>(null);
  // Falls back to the first available category, or to undefined when there is none. Correcting the
  // state during render, as below, spares a frame with an outdated card.
  const shown = pickInfoCategory(selected, available);
  // a category that has ended is replaced for good: it doesn't show again by itself when it returns
  if (shown && shown !== selected) setSelected(shown);
  // a badge names a new category until the player opens the menu or chooses it
  const known = isMenuOpen ? available : available.filter((one) => one === shown || noticed.includes(one));
  // Joined as text, the lists compare by content, which ends the re-rendering as soon as they
  // agree. With QUEST noticed and shown, a new RAID leaves known at QUEST and becomes the news;
  // opening the menu makes both known. A category that ends drops out here, so its return is news
  // again.
  if (String(known) !== String(noticed)) setNoticed(known);
  // Takes the first unknown category in the order of urgency; further ones wait behind it.
  const news = available.find((one) => !known.includes(one));

  // Listens on the document only while the menu is open, and the cleanup removes the listener when
  // it closes or the panel goes.
  useEffect(() => {
    if (!isMenuOpen) return;
    const closeFromOutside = ({ target }: PointerEvent): void => {
      // The whole panel counts as inside, selector included. Otherwise pressing the selector would
      // close the menu here and the click that follows would open it again.
      if (!panel.current?.contains(target as Node)) setMenuOpen(false);
    };
    document.addEventListener('pointerdown', closeFromOutside);
    return () => document.removeEventListener('pointerdown', closeFromOutside);
  }, [isMenuOpen]);

  // Has to stay below the hooks, since React needs them to run in the same order on every render.
  if (!shown) return null;
  // Escape closes an open menu while focus stays on the selector. Arrow down opens the menu, or
  // leaves it open, and moves focus to the current option.
  const operateSelector = (event: KeyboardEvent): void => {
    if (event.key === 'Escape' && isMenuOpen) {
      event.preventDefault();
      setMenuOpen(false);
    }
    if (event.key !== 'ArrowDown') return;
    event.preventDefault();
    setMenuOpen(true);
    focusSoon(optionId(shown));
  };
  // Folding closes the menu too, but the menu can be opened again while the card is folded,
  // because the two states are independent.
  const toggleCollapsed = (): void => {
    setMenuOpen(false);
    setCollapsed(!isCollapsed);
  };
  const { Card } = pages[shown];
  return (
    <section ref={panel} className="panel map-info" aria-label="信息面板">
      <header className="head">
        <button
          id={selectorId}
          type="button"
          className="selector"
          title="切换信息分类"
          aria-haspopup="listbox"
          aria-expanded={isMenuOpen}
          aria-controls={menuId}
          onClick={() => setMenuOpen(!isMenuOpen)}
          onKeyDown={operateSelector}
        >
          <CategoryName category={shown} />
          <span aria-hidden="true">{isMenuOpen ? '▴' : '▾'}</span>
          {news && <span className="badge">{pages[news].label}</span>}
        </button>
        <button
          type="button"
          className="fold end"
          title={isCollapsed ? '展开面板' : '收起面板'}
          aria-label={isCollapsed ? '展开信息面板' : '收起信息面板'}
          aria-expanded={!isCollapsed}
          aria-controls={bodyId}
          onClick={toggleCollapsed}
        >
          {isCollapsed ? '＋' : '—'}
        </button>
      </header>
      {isMenuOpen && (
        <CategoryMenu
          categories={available}
          selected={shown}
          onSelect={(category) => {
            setSelected(category);
            setMenuOpen(false);
          }}
          onClose={() => {
            // The focused option disappears with the menu, so focus is handed back to the
            // selector.
            setMenuOpen(false);
            focusSoon(selectorId);
          }}
        />
      )}
      {!isCollapsed && (
        <div id={bodyId} className="body scroll">
          <Card />
        </div>
      )}
    </section>
  );
}

/**
 * Used by both the selector and the options. RAID also carries the number of raided strongholds,
 * and as the subscription yields a plain number, it renders again only when the count changes.
 */
function CategoryName({ category }: { readonly category: InfoCategory }) {
  const raids = useGame(({ party }) => getRaidedStrongholds(party).length);
  const { sign, label } = pages[category];
  return (
    <>
      <i className={`i i-${sign}`} />
      {category === 'RAID' ? `${label} ${raids}` : label}
    </>
  );
}

interface MenuProps {
  readonly categories: readonly InfoCategory[];
  readonly selected: InfoCategory;
  readonly onSelect: (category: InfoCategory) => void;
  readonly onClose: () => void;
}

/**
 * Keys that aren't listed give undefined and keep their ordinary behaviour, such as Tab.
 */
const stepOf: Readonly<Record<string, number>> = { ArrowDown: 1, ArrowUp: -1 };

function CategoryMenu({ categories, selected, onSelect, onClose }: MenuProps) {
  const operate = (event: KeyboardEvent, index: number): void => {
    if (event.key === 'Escape') {
      event.preventDefault();
      return onClose();
    }
    const step = stepOf[event.key];
    if (step === undefined) return;
    event.preventDefault();
    // Wraps at both ends: of three options, down from index 2 gives 3 % 3 = 0, and up from index 0
    // gives -1, which at() reads as the last one.
    document.getElementById(optionId(categories.at((index + step) % categories.length)!))?.focus();
  };
  return (
    <div id={menuId} className="choices" role="listbox" aria-label="选择世界地图信息分类">
      {categories.map((category, index) => (
        <button
          key={category}
          id={optionId(category)}
          type="button"
          role="option"
          aria-selected={category === selected}
          onClick={() => onSelect(category)}
          onKeyDown={(event) => operate(event, index)}
        >
          <CategoryName category={category} />
          {category === selected && <span className="end">✓</span>}
        </button>
      ))}
    </div>
  );
}
