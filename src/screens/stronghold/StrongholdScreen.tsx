import './stronghold.css';
import { useEffect, useState } from 'react';
import { onTriggerTip } from '../../game/tips';
import { strongholdTabInfo } from '../../world/stronghold/labels';
import { Beam } from './Beam';
import { FoundingView } from './FoundingView';
import { HoldVista } from './HoldVista';
import { Overview } from './Overview';
import { pages, type Picks } from './pages';
import { useCampaign } from './strongholdState';

/** The band's own ground: where it is founded, and one page for each thing that it needs. */
export default function StrongholdScreen() {
  const { stronghold } = useCampaign();
  const [pageId, setPageId] = useState<string | null>(null);
  const [picks, setPicks] = useState<Picks>({ buildingId: 'PALISADE', caravanCityId: '' });
  useEffect(() => onTriggerTip('stronghold_first_open'), []);
  const toOverview = () => setPageId(null);
  const Page = pageId && pages[pageId];
  if (!stronghold) return <FoundingView />;
  if (!Page) return <Overview onOpen={setPageId} />;
  return (
    <main className="stronghold">
      <Beam title={strongholdTabInfo(pageId)?.label ?? pageId} subtitle={stronghold.name} tabId={pageId} onBack={toOverview} />
      <div className="outlook">
        <HoldVista site={stronghold} />
        <Page picks={picks} onPick={(pick) => setPicks((known) => ({ ...known, ...pick }))} onOverview={toOverview} />
      </div>
    </main>
  );
}
