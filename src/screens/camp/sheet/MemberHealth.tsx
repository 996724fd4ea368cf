/*
 * Forecasts a member's recovery without changing anything: the figures are worked out from the
 * party's present medicine, repair supplies, hunger and stronghold bonuses. Temporary injuries and
 * the recovery of health and gear are separate sections, and each vanishes when it has nothing to
 * tell. The compact form keeps the rates and counts but leaves out the meters and the list of worn
 * items.
 */
import type { CSSProperties } from 'react';
import { applyDailyHealing } from '../../../combat/rules/healing';
import { getActiveInjuries, roundUpToHalfDay } from '../../../combat/rules/injuryRecords';
import { injuryRules } from '../../../combat/rules/injuryRules';
import { isDamaged } from '../../../data/items/repairs';
import type { ItemInstance } from '../../../data/items/types';
import type { Mercenary } from '../../../people/types';
import { ConsumableIcon } from '../../../ui/ConsumableIcon';
import { healthMeter } from '../../../ui/health';
import { getRepairPoints, isStarving, repairCost } from '../../../world/sim/upkeep';
import { getStrongholdBonuses } from '../../../world/stronghold/bonuses';
import { useCampLayout } from '../campLayout';
import { useParty } from '../campState';

interface Props {
  readonly member: Mercenary;
}

/** The member's injuries, and how fast his health and his gear recover. */
export function MemberHealth({ member }: Props) {
  return (
    <>
      <Injuries member={member} />
      <Recovery member={member} />
    </>
  );
}

function Injuries({ member }: Props) {
  const { day } = useParty();
  const injuries = getActiveInjuries(member);
  if (injuries.length === 0) return null;
  // The day of healing is today plus the remaining time, rounded up to half days: on day 12, with
  // the remainder rounded up to 1.5, it shows 13.5.
  return (
    <section className="injuries">
      <h3>临时伤势（可带伤出战）</h3>
      {injuries.map(({ instance, template: { id, name, description } }) => (
        <p key={instance.instanceId}>
          <ConsumableIcon templateId={id} name={name} />
          <span>
            {name}：{description}；约第 {(day + roundUpToHalfDay(instance.remainingRecoveryDays)).toFixed(1)} 天痊愈
          </span>
        </p>
      ))}
    </section>
  );
}

/** On the march: a camp on the map is struck when the player returns from here. */
function Recovery({ member }: Props) {
  const party = useParty();
  const { form } = useCampLayout();
  const { hp, maxHp, name, equipment } = member;
  const { armor, helmet, offHand, mainHand } = equipment;
  // Empty slots and undamaged pieces drop out here. The type guard tells TypeScript so, which lets
  // the code below use the items without null checks.
  const damaged = [armor, helmet, offHand, mainHand].filter((item): item is ItemInstance => Boolean(item && isDamaged(item)));
  const isHurt = hp < maxHp;
  if (!isHurt && damaged.length === 0) return null;
  const isHungry = isStarving(party);
  // where it runs short, those in greater need get it
  const hasMedicine = applyDailyHealing(party.mercenaries, party.medicine).caredMercenaryIds.includes(member.id);
  // The medicine's share counts only if this member is among those cared for, while the
  // stronghold's bonus is added in either case.
  const care = (hasMedicine ? injuryRules.medicineHpHealPerHalfDay : 0) + getStrongholdBonuses(party.campaignState).healBonus;
  // A `care` of 3 shows `+4~5`. Hunger overrides it: a starving band sees a loss, however large
  // `care` is.
  const healing = isHungry ? '减2~4' : `+${1 + care}~${2 + care}`;
  // Hunger is tested first here too, so that the label agrees with `healing` even when there is
  // medicine for him.
  const supply = isHungry ? '断粮' : hasMedicine ? '含医药加成' : '无医药';
  const hasSupplies = party.repairSupplies >= repairCost;
  // Supplies that don't cover one `repairCost` show as `+0`, so the line stays visible and tells
  // that the repair stands still.
  const repair = `+${hasSupplies ? getRepairPoints(party) : 0}`;
  // `healing` and `repair` are worked out above this branch so that both forms show the same
  // numbers.
  if (form === 'compact')
    return (
      <section className="recovery">
        {isHurt && (
          <p>
            生命恢复 {hp}/{maxHp}（{healing}/半日）
          </p>
        )}
        {damaged.length > 0 && (
          <p>
            修复中 {damaged.length} 件（{repair}/半日）
          </p>
        )}
      </section>
    );
  return (
    <section className="recovery">
      {isHurt && (
        <>
          <h3>
            生命恢复中{' '}
            <small>
              （{name} {hp}/{maxHp} HP，每半日 {healing}，{supply}）
            </small>
          </h3>
          <span className="meter hp" style={healthMeter(hp, maxHp)}>
            <span className="track" />
          </span>
        </>
      )}
      {damaged.length > 0 && (
        <>
          <h3>
            装备修复中{' '}
            <small>
              （每件每半日 {repair} 耐久，{hasSupplies ? '含修甲材料加成' : '无修甲材料'}）
            </small>
          </h3>
          {damaged.map((item) => (
            <Wear key={item.id} item={item} />
          ))}
        </>
      )}
    </section>
  );
}

function Wear({ item: { name, durability, maxDurability } }: { readonly item: ItemInstance }) {
  // The share left drives both the bar and its grade. The bounds are strict: 30 of 60 gives 0.5
  // and counts as `some`, and 15 of 60 gives 0.25 and counts as `little`.
  const left = durability / maxDurability;
  return (
    <p className="wear" data-left={left > 0.5 ? 'much' : left > 0.25 ? 'some' : 'little'}>
      <span>{name}</span>
      <span className="meter" style={{ '--v': left } as CSSProperties}>
        <span className="track" />
      </span>
      <b className="num">
        {durability}/{maxDurability}
      </b>
    </p>
  );
}
