/*
 * Shows the list of buildings beside the details of the picked one, and upgrades it. The pick is
 * held by the caller: a click in the list reports the id through `onPick`, and it comes back in
 * `picks` to mark the row and fill the details. The detail panel works out the current and next
 * level, their effects and the price. It learns whether an upgrade is possible by trying it on the
 * rendered party, and repeats the call through `perform` when the player clicks.
 */
import { IconGlyph } from '../../ui/IconGlyph';
import { ResourceAmount } from '../../ui/ResourceIcon';
import {
  buildingEffectTotal,
  buildingIcon,
  buildingImpactText,
  buildingLevelRows,
  buildingName,
  buildingSummary,
  builtBuildingCount,
  formatStrongholdBonus,
} from '../../world/stronghold/labels';
import { getBuildingLevel, getNextBuildingLevel, upgradeStrongholdBuilding } from '../../world/stronghold/ranks';
import { strongholdBuildingIds } from '../../world/stronghold/tables';
import type { PageProps } from './pages';
import { perform, useCampaign, useParty, useStronghold } from './strongholdState';

/**
 * Every building in the table is listed, built or not; one not yet built can be picked like the
 * rest, which is how its first level is bought.
 */
export function BuildingsTab({ picks: { buildingId }, onPick }: PageProps) {
  const stronghold = useStronghold();
  return (
    <div className="rooms">
      <section className="panel room">
        <header className="head">
          <h2>营造名录</h2>
          <span className="label end">
            {builtBuildingCount(stronghold)} / {strongholdBuildingIds.length} 已建
          </span>
        </header>
        <div className="scroll list">
          {strongholdBuildingIds.map((id) => (
            <button
              key={id}
              type="button"
              className="row building"
              aria-current={id === buildingId}
              onClick={() => onPick({ buildingId: id })}
            >
              <IconGlyph icon={buildingIcon(id)} size={44} />
              <span className="about">
                <b>{buildingName(id)}</b>
                <small>{buildingSummary(id)}</small>
              </span>
              <span className="num end">Lv.{getBuildingLevel(stronghold, id)}</span>
            </button>
          ))}
        </div>
      </section>
      <BuildingDetail buildingId={buildingId} />
    </div>
  );
}

/**
 * Has no state of its own, so picking another building or finishing an upgrade simply recomputes
 * everything here.
 */
function BuildingDetail({ buildingId }: { readonly buildingId: string }) {
  const party = useParty();
  const stronghold = useStronghold();
  // Empty when no further level is open to this building at the stronghold's present rank. The
  // panel then shows a note about the cap in place of the price.
  const next = getNextBuildingLevel(useCampaign(), buildingId, stronghold.id);
  const level = getBuildingLevel(stronghold, buildingId);
  const rows = buildingLevelRows(buildingId);
  // The first row speaks for the whole building: its effect type formats the totals of all levels.
  // Without rows there is no type, and the line with the effect is left out.
  const effectType = rows[0]?.effectType;
  // Formats the effect of all levels up to `reached` taken together, not the gain of one step. The
  // line with the effect calls it twice, so a building at level 2 shows the total at 2, an arrow,
  // and the total at 3.
  const effectAt = (reached: number): string => formatStrongholdBonus(effectType!, buildingEffectTotal(buildingId, reached));
  // A trial run during render: only the error is kept and the rest of the result is dropped. It
  // gives the refusal text and disables the button by the same rules that the real upgrade
  // applies. This needs `upgradeStrongholdBuilding` to return its changes and leave its arguments
  // alone; if it altered the party, merely showing the panel would buy the upgrade.
  const { error: refusal } = upgradeStrongholdBuilding(party, buildingId, stronghold.id);
  // The real upgrade, run on the game of the moment. The message is put together from the rendered
  // `level`, so it names the total at the level being bought: from level 1, that of level 2.
  const upgrade = () =>
    perform(
      (game) => upgradeStrongholdBuilding(game.party, buildingId, stronghold.id),
      `${buildingName(buildingId)}升级完成：${effectAt(level + 1)}`,
    );
  return (
    <section className="panel room building-detail">
      <header className="head">
        <h2>{buildingName(buildingId)}</h2>
        <span className="end">
          <small className="label">等级</small> Lv.{level}
        </span>
      </header>
      <div className="scroll texts">
        <div className="portrait">
          <IconGlyph icon={buildingIcon(buildingId)} size={72} />
          <p>{buildingSummary(buildingId)}</p>
        </div>
        <article>
          <h3>作用</h3>
          <p>{buildingImpactText(buildingId)}</p>
          {effectType && (
            <p className="effect">
              {effectAt(level)}
              {next && (
                <>
                  {' → '}
                  <b className="gain">{effectAt(next.level)}</b>
                </>
              )}
            </p>
          )}
        </article>
        {next ? (
          <article>
            <h3>升级消耗</h3>
            <p className="price">
              目标 Lv.{next.level}
              <ResourceAmount id="gold" showLabel className={party.gold < next.goldCost ? 'bad end' : 'end'}>
                {next.goldCost}
              </ResourceAmount>
            </p>
            {refusal && <p className="warn">{refusal}</p>}
          </article>
        ) : (
          <p className="label">该建筑已达到当前据点等级上限。</p>
        )}
        <ol className="levels">
          {rows.map((row) => (
            <li key={row.level} data-built={row.level <= level}>
              <b>Lv.{row.level}</b>
              <span>{row.description}</span>
            </li>
          ))}
        </ol>
      </div>
      <button type="button" className={refusal ? 'btn' : 'btn main'} disabled={refusal !== undefined} onClick={upgrade}>
        升级建筑
      </button>
    </section>
  );
}
