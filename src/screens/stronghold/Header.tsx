/*
 * Draws the header of the stronghold screens: title, subtitle and the party's stores. If a `tabId`
 * is given, the tab's info adds an icon and perhaps an explanation, and a button leads back. The
 * explanation opens in a dialog over the page, and whether it's open is the only state here.
 */
import { useState } from 'react';
import { Dialog } from '../../ui/Dialog';
import { IconGlyph } from '../../ui/IconGlyph';
import { Stores } from '../../ui/Stores';
import { strongholdTabInfo } from '../../world/stronghold/labels';

interface Props {
  readonly title: string;
  readonly subtitle: string;
  /** Set for the pages that lead back to the overview. */
  readonly tabId?: string;
  /**
   * Belongs with `tabId`: the back button is drawn for any tab and does nothing without this.
   */
  readonly onBack?: () => void;
}

/** The header of the founding, the overview and each page, with the band's resources. Pages have a way back and an explanation. */
export function Header({ title, subtitle, tabId, onBack }: Props) {
  // Without a `tabId` nothing is looked up, as in the founding view, and the header is just title,
  // subtitle and stores.
  const tab = tabId ? strongholdTabInfo(tabId) : undefined;
  // The help button exists only for a tab with a help text, so the dialog can't be opened for one
  // without.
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
      <Stores />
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
