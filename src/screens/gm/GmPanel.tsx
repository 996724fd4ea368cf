import { useState, type ComponentType } from 'react';
import { update } from '../../game/gameStore';
import { Dialog } from '../../ui/Dialog';
import { BattleTab } from './BattleTab';
import './gm.css';

interface Tab {
  readonly id: string;
  readonly label: string;
  readonly Page?: ComponentType;
}

/** Tabs without a page of their own wait for what they change. */
const gmPanelTabs: readonly Tab[] = [
  { id: 'RESOURCE', label: '资源' },
  { id: 'CAMPAIGN', label: '战局' },
  { id: 'UNIT', label: '单位' },
  { id: 'ITEM', label: '装备' },
  { id: 'TUTORIAL', label: '教程' },
  { id: 'BATTLE', label: '战场', Page: BattleTab },
  { id: 'EVENT', label: '事件' },
];

const firstTab = gmPanelTabs.find(({ Page }) => Page)!.id;

/** On a narrow phone the row of tabs scrolls. */
const bringIntoView = (tab: HTMLElement | null): void => tab?.scrollIntoView({ block: 'nearest', inline: 'nearest' });

/** The game master's console. It pauses nothing, and whatever it changes is changed in the running game. */
export default function GmPanel() {
  const [active, setActive] = useState(firstTab);
  return (
    <Dialog
      className="gm"
      testId="gm-panel"
      title={
        <>
          GM工具 <small>调试模式，修改将直接影响当前存档</small>
        </>
      }
      actions={
        <button type="button" className="btn quiet" onClick={() => update(() => ({ gmPanelOpen: false }))}>
          关闭
        </button>
      }
    >
      <div className="tabs" role="tablist">
        {gmPanelTabs.map(({ id, label, Page }) => (
          <button
            key={id}
            type="button"
            className="tab"
            role="tab"
            aria-selected={id === active}
            disabled={!Page}
            ref={id === active ? bringIntoView : undefined}
            onClick={() => setActive(id)}
          >
            {label}
          </button>
        ))}
      </div>
      {gmPanelTabs.map(
        ({ id, Page }) =>
          Page && (
            // hidden, not gone: what was typed survives a look at another tab
            <div key={id} className="gm-page scroll" role="tabpanel" hidden={id !== active}>
              <Page />
            </div>
          ),
      )}
    </Dialog>
  );
}
