/*
 * Tells a player without a stronghold what founding one takes, next to a picture of the place.
 * Three requirements are judged separately: reputation, gold and the site. The first two are plain
 * comparisons with the party, while the third must be sifted out of the general founding check.
 * The founding itself, with its question, is left to `FoundingButton`.
 */
import type { ReactNode } from 'react';
import { returnToMap } from '../../game/cityUpkeep';
import { ResourceIcon } from '../../ui/ResourceIcon';
import { canFoundStronghold, checkStrongholdSite } from '../../world/stronghold/founding';
import { FoundingButton } from './FoundingButton';
import { Header } from './Header';
import { HoldVista } from './HoldVista';
import { useWorld } from './strongholdState';

/** Shown while the band has no stronghold: what it needs to found one. */
export function FoundingView() {
  const world = useWorld();
  const { gold, reputation, x, y } = world.party;
  const { canBuild, reason, requirements } = canFoundStronghold(world.party, world);
  // Compares the exact gold, while the list shows it rounded down. With 99.6 of 100 the row reads
  // 99 / 100 and is unmet; rounding to the nearest would show 100 / 100 beside a cross.
  const hasMeans = reputation >= requirements.reputation && gold >= requirements.gold;
  // `reason` names missing gold or reputation too, which is no objection to the place
  const objection = checkStrongholdSite(world.party, world) ?? (canBuild || !hasMeans ? null : reason);
  // The picture gets a made-up site: the party's own coordinates with the state of a new outpost
  // at peace. HoldVista therefore shows the land of this very place and the description of the
  // rank, not a warning.
  return (
    <main className="stronghold">
      <Header title="建立据点" subtitle="在当前地图位置立起你的第一座前哨" />
      <div className="outlook">
        <HoldVista site={{ x, y, rank: 'OUTPOST', status: 'ACTIVE', raidPhase: 'NONE' }} />
        <section className="panel founding">
          <p>立寨后会出现第一波守卫战，守住后才开放经营。</p>
          <ul>
            <Requirement
              icon={<ResourceIcon id="reputation" decorative />}
              label="声望"
              isMet={reputation >= requirements.reputation}
            >
              {reputation} / {requirements.reputation}
            </Requirement>
            <Requirement icon={<ResourceIcon id="gold" decorative />} label="花费" isMet={gold >= requirements.gold}>
              {Math.floor(gold)} / {requirements.gold}
            </Requirement>
            <Requirement icon={<i className="i i-gate" />} label="位置" isMet={objection === null}>
              {objection ?? '可以立寨'}
            </Requirement>
          </ul>
          <div className="answers">
            <button type="button" className="btn" onClick={returnToMap}>
              返回地图
            </button>
            <FoundingButton isMain>建立前哨</FoundingButton>
          </div>
        </section>
      </div>
    </main>
  );
}

/**
 * One line of the requirements; the caller judges it and passes the verdict in `isMet`.
 */
interface RequirementProps {
  readonly icon: ReactNode;
  readonly label: string;
  readonly isMet: boolean;
  /**
   * The text beside the mark: an amount against its requirement, or for the site either the
   * objection or the approval.
   */
  readonly children: ReactNode;
}

/**
 * The one flag sets the data attribute, the colour and the icon, so they can't contradict each
 * other.
 */
const Requirement = ({ icon, label, isMet, children }: RequirementProps) => (
  <li className="well" data-met={isMet}>
    {icon}
    <span className="label">{label}</span>
    <b className={isMet ? 'good' : 'bad'}>
      <i className={`i i-${isMet ? 'check' : 'close'}`} /> {children}
    </b>
  </li>
);
