/*
 * Draws the bar at the top of a stronghold view, with its title and the party's resources. A
 * `tabId` turns it into the bar of a page: the tab's info is looked up, and icon, way back and
 * help appear. Whether the help is open is the only state kept here; the resources are read from
 * the party at each render.
 */
import { useState } from 'react';
import { Dialog } from '../../ui/Dialog';
import { IconGlyph } from '../../ui/IconGlyph';
import { ResourceAmount } from '../../ui/ResourceIcon';
import { strongholdTabInfo } from '../../world/stronghold/labels';
import { useParty } from './strongholdState';

interface Props {
  readonly title: string;
  readonly subtitle: string;
  /** Of a page that leads back to the overview. */
  readonly tabId?: string;
  /**
   * Needed whenever `tabId` is set, since the back button appears with it and has no other action.
   */
  readonly onBack?: () => void;
}

/** The beam over every view: the way back, where one is, what it is for, and what the band can spend. */
export function Beam({ title, subtitle, tabId, onBack }: Props) {
  // Stays undefined without a `tabId`, which leaves out the icon, the help button and the dialog
  // together.
  const tab = tabId ? strongholdTabInfo(tabId) : undefined;
  // Set by the help button and cleared by both ways out of the dialog, its own dismissal and the
  // close button in its actions.
  const [isExplained, setIsExplained] = useState(false);
  return (
    <header className="lintel">
      {tabId && (
        <button type="button" className="btn quiet back" onClick={onBack}>
          <i className="i i-back" />
          返回据点
        </button>
      )}
      {tab && <IconGlyph icon={tab.icon} size={30} />}
      <h1>{title}</h1>
      <span className="label">
        <span className="dot">· </span>
        {subtitle}
      </span>
      {tab?.helpText && (
        <button type="button" className="btn quiet help" onClick={() => setIsExplained(true)}>
          说明
        </button>
      )}
      <Purse />
      {tab && isExplained && (
        <Dialog
          title={
            <>
              <small className="label">说明</small> {tab.label}
            </>
          }
          onDismiss={() => setIsExplained(false)}
          className="question"
          actions={
            <button type="button" className="btn quiet" onClick={() => setIsExplained(false)}>
              关闭
            </button>
          }
        >
          <p>{tab.helpText}</p>
        </Dialog>
      )}
    </header>
  );
}

/**
 * Amounts are rounded down, so 12.9 food shows as 12 and the bar doesn't promise a unit the party
 * hasn't got in full. The `as const` on the list keeps the ids literal, so that each can both
 * index the party and name a resource.
 */
function Purse() {
  const party = useParty();
  return (
    <span className="purse end">
      {(['gold', 'food', 'medicine', 'repairSupplies'] as const).map((id) => (
        <ResourceAmount key={id} id={id} className={id}>
          {Math.floor(party[id])}
        </ResourceAmount>
      ))}
    </span>
  );
}
