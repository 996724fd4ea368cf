/*
 * Draws the campaign from the party's `campaignState`, which the sections read from the store for
 * themselves, so that nothing has to be handed down except to `Finale`. The panel's own state is
 * just what lies on top: the introduction for newcomers and the open page of the guide. The
 * sections only display; the buttons here lead back to the map or open the guide.
 */
import './campaign.css';
import { useEffect, useState, type CSSProperties, type ReactNode } from 'react';
import { returnToMap } from '../../game/cityUpkeep';
import { gameStore } from '../../game/gameStore';
import { onTriggerTip } from '../../game/tips';
import { useGame } from '../../game/useGame';
import { Dialog } from '../../ui/Dialog';
import { Vista } from '../../ui/PlaceFront';
import { WholeWords } from '../../ui/WholeWords';
import { cityLayoutConfigs } from '../../world/cityFootprints';
import { routeShares } from '../../world/campaign/routeShares';
import { getRouteStages, routeIds, routeNames } from '../../world/campaign/tables';
import type { CampaignState, MajorEvent, RouteId } from '../../world/campaign/types';
import { biomeAt, worldMapSize } from '../../world/gen/tiles';
import { getNationRelation, isHostileNation, nationList, relationLabel } from '../../world/sim/nations';
import { strongholdRankInfo } from '../../world/stronghold/labels';
import { CampaignGuide, type GuidePage } from './CampaignGuide';
import { campaignIntroLines, campaignStanceText } from './campaignWords';
import { Lines } from './Lines';
import { Tally } from '../../ui/Tally';

/**
 * The same id is looked up in `shownTips` and passed to `onTriggerTip`. If the two differed, the
 * introduction would not follow from the tip that was triggered.
 */
const campaignPanelTipId = 'campaign_panel_first_open';

/**
 * Selects just the campaign, so that the sections share one way to it.
 */
const useCampaign = (): CampaignState => useGame(({ party }) => party.campaignState);

/** The state of the campaign: relations to the nations, influence on the routes, the major event and the finale. */
export default function CampaignPanel() {
  // Read once, at the first render and thus before the effect below triggers the tip. Were it read
  // on each render, a change of `shownTips` could take the introduction away while the player is
  // still reading it. A party without the list counts as a newcomer.
  const [isNewcomer, setIsNewcomer] = useState(() => !gameStore.getState().party.shownTips?.includes(campaignPanelTipId));
  // Null means that the guide is closed; a page means that it is open there.
  const [guidePage, setGuidePage] = useState<GuidePage | null>(null);
  useEffect(() => onTriggerTip(campaignPanelTipId), []);
  return (
    <main className="council">
      <header className="lintel">
        <h1>天下战局</h1>
        <span className="label">天下大事会按局势随机推进</span>
        <button type="button" className="btn quiet end" onClick={() => setGuidePage('GUIDE')}>
          玩法说明
        </button>
        <button type="button" className="btn" onClick={returnToMap}>
          返回地图
        </button>
      </header>
      <div className="outlook">
        <Realm />
        <div className="affairs">
          <Relations />
          <Routes />
          <Situation />
        </div>
      </div>
      {guidePage && <CampaignGuide page={guidePage} onTurn={setGuidePage} onClose={() => setGuidePage(null)} />}
      {isNewcomer && (
        <Introduction
          onClose={() => setIsNewcomer(false)}
          onExplain={() => {
            // React applies both changes in one render, so the guide takes the introduction's
            // place without the bare panel showing in between.
            setIsNewcomer(false);
            setGuidePage('GUIDE');
          }}
        />
      )}
    </main>
  );
}

/** A picture of the three routes: a city for Qin, the band's stronghold, and a city for the other lords. */
function Realm() {
  // The scenery takes its biome from the tile on which the party stands, so the picture changes
  // with the place from which the panel is opened.
  const { stronghold, finaleState: finale } = useCampaign();
  const biome = useGame(({ tiles, party: { x, y } }) => biomeAt(tiles, x, y, worldMapSize));
  const city = cityLayoutConfigs.get('CAPITAL')!.assetPath;
  // A band without a stronghold gets the picture of an outpost, so the middle place is not left
  // empty.
  const own = strongholdRankInfo(stronghold ?? { rank: 'OUTPOST' }).picture;
  // The place serves as the key because the same city picture occurs twice; its path would be a
  // duplicate key.
  const seats = [city, own, city].map((seat, place) => <img key={place} src={seat} alt="" />);
  // The ending's title is the caption only if the finale is resolved and the title is not empty.
  // In all other cases the first line of the introduction stands here.
  return (
    <Vista biome={biome} scenery={seats}>
      <WholeWords>{(finale?.resolved && finale.endingTitle) || campaignIntroLines[0]!}</WholeWords>
    </Vista>
  );
}

function Relations() {
  const party = useGame((game) => game.party);
  return (
    <section className="panel relations">
      <h2 className="head">各国关系</h2>
      <ul>
        {nationList.map(({ id, name, color }) => {
          // The label and the rounded number both come from this value, but the label is chosen
          // before rounding: -13.6 is shown as -14, while `relationLabel` still gets -13.6.
          const relation = getNationRelation(party, id);
          // Hostility is asked for separately and outranks the label of the relation, so a hostile
          // nation reads as hostile whatever its number is.
          const isHostile = isHostileNation(party, id);
          return (
            <li key={id} style={{ '--nation': color } as CSSProperties}>
              <b>{name}</b>
              <span className={isHostile ? 'bad' : 'label'}>
                {isHostile ? '敌对' : relationLabel(relation)} · {Math.round(relation)}
              </span>
            </li>
          );
        })}
      </ul>
    </section>
  );
}

