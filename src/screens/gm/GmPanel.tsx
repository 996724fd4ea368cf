/*
 * Frames the tools in a dialog with tabs and keeps what has to outlast a change of tab. A page is
 * mounted when its tab is first opened and from then on is only hidden, so its local state
 * survives. The chosen unit is held here and passed to each page, so that the pages work on the
 * same one.
 */
import { useState, type ComponentType } from 'react';
import { update } from '../../game/gameStore';
import { Dialog } from '../../ui/Dialog';
import { Tabs } from '../../ui/Tabs';
import { BattleTab } from './BattleTab';
import { CampaignTab } from './CampaignTab';
import { useChosenUnit, type GmTabProps } from './chosenUnit';
import { EventTab } from './EventTab';
import { ItemTab } from './ItemTab';
import { ResourceTab } from './ResourceTab';
import { TutorialTab } from './TutorialTab';
import { UnitTab } from './UnitTab';
import './gm.css';

interface Tab {
  readonly id: string;
  readonly label: string;
  readonly Page: ComponentType<GmTabProps>;
}

/**
 * The ids link the tab bar, the visited list and the pages, so they must be unique. A page that
 * needs no unit may simply take no props.
 */
const gmPanelTabs: readonly Tab[] = [
  { id: 'RESOURCE', label: '资源', Page: ResourceTab },
  { id: 'CAMPAIGN', label: '战局', Page: CampaignTab },
  { id: 'UNIT', label: '单位', Page: UnitTab },
  { id: 'ITEM', label: '装备', Page: ItemTab },
  { id: 'TUTORIAL', label: '教程', Page: TutorialTab },
  { id: 'BATTLE', label: '战场', Page: BattleTab },
  { id: 'EVENT', label: '事件', Page: EventTab },
];

const close = (): void => update(() => ({ gmPanelOpen: false }));

/** The game master's panel. It doesn't pause the game, and its changes are made in the running one. */
export default function GmPanel() {
  const [active, setActive] = useState('RESOURCE');
  // Starts with the open tab, so pages not yet visited cost no rendering. An id is added again on
  // each visit, which changes nothing, because the list is only asked whether it includes an id.
  const [visited, setVisited] = useState<readonly string[]>([active]);
  const unit = useChosenUnit();
  const open = (id: string) => {
    setActive(id);
    setVisited([...visited, id]);
  };
  return (
    <Dialog
      onDismiss={close}
      className="gm"
      testId="gm-panel"
      title={
        <>
          GM工具 <small>调试模式，修改将直接影响当前存档</small>
        </>
      }
      actions={
        <button type="button" className="btn quiet" onClick={close}>
          关闭
        </button>
      }
    >
      <Tabs tabs={gmPanelTabs} chosen={active} onChoose={open} />
      {gmPanelTabs.map(
        ({ id, Page }) =>
          visited.includes(id) && (
            // hidden, not removed, so that typed texts are kept while another tab is open
            <div key={id} className="gm-page scroll" role="tabpanel" hidden={id !== active}>
              <Page unit={unit} />
            </div>
          ),
      )}
    </Dialog>
  );
}
