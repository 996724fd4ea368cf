/*
 * Lists the band's strongholds, makes the chosen one active, and offers to move the active one to
 * where the band stands. A click on a row writes the active id to the store and then goes back to
 * the overview, which reads the stronghold from there. The second panel depends on the active
 * stronghold's status: the progress of a move under way, or a quote for a new one. A new move
 * passes through a dialog before `perform` carries it out.
 */
import { useState } from 'react';
import { update } from '../../game/gameStore';
import { ConfirmDialog } from '../../ui/ConfirmDialog';
import { IconGlyph } from '../../ui/IconGlyph';
import { ResourceAmount } from '../../ui/ResourceIcon';
import { canFoundStronghold } from '../../world/stronghold/founding';
import { builtBuildingCount, strongholdRankInfo, strongholdRankName } from '../../world/stronghold/labels';
import { getStrongholdRelocationQuote, relocateStronghold } from '../../world/stronghold/relocation';
import { setActiveStronghold } from '../../world/stronghold/stronghold';
import type { Stronghold } from '../../world/stronghold/types';
import type { MapPoint } from '../../world/types';
import { conditionOf, relocationDaysLeft } from './condition';
import { FoundingButton } from './FoundingButton';
import type { PageProps } from './pages';
import { perform, useCampaign, useParty, useStronghold, useWorld } from './strongholdState';

/**
 * The numbers of a stronghold's place: those of its tile, the one nearest to where the band stood. While the band is there they are the
 * map's, which rounds the band's position down.
 */
function numbersOf(band: MapPoint, x = 0, y = 0): readonly number[] {
  // Both sides are rounded for the comparison, but the band's position is rounded down for the
  // result. With the band at 12.7, 8.6 a place at 13, 9 counts as here and gives 12, 8; a place at
  // 20, 9 stays 20, 9. A missing coordinate counts as 0.
  const [column, row] = [Math.round(x), Math.round(y)];
  const isHere = column === Math.round(band.x) && row === Math.round(band.y);
  return isHere ? [Math.floor(band.x), Math.floor(band.y)] : [column, row];
}

export function SitesTab({ onOverview }: PageProps) {
  const world = useWorld();
  const { strongholds } = useCampaign();
  const current = useStronghold();
  // The reason is shown below the list, so the strongholds stay visible and can be chosen when no
  // new one can be founded.
  const { canBuild, reason } = canFoundStronghold(world.party, world);
  const visit = ({ id }: Stronghold) => {
    // The id goes into the party as the store holds it now, not as this render saw it. It is set
    // before the overview opens, so that the overview draws the chosen stronghold.
    update(({ party }) => ({ party: setActiveStronghold(party, id) }));
    onOverview();
  };
  return (
    <div className="rooms">
      <section className="panel room">
        <header className="head">
          <h2>辖地</h2>
          <span className="end">
            <FoundingButton onFounded={onOverview}>新建前哨</FoundingButton>
          </span>
        </header>
        <div className="scroll list">
          {strongholds.map((stronghold) => (
            <Site
              key={stronghold.id}
              stronghold={stronghold}
              isCurrent={stronghold.id === current.id}
              onVisit={() => visit(stronghold)}
            />
          ))}
          {!canBuild && <p className="label">{reason}</p>}
        </div>
      </section>
      {current.status === 'RELOCATING' ? <OnTheMove /> : <Relocation />}
    </div>
  );
}

interface SiteProps {
  readonly stronghold: Stronghold;
  readonly isCurrent: boolean;
  readonly onVisit: () => void;
}

function Site({ stronghold, isCurrent, onVisit }: SiteProps) {
  // The relocation target is read for a stronghold with the status RELOCATING and follows the
  // present place after an arrow.
  const { name, x, y, status, relocationTargetX, relocationTargetY, integrity } = stronghold;
  const band = useParty();
  const { label, tone } = conditionOf(stronghold);
  return (
    <button type="button" className="row site" aria-current={isCurrent} onClick={onVisit}>
      <IconGlyph icon={strongholdRankInfo(stronghold).picture} size={56} />
      <span className="about">
        <b>{name}</b>
        <small>
          {strongholdRankName(stronghold)} · {numbersOf(band, x, y).join(', ')}
          {status === 'RELOCATING' && ` → ${numbersOf(band, relocationTargetX, relocationTargetY).join(', ')}`}
        </small>
        <small>
          完整度 {integrity} · 建筑 {builtBuildingCount(stronghold)}
        </small>
      </span>
      <span className="state end" data-tone={tone}>
        {label}
      </span>
    </button>
  );
}

/**
 * The days left are counted from `band.day`, rounded up and held at 1 or more: a move that ends on
 * day 66.1 shows 2 on day 64.3, and an overdue one still shows 1.
 */
function OnTheMove() {
  const band = useParty();
  const stronghold = useStronghold();
  const { name, relocationTargetX, relocationTargetY } = stronghold;
  return (
    <section className="panel room">
      <h2 className="head">{name}正在迁移</h2>
      <p>
        目标（{numbersOf(band, relocationTargetX, relocationTargetY).join('，')}） · 剩余约{' '}
        {relocationDaysLeft(stronghold, band.day)} 天
      </p>
      <p className="label">迁移期间建筑加成、经营收入和据点设施全部停用。</p>
      <span className="state" data-tone="violet">
        迁移中
      </span>
    </section>
  );
}

function Relocation() {
  const world = useWorld();
  const { id, name } = useStronghold();
  // The quote follows the band: target, price and duration are worked out again at each render
  // from the current world.
  const quote = getStrongholdRelocationQuote(world.party, id, world, world.entities);
  const { canRelocate, reason, targetX, targetY, goldCost, durationDays } = quote;
  const [isAsking, setIsAsking] = useState(false);
  // The dialog closes first, so it is gone whether or not the move is accepted. The move then uses
  // the game that `perform` passes in, not the world from which the quote was made.
  const relocate = () => {
    setIsAsking(false);
    perform((game) => relocateStronghold(game.party, id, game, game.entities));
  };
  // The panel and the dialog share this text, so both name the same target.
  const target = `（${numbersOf(world.party, targetX, targetY).join('，')}）`;
  return (
    <section className="panel room">
      <h2 className="head">迁移至队伍当前位置</h2>
      <p>
        目标{target}· <ResourceAmount id="gold">{goldCost}</ResourceAmount> 金 · 预计 {durationDays} 天
      </p>
      <p className={canRelocate ? 'label' : 'warn'}>
        {canRelocate ? '建筑、库存与驻军保留；迁移期间效果停用，原有商路中断。' : reason}
      </p>
      <button type="button" className="btn" disabled={!canRelocate} onClick={() => setIsAsking(true)}>
        开始迁移
      </button>
      <ConfirmDialog
        open={isAsking}
        title="确认迁移据点"
        message={`将「${name}」迁往当前位置${target}，花费 ${goldCost} 金，预计耗时 ${durationDays} 天。迁移期间所有据点效果与设施停用，原有商路中断。`}
        confirmText="开始迁移"
        onConfirm={relocate}
        onCancel={() => setIsAsking(false)}
      />
    </section>
  );
}
