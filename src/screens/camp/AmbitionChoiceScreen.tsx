/*
 * Lets the player choose an ambition for the company or, where offered, none for now. The offer is
 * drawn from the party when the screen opens and then stays fixed. One piece of state remembers
 * which choice has been tapped once: a second tap on the same one calls the handler, a tap on
 * another moves the mark there, and a timer removes it.
 */
import './ambitions.css';
import { useEffect, useState } from 'react';
import { ambitionGold, ambitionTypeInfo, offerAmbitionChoices, type AmbitionRule } from '../../camp/ambitions';
import { gameStore } from '../../game/gameStore';
import { WholeWords } from '../../ui/WholeWords';
import { useWindow } from '../../ui/useWindow';
import { onPityUpdate, onSelectAmbition, onSelectNoAmbition } from '../../game/worldHandlers';
import { ResourceAmount } from '../../ui/ResourceIcon';

const armedMs = 2200;
/**
 * A symbol can't equal the id of a rule, so declining shares the state `armed` with the ambitions
 * without a clash.
 */
const none = Symbol('no ambition');

/** Every choice must be tapped twice within `armedMs`, so that none is made by accident. */
export default function AmbitionChoiceScreen() {
  // The initializer runs once on opening. Drawing again on each render could exchange the choices
  // between the first tap and the second.
  const [{ choices, showNoAmbition, updatedPityCounters }] = useState(() => offerAmbitionChoices(gameStore.getState().party));
  const [armed, setArmed] = useState<string | typeof none | null>(null);
  // The offer comes with updated counters, which are passed on after rendering, because a render
  // must not change the state of the game.
  useEffect(() => onPityUpdate(updatedPityCounters), [updatedPityCounters]);
  useEffect(() => {
    if (armed === null) return undefined;
    // Each change of `armed` clears the old timer first, so a newly tapped choice gets its full
    // time. One tap at 0 ms and another choice at 2000 ms leave the second armed until 4200 ms,
    // not 2200.
    const timer = setTimeout(() => setArmed(null), armedMs);
    return () => clearTimeout(timer);
  }, [armed]);
  const screen = useWindow<HTMLElement>();
  // An empty offer still shows the screen if declining is possible. With neither there would be
  // nothing to press, so nothing is rendered.
  if (choices.length === 0 && !showNoAmbition) return null;
  return (
    <main ref={screen} className="ambitions" role="dialog" aria-modal="true" aria-labelledby="ambitions-title">
      <header>
        <small>选定志向</small>
        <h1 id="ambitions-title">立下何等宏愿？</h1>
        <p className="label">
          <WholeWords>选择一个目标作为战团的志向，完成后将增加声望并提升全员士气</WholeWords>
        </p>
      </header>
      <div className="vows">
        {choices.map((rule) => (
          <Vow
            key={rule.id}
            rule={rule}
            isArmed={armed === rule.id}
            onPress={() => (armed === rule.id ? onSelectAmbition(rule.id) : setArmed(rule.id))}
          />
        ))}
      </div>
      <footer>
        {showNoAmbition && (
          <button type="button" className="btn" onClick={() => (armed === none ? onSelectNoAmbition() : setArmed(none))}>
            {armed === none ? '再次点击确认：暂无志向' : '暂无志向 — 约7日后再议'}
          </button>
        )}
        <p className="label">选定后可随时取消（点击目标），但会降低全员士气</p>
      </footer>
    </main>
  );
}

interface VowProps {
  readonly rule: AmbitionRule;
  readonly isArmed: boolean;
  /**
   * Called for the first tap and the second alike. The parent decides by `armed` whether to mark
   * the choice or to carry it out.
   */
  readonly onPress: () => void;
}

function Vow({ rule, isArmed, onPress }: VowProps) {
  const { name, description, type, reputationReward } = rule;
  // Worked out from the party as it is at this render. An ambition without gold shows no gold
  // entry, while the reputation is listed regardless.
  const gold = ambitionGold(rule, gameStore.getState().party);
  const { name: typeName, icon } = ambitionTypeInfo(type);
  return (
    <button type="button" className="panel vow" aria-current={isArmed} onClick={onPress}>
      <span className="kind">
        <i className={`i i-${icon}`} /> {typeName}
      </span>
      {isArmed && <span className="badge">再次点击确认</span>}
      <b>{name}</b>
      <span className="told">
        <WholeWords>{description}</WholeWords>
      </span>
      <span className="reward">
        <small className="label">奖励</small>
        <ResourceAmount id="reputation" showLabel>
          +{reputationReward}
        </ResourceAmount>
        {gold > 0 && (
          <ResourceAmount id="gold" showLabel>
            +{gold}
          </ResourceAmount>
        )}
        <span className="good">+ 全员士气提升</span>
      </span>
    </button>
  );
}
