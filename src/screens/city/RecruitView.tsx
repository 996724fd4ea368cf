/*
 * Shows the city's recruits as a list beside a sheet for the chosen one, and hires from that
 * sheet. Only the id of the choice is kept as state; the recruit is looked up in the city's
 * current list on each render. The cards and the hiring footer both take the price from the same
 * quote function, so they agree. Hiring goes through the shared perform, which applies the change
 * to the store and tells the player how it went.
 */
import './people.css';
import { useState } from 'react';
import { cityFacilitiesById } from '../../city/facilities';
import { getHireQuote, hireRecruit } from '../../city/hiring';
import { Bust } from '../../combat-view/units/Bust';
import { Figure } from '../../combat-view/units/Figure';
import { getBackgroundPerkGroups } from '../../data/perks';
import { onUseRecruitRefreshAd } from '../../game/placements';
import { onTutorialEvent } from '../../game/tutorialEvents';
import { countActiveRoster, getMaxDeploySize, getMaxRosterSize } from '../../people/roster';
import type { Mercenary } from '../../people/types';
import { BackgroundIcon } from '../../ui/BackgroundIcon';
import { IconGlyph } from '../../ui/IconGlyph';
import { ResourceAmount } from '../../ui/ResourceIcon';
import { perform, useCity, useParty } from './cityState';
import { RecruitDetail } from './RecruitDetail';
import { RefreshButton } from './RefreshButton';

/**
 * With no recruits the sheet is left out entirely and only the list with its notice remains. With
 * recruits but no choice the sheet is rendered with a hint, and data-open is false.
 */
export function RecruitView() {
  const { recruits } = useCity();
  const { mercenaries, maxRosterSize, maxDeploySize } = useParty();
  const [chosenId, setChosenId] = useState<string | null>(null);
  // An id that has left the list gives undefined, the same as no choice, so the sheet falls back
  // to its hint without any cleaning up. The result is an object of this very array, which is why
  // the cards may be compared with it by identity.
  const chosen = recruits.find(({ id }) => id === chosenId);
  return (
    <div className="panes recruiting">
      <section className="panel pane people">
        <header className="head">
          <h2>可招募人员</h2>
          <span className="end">
            <RefreshButton placement="RECRUIT_REFRESH" refresh={onUseRecruitRefreshAd} />
          </span>
        </header>
        <p className="label">
          随行 {countActiveRoster(mercenaries)}/{getMaxRosterSize(maxRosterSize)} 人 · 上阵上限 {getMaxDeploySize(maxDeploySize)}{' '}
          人
        </p>
        <div className="scroll list">
          {recruits.map((recruit) => (
            <RecruitCard
              key={recruit.id}
              recruit={recruit}
              isChosen={recruit === chosen}
              onChoose={() => setChosenId(recruit === chosen ? null : recruit.id)}
            />
          ))}
          {recruits.length === 0 && (
            <p className="nothing">
              此处已无可用之才
              <small>他日再来或许会有新面孔</small>
            </p>
          )}
        </div>
      </section>
      {recruits.length > 0 && (
        <div className="sheet" data-open={chosen !== undefined}>
          <section className="panel pane">
            {chosen ? (
              <>
                <div className="stage">
                  <Figure person={chosen} />
                </div>
                <RecruitDetail key={chosen.id} recruit={chosen} />
              </>
            ) : (
              <p className="nothing">
                <IconGlyph icon={cityFacilitiesById.get('RECRUIT')!.icon} size={64} />
                从列表中选择
                <small>一名候选人以查看详情</small>
                <small>点击下方按钮进行雇佣</small>
              </p>
            )}
          </section>
          {chosen && <Hiring recruit={chosen} />}
        </div>
      )}
    </div>
  );
}

interface CardProps {
  readonly recruit: Mercenary;
  readonly isChosen: boolean;
  /**
   * Works as a toggle: a click on the card already chosen clears the choice.
   */
  readonly onChoose: () => void;
}

function RecruitCard({ recruit, isChosen, onChoose }: CardProps) {
  const party = useParty();
  // Only the price is used here. It is marked bad when the gold is less than the price, so 100
  // gold against a price of 100 stays unmarked, and 99 does not. The card can be chosen either
  // way.
  const { price } = getHireQuote(party, recruit);
  // Without perk groups the card simply lacks its last line.
  const groups = getBackgroundPerkGroups(recruit);
  return (
    <button type="button" className="card person" aria-pressed={isChosen} onClick={onChoose}>
      <Bust person={recruit} />
      <span className="name" data-rarity={recruit.isLegendary ? 'LEGENDARY' : undefined}>
        {recruit.isLegendary && '★ '}
        {recruit.name}
      </span>
      <span className="origin">
        <BackgroundIcon person={recruit} />
        {recruit.background}
      </span>
      <span className="price">
        <ResourceAmount id="gold" className={party.gold < price ? 'bad' : ''}>
          {price}
        </ResourceAmount>
        <small className="label">{recruit.salary}/日</small>
      </span>
      {groups && (
        <small className="gifts">
          出身专长 · 需学习
          {[groups.primary, groups.secondary].map(({ id, name, purpose }) => (
            <span key={id}>
              {' · '}
              {name}：{purpose}
            </span>
          ))}
        </small>
      )}
    </button>
  );
}

function Hiring({ recruit }: { readonly recruit: Mercenary }) {
  // Both the button's text and whether it can be pressed come from the quote, so no hiring rule is
  // kept in this component.
  const { price, canHire, label } = getHireQuote(useParty(), recruit);
  // Sends the id, not the rendered recruit, because perform hands over the party and city as they
  // are in the store at the moment of the click.
  const hire = () => {
    // When hiring is refused by throwing, perform tells the player and returns null, and the
    // tutorial hears nothing. Otherwise the new party is already in the store when the event is
    // sent.
    if (perform((party, city) => hireRecruit(party, city, recruit.id), '招募失败')) onTutorialEvent('RECRUIT_SUCCESS');
  };
  return (
    <footer className="panel deed hiring">
      <span className="terms">
        <b>{recruit.name}</b>
        <span className="label">
          雇佣费 <ResourceAmount id="gold">{price}</ResourceAmount> · 日薪 {recruit.salary}/日
        </span>
      </span>
      <button type="button" className="btn main" disabled={!canHire} onClick={hire}>
        {label}
      </button>
    </footer>
  );
}
