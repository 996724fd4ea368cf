/*
 * Lists the band's members with their wounds and offers treatment to those who need it. Each card
 * works out its state from the member and takes its price from `getTreatmentQuote`; the button
 * runs `healMember` through `perform`. Healthy members are listed too, without a button.
 */
import './people.css';
import { getTreatmentQuote, healMember } from '../../city/healer';
import { Bust } from '../../combat-view/units/Bust';
import { getActiveInjuries, roundUpToHalfDay } from '../../combat/rules/injuries';
import { findTraits, isInjuryTrait } from '../../data/traits';
import type { Mercenary } from '../../people/types';
import { ConsumableIcon } from '../../ui/ConsumableIcon';
import { healthMeter } from '../../ui/health';
import { ResourceAmount } from '../../ui/ResourceIcon';
import { TraitName } from '../../ui/TraitName';
import { perform, useParty } from './cityState';

export function HealerView() {
  const { mercenaries } = useParty();
  return (
    <section className="panel pane">
      <header className="head">
        <h2>医馆治疗</h2>
      </header>
      <p className="label">支付费用治疗伤员，费用取决于伤势轻重</p>
      <div className="scroll cards patients">
        {mercenaries.map((member) => (
          <Patient key={member.id} member={member} />
        ))}
      </div>
    </section>
  );
}

/**
 * Shows one member's lost life, passing injuries and permanent ones.
 */
function Patient({ member }: { readonly member: Mercenary }) {
  const { name, background, hp, maxHp, traits } = member;
  // The price is worked out from the party as well as the member, so it is asked for anew whenever
  // the card is drawn.
  const { cost } = getTreatmentQuote(useParty(), member);
  const injuries = getActiveInjuries(member);
  // Either sign is enough: a member with full life but an active injury can still be treated.
  // Permanent injuries do not count, so someone who has only those is shown as healthy.
  const isHurt = hp < maxHp || injuries.length > 0;
  // Permanent injuries are stored among the ordinary traits and are picked out here. They are
  // listed apart from the passing ones, because the treatment does not cover them.
  const scars = findTraits(traits.filter(isInjuryTrait));
  // The loss appears only below full life: 34 of 50 shows -16. Recovery times go through
  // `roundUpToHalfDay`, so the days shown are approximate.
  return (
    <article className="card person" data-hurt={isHurt}>
      <Bust person={member} />
      <span className="name">
        <b>{name}</b> <small className="label">{background}</small>
        <span className={`mark end ${isHurt ? 'bad' : 'good'}`}>{isHurt ? '受伤' : '健康'}</span>
      </span>
      <span className="meter hp" style={healthMeter(hp, maxHp)}>
        <i className="i i-blood" />
        <span className="track" />
        <span>
          生命: {hp} / {maxHp}
          {hp < maxHp && <b className="loss"> -{maxHp - hp}</b>}
        </span>
      </span>
      <ul className="ailments">
        {injuries.map(({ instance, template }) => (
          <li key={instance.instanceId}>
            <ConsumableIcon templateId={template.id} name={template.name} />
            临时：{template.name}（{template.description}，约 {roundUpToHalfDay(instance.remainingRecoveryDays)} 天）
          </li>
        ))}
        {scars.length > 0 && (
          <li>
            永久伤残：
            {scars.map((trait) => (
              <TraitName key={trait.id} trait={trait} />
            ))}{' '}
            <span className="label">（普通医馆无法治疗）</span>
          </li>
        )}
      </ul>
      {isHurt ? (
        <button type="button" className="btn" onClick={() => perform((party) => healMember(party, member.id), '治疗失败')}>
          <span>
            治疗（-
            <ResourceAmount id="gold">{cost}</ResourceAmount>）
          </span>
        </button>
      ) : (
        <span className="label idle">无须治疗</span>
      )}
    </article>
  );
}
