/*
 * Shows two pages of text in one dialog: an explanation of the campaign's terms and the full
 * preface. It keeps no state of its own. The caller holds the page and changes it when `onTurn`
 * reports a tab, so it can open the dialog on either page. The button and the dialog's own
 * dismissal both end in `onClose`.
 */
import { Dialog } from '../../ui/Dialog';
import { Tabs } from '../../ui/Tabs';
import { campaignGuide, campaignIntroLinesFull } from './campaignWords';
import { Lines } from './Lines';

export type GuidePage = 'GUIDE' | 'PREFACE';

/**
 * `as const` keeps the ids as literal types, which `GuidePage` has to match.
 */
const pages = [
  { id: 'GUIDE', label: '玩法说明' },
  { id: 'PREFACE', label: '乱世前言' },
] as const;

interface Props {
  readonly page: GuidePage;
  readonly onTurn: (page: GuidePage) => void;
  readonly onClose: () => void;
}

/** Explains the campaign, and shows its preface. */
export const CampaignGuide = ({ page, onTurn, onClose }: Props) => (
  <Dialog
    title="天下战局说明"
    onDismiss={onClose}
    className="war-guide"
    testId="campaign-guide"
    actions={
      <button type="button" className="btn quiet" onClick={onClose}>
        关闭
      </button>
    }
  >
    <Tabs tabs={pages} chosen={page} onChoose={onTurn} />
    <div className="scroll">{page === 'GUIDE' ? <Guide /> : <Preface />}</div>
  </Dialog>
);

const Guide = () => (
  <>
    <p>
      <b>天下战局</b> 是长局战局总览，集中展示 <b>天下归属</b>、<b>天下大事</b>、<b>路线影响</b> 与 <b>终局状态</b>。
    </p>
    <dl className="terms">
      {campaignGuide.map(([term, meaning]) => (
        <div key={term} className="well">
          <dt>{term}</dt>
          <dd>{meaning}</dd>
        </div>
      ))}
    </dl>
  </>
);

const Preface = () => (
  <>
    <h3>乱世前言</h3>
    <Lines lines={campaignIntroLinesFull} />
  </>
);
