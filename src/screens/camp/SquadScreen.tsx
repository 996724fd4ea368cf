/*
 * Lays out the camp page and decides which parts are mounted, while the choices themselves live in
 * the store of campState. The header writes the chosen tab or the state of the sheet to that
 * store. The page reads it back, mounts the matching panel from the `tabs` table, and scrolls
 * through a ref on the work section. Both scroll helpers take the parent of that section as the
 * page, so it must stay a direct child of the scrolling element. Unmounting the page resets the
 * store.
 */
import './camp.css';
import { useEffect, useRef, type ComponentType } from 'react';
import { closeCamp } from '../../game/cityUpkeep';
import { onTriggerTip } from '../../game/tips';
import { useGame } from '../../game/useGame';
import { Figure } from '../../combat-view/units/Figure';
import { Stores } from '../../ui/Stores';
import { Tabs } from '../../ui/Tabs';
import { useCampLayout, useHasDrawer } from './campLayout';
import { handsFree, leaveCamp, show, useCamp, useMember, type CampTab } from './campState';
import { CarriedName, HoverCard } from './besidePointer';
import { useNoScrollWhileDragging } from './dragging';
import { FormationTab } from './formation/FormationTab';
import { LevelUpTab } from './growth/LevelUpTab';
import { PerksTab } from './growth/PerksTab';
import { RosterBar } from './roster/RosterBar';
import { ItemDetails } from './sheet/ItemDetails';
import { MemberSheet } from './sheet/MemberSheet';
import { StashTab } from './stash/StashTab';

/**
 * The order here is the order of the tabs in the header. The ids also form the test ids, so
 * `LEVELUP` becomes `camp-tab-levelup`.
 */
const tabs: readonly { readonly id: CampTab; readonly label: string; readonly Panel: ComponentType }[] = [
  { id: 'STASH', label: '仓库物资', Panel: StashTab },
  { id: 'PERKS', label: '专精技能', Panel: PerksTab },
  { id: 'FORMATION', label: '战阵布置', Panel: FormationTab },
  { id: 'LEVELUP', label: '升级加点', Panel: LevelUpTab },
];

/** On a phone held tall the panel lies below the member's sheet, so the page scrolls down to it. */
const turnTo = ({ offsetTop, parentElement: page }: HTMLElement): void => page!.scrollTo({ top: offsetTop, behavior: 'smooth' });

/** The camp: the sheet of the chosen member, beside it the panel of the chosen tab, and all members along the bottom. */
export default function SquadScreen() {
  const { form, isTouch } = useCampLayout();
  const tab = useCamp((camp) => camp.tab);
  const isSheetOpen = useCamp((camp) => camp.isSheetOpen);
  const hasDrawer = useHasDrawer();
  // Part of the panel's key on the perk and level-up tabs. Choosing another member there mounts a
  // fresh panel, so local state meant for one member can't carry over to the next. The stash and
  // the formation keep their state when the member changes.
  const memberId = useMember()?.id;
  const ground = useRef<HTMLElement>(null);
  useNoScrollWhileDragging(ground);
  // The empty list ties this to the visit: the tip is triggered on mounting, and the cleanup puts
  // the camp's store back to its initial values.
  useEffect(() => {
    onTriggerTip('squad_first_open');
    return leaveCamp;
  }, []);
  const work = useRef<HTMLElement>(null);
  // Starts with the current tab, so the effect below doesn't scroll when the page opens. It
  // scrolls only after a real change, including one made outside the header, as when
  // `chooseMember` opens the level-up tab.
  const lastTab = useRef(tab);
  useEffect(() => {
    if (tab !== lastTab.current) turnTo(work.current!);
    lastTab.current = tab;
  }, [tab]);
  // The lookup can't fail as long as `tabs` has an entry for each `CampTab`. A new tab id needs
  // one too, or this throws while rendering.
  const { Panel } = tabs.find(({ id }) => id === tab)!;
  return (
    <main className="camp" ref={ground} data-form={form} data-tab={tab} data-sheet={isSheetOpen}>
      <Lintel onTurn={() => turnTo(work.current!)} onToggleSheet={() => void work.current!.parentElement!.scrollTo({ top: 0 })} />
      <div className="ground">
        {isSheetOpen && <MemberSheet />}
        <section className="panel work" ref={work} role="tabpanel" aria-label={tabs.find(({ id }) => id === tab)!.label}>
          {!isSheetOpen && tab !== 'PERKS' && <MemberStrip />}
          <Panel key={tab === 'STASH' || tab === 'FORMATION' ? tab : `${tab} ${memberId}`} />
        </section>
        {hasDrawer && form !== 'stacked' && tab === 'STASH' && <Wearer />}
        {hasDrawer && <ItemDetails isDrawer />}
      </div>
      <RosterBar />
      <CarriedName />
      {!isTouch && <HoverCard />}
    </main>
  );
}

/** Fills the place of the item's card while the sheet is closed. Otherwise the tiles would move as the card opens, under a second press. */
function Wearer() {
  const member = useMember();
  return <aside className="wearer">{member && <Figure person={member} />}</aside>;
}

/**
 * Both callbacks only scroll. The header changes the store itself and leaves the scrolling to the
 * page, which holds the ref.
 */
interface LintelProps {
  readonly onTurn: () => void;
  readonly onToggleSheet: () => void;
}

function Lintel({ onTurn, onToggleSheet }: LintelProps) {
  const isSheetOpen = useCamp((camp) => camp.isSheetOpen);
  const chosen = useCamp((camp) => camp.tab);
  const isFromMarket = useGame(({ campReturnTarget }) => campReturnTarget === 'CITY_MARKET');
  // Belongs to the shown member, not to the whole band. With an empty band it is 0 and the tab has
  // no count.
  const levelUps = useMember()?.pendingLevelUps ?? 0;
  return (
    <header className="lintel">
      <button type="button" className="btn quiet leave" onClick={closeCamp}>
        <i className="i i-back" />
        {isFromMarket ? '返回市集' : '返回地图'}
      </button>
      <button
        type="button"
        className="btn quiet"
        aria-expanded={isSheetOpen}
        onClick={() => {
          // Toggles the value from this render. The page then returns to its top, where the sheet
          // stands in the stacked form.
          show({ isSheetOpen: !isSheetOpen });
          onToggleSheet();
        }}
      >
        {isSheetOpen ? '收起信息' : '展开信息'}
      </button>
      <Tabs
        tabs={tabs.map(({ id, label }) => ({
          id,
          testId: `camp-tab-${id.toLowerCase()}`,
          label: (
            <>
              {label}
              {id === 'LEVELUP' && levelUps > 0 && <b className="count">({levelUps})</b>}
            </>
          ),
        }))}
        chosen={chosen}
        onChoose={(tab) => {
          // Clears the held item, slot, card and hovered item along with the switch. Otherwise an
          // item picked in the stash would still be held on another tab, and the next press on a
          // slot would put it on.
          show({ tab, ...handsFree });
          onTurn();
        }}
      />
      <Stores />
    </header>
  );
}

/** Names the chosen member while his sheet is closed. */
function MemberStrip() {
  const member = useMember();
  // Happens only when the band has no members, since an unknown id falls back to the first one.
  if (!member) return null;
  return (
    <p className="strip">
      <b>{member.name}</b>
      <span className="label">
        {member.background} · Lv.{member.level}
      </span>
    </p>
  );
}