function Routes() {
  const { routeInfluence, lockedRoute, stronghold } = useCampaign();
  // Negative influence counts as zero here, although the list below prints the raw number.
  // Influences of 34, 21 and 12 add up to 67 and give about 50.7, 31.3 and 17.9 percent. If no
  // route has gained anything, each gets a third, which also avoids a division by zero.
  const shares = routeShares(routeInfluence);
  // Rounds for the text only. The bar uses the exact shares, because rounded ones may not fill it:
  // three equal shares read 33% each, which makes 99.
  const percent = (route: RouteId): string => `${Math.round(shares[route])}%`;
  return (
    <section className="panel directions">
      <h2 className="head">主线方向</h2>
      <div className="shares">
        {routeIds.map((route) => (
          <span
            key={route}
            data-route={route}
            title={`${routeNames[route]} ${percent(route)}`}
            style={{ width: `${shares[route]}%` }}
          />
        ))}
      </div>
      <ul>
        {routeIds.map((route) => (
          <li key={route} data-route={route}>
            <b>{routeNames[route]}</b>
            <span className="num">{percent(route)}</span>
            <small>影响 {routeInfluence[route]}</small>
          </li>
        ))}
      </ul>
      <Tally
        rows={[
          ['主路线', lockedRoute ? routeNames[lockedRoute] : '尚未表态'],
          ['据点', stronghold ? stronghold.name : '尚未建立'],
        ]}
      />
      {!stronghold && <p className="label">前往据点页建立营寨</p>}
    </section>
  );
}

/** Once the finale has begun, no further event is announced. */
const noMoreEvents = '大势已成，不会再有新的天下大事。';

function Situation() {
  const campaign = useCampaign();
  // A running event is shown even when the final phase has started; the phase only decides which
  // sentence appears when there is no event. The days left are rounded up and never negative: a
  // duration of 10 with 7.4 days elapsed leaves 2.6, shown as 3.
  const { activeMajorEvent: event, finalPhaseStarted } = campaign;
  return (
    <section className="panel situation">
      <h2 className="head">当前状态</h2>
      <div className="scroll">
        <h3>
          天下大事
          {event && <span className="mark warn end">余 {daysLeft(event)} 天</span>}
        </h3>
        {event ? (
          <>
            <h4>{event.name}</h4>
            <p>{event.description}</p>
            <p className="label">{event.hint}</p>
          </>
        ) : (
          <p>{finalPhaseStarted ? noMoreEvents : '当前暂无进行中的大事。诸国只是暂时喘息，下一轮变局仍会到来。'}</p>
        )}
        <hr className="rule" />
        <h3>终局状态</h3>
        <Finale campaign={campaign} />
      </div>
    </section>
  );
}

/** Rounded up, so that a day that has begun counts. */
const daysLeft = ({ duration, daysElapsed }: MajorEvent): number => Math.max(0, Math.ceil(duration - daysElapsed));

/**
 * Picks one of five texts, and the order of the tests matters. Without a finale, a started final
 * phase comes before the locked route, since the route alone would still show the text on the
 * band's stance. With a finale, the ending comes before the chapters.
 */
function Finale({ campaign }: { readonly campaign: CampaignState }): ReactNode {
  const { finaleState: finale, finalPhaseStarted, lockedRoute } = campaign;
  if (!finale) {
    if (finalPhaseStarted) return <p>大势已成，终局委托即将放出，请前往酒肆查看新动向。</p>;
    return <p>{lockedRoute ? campaignStanceText[lockedRoute] : '你仍可在秦廷、诸侯、自立之间继续下注，主路线尚未锁定。'}</p>;
  }
  const { routeId, currentStageIndex, completedStageIds, resolved, endingTitle, endingDescription } = finale;
  // `||` rather than `??` lets an empty title or description fall back to the general words too.
  if (resolved) {
    return (
      <>
        <h4>{endingTitle || '终局已定'}</h4>
        <p>{endingDescription || '本局主线终局已结算。'}</p>
      </>
    );
  }
  // The index is printed as it is, so it has to count from 1. With an index of 3 and two completed
  // stages, the heading names chapter 3 and the line below says that 2 are done.
  return (
    <>
      <h4>
        {routeNames[routeId]} · 第 {currentStageIndex} 章
      </h4>
      <p>
        已完成 {completedStageIds.length} / {getRouteStages(routeId).length} 章，去酒肆承接下一章终局委托。
      </p>
    </>
  );
}

interface IntroductionProps {
  readonly onExplain: () => void;
  readonly onClose: () => void;
}

/**
 * Dismissing the dialog does the same as the button that enters the campaign. Only `onExplain`
 * goes on to the guide.
 */
const Introduction = ({ onExplain, onClose }: IntroductionProps) => (
  <Dialog
    title={
      <>
        <small className="label">天下战局</small> 乱世不会等你准备好
      </>
    }
    onDismiss={onClose}
    testId="campaign-introduction"
  >
    <Lines lines={campaignIntroLines} />
    <div className="answers">
      <button type="button" className="btn" onClick={onExplain}>
        查看说明
      </button>
      <button type="button" className="btn main" onClick={onClose}>
        进入战局
      </button>
    </div>
  </Dialog>
);
