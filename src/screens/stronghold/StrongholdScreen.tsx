/*
 * Holds the id of the open page and the player's picks, and chooses the view from them and from
 * the campaign. The pages get the picks as props and report changes back, so a pick outlives the
 * page on which it was made.
 */
import './stronghold.css';
import { useEffect, useState } from 'react';
import { onTriggerTip } from '../../game/tips';
import { strongholdTabInfo } from '../../world/stronghold/labels';
import { FoundingView } from './FoundingView';
import { Header } from './Header';
import { HoldVista } from './HoldVista';
import { Overview } from './Overview';
import { pages, type Picks } from './pages';
import { useCampaign } from './strongholdState';

/** The band's strongholds: the founding of the first, then the overview of one and its pages. */
export default function StrongholdScreen() {
  const { stronghold } = useCampaign();
  const [pageId, setPageId] = useState<string | null>(null);
  const [picks, setPicks] = useState<Picks>({ buildingId: 'PALISADE', caravanCityId: '' });
  // The empty list makes this run on mount, not at each change of page.
  useEffect(() => onTriggerTip('stronghold_first_open'), []);
  const toOverview = () => setPageId(null);
  // Both a null id and an id without an entry in `pages` lead to the overview.
  const Page = pageId && pages[pageId];
  if (!stronghold) return <FoundingView />;
  if (!Page) return <Overview onOpen={setPageId} />;
  return (
    <main className="stronghold">
      <Header title={strongholdTabInfo(pageId)?.label ?? pageId} subtitle={stronghold.name} tabId={pageId} onBack={toOverview} />
      <div className="outlook">
        <HoldVista site={stronghold} />
        <Page picks={picks} onPick={(pick) => setPicks((known) => ({ ...known, ...pick }))} onOverview={toOverview} />
      </div>
    </main>
  );
}
