/*
 * Shows how the campaign stands and lets a tester push it forward, by route or by major event. The
 * chosen route serves two cards: it is locked, finished or besieged in the first, and in the
 * second it is the one by which a major event is resolved. The texts returned by the campaign
 * handlers share one `answer`, which is shown in the last card. `WarState` reads the store itself,
 * so it follows the changes without being told.
 */
import { useState, type CSSProperties } from 'react';
import { biomesById } from '../../data/biomes';
import { onGMStartSiegeBattle } from '../../game/battleGm';
import { useGame } from '../../game/useGame';
import { onGMLockCampaignRoute, onGMResolveMajorEvent, onGMStartFinale, onGMStartMajorEvent } from '../../game/worldGm';
import { campaignStatus, routeStandings } from '../../gm/campaignOverview';
import { cityStateLabel, majorEvents, routeIds, routeNames } from '../../world/campaign/tables';
import type { RouteId } from '../../world/campaign/types';
import { Answer, Card, InGame, Select } from './fields';

const routes = routeIds.map((id) => ({ id, label: routeNames[id] }));
const events = majorEvents.map(({ id, name }) => ({ id, label: name }));

export function CampaignTab() {
  const [route, setRoute] = useState<RouteId>('QIN');
  // The first event in the table is chosen at the start. An empty table gives '', and the button
  // that starts an event is then disabled.
  const [eventId, setEventId] = useState(majorEvents[0]?.id ?? '');
  // One text for both cards, so a new answer replaces the last, whichever card it came from. The
  // siege button leaves it as it is.
  const [answer, setAnswer] = useState('');
  return (
    <div className="gm-cards">
      <WarState />
      <Card title="路线测试">
        <Select
          label="路线"
          choices={routes}
          value={route}
          onChange={(id) => {
            // The cast holds because the choices are made from `routeIds`.
            setRoute(id as RouteId);
            // The old answer was about the route chosen before, so it must not stay beside the new
            // one.
            setAnswer('');
          }}
        />
        <InGame>
          <div className="keys">
            <button type="button" className="btn" onClick={() => setAnswer(onGMLockCampaignRoute(route))}>
              锁定路线
            </button>
            <button type="button" className="btn" onClick={() => setAnswer(onGMStartFinale(route))}>
              进入终局
            </button>
          </div>
        </InGame>
        <button type="button" className="btn" onClick={() => onGMStartSiegeBattle(route)}>
          速测攻城
        </button>
      </Card>
      <Card title="天下大事测试">
        <Select
          label="大事"
          choices={events}
          value={eventId}
          onChange={(id) => {
            setEventId(id);
            setAnswer('');
          }}
        />
        <InGame>
          <div className="keys">
            <button
              type="button"
              className="btn"
              disabled={events.length === 0}
              onClick={() => setAnswer(onGMStartMajorEvent(eventId))}
            >
              触发大事
            </button>
            <button type="button" className="btn" onClick={() => setAnswer(onGMResolveMajorEvent(route))}>
              按路线结算
            </button>
          </div>
        </InGame>
        <EventFacts eventId={eventId} />
      </Card>
      <Card
        title="推荐测试流程"
        note="触发一个天下大事，选择秦廷、诸侯或自立结算，重复观察路线影响；需要快速验收终局时，直接锁定路线并进入终局，再去任一城邑酒肆接终局委托。"
      >
        <Answer text={answer} />
      </Card>
    </div>
  );
}

function WarState() {
  // During the first day the floor is 0, which would read as no day at all: 0.4 is shown as 1, and
  // 3.9 as 3.
  const day = useGame(({ party }) => Math.floor(party.day) || 1);
  const campaign = useGame(({ party }) => party.campaignState);
  // Pairs of label and value. The label is also the React key, so no two may be alike.
  const facts = [
    ['当前天数', day],
    ['秦势压力', `${Math.round(campaign.qinProgress)} / 100`],
    ['下一大事', `Day ${Math.floor(campaign.nextEventDay)}`],
    ['锁定路线', campaign.lockedRoute ? routeNames[campaign.lockedRoute] : '未锁定'],
  ];
  // `share` is a percentage, while the style property gets a fraction: a share of 37.5 with an
  // influence of 12.2 sets `--share` to 0.375 and prints `38%/12`. The cast is needed because
  // `CSSProperties` doesn't know custom properties.
  return (
    <Card title="战局状态">
      <dl className="facts">
        {facts.map(([name, value]) => (
          <div key={name}>
            <dt className="label">{name}</dt>
            <dd>{value}</dd>
          </div>
        ))}
      </dl>
      {routeStandings(campaign).map(({ route, influence, share }) => (
        <div key={route} className="standing" style={{ '--share': share / 100 } as CSSProperties}>
          <span>{routeNames[route]}</span>
          <span className="track" />
          <span className="num">
            {Math.round(share)}%/{Math.round(influence)}
          </span>
        </div>
      ))}
      <p>当前状态：{campaignStatus(campaign)}</p>
    </Card>
  );
}

function EventFacts({ eventId }: { readonly eventId: string }) {
  // An id that isn't in the table falls back to the first event; only an empty table leaves
  // nothing to show.
  const event = majorEvents.find(({ id }) => id === eventId) ?? majorEvents[0];
  if (!event) return null;
  const { defaultRoute, duration, affectedBiomes, cityState } = event;
  // A biome that is missing from the table appears under its id, so the list still names each
  // region.
  const regions = affectedBiomes.map((id) => biomesById.get(id)?.name ?? id).join('、');
  return (
    <p className="label">
      默认倾向：{routeNames[defaultRoute]}， 持续 {duration} 天， 影响区域：{regions}， 局势目标：{cityStateLabel(cityState)}
    </p>
  );
}
