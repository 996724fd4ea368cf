/*
 * Shows the selected ability's name, costs, range and description while the player decides where
 * to use it. The outer component gathers the conditions from the battle and the interface state,
 * and the inner one draws the card for a unit and an ability that are surely there. Costs and
 * range are asked for this unit, not read from the ability alone.
 */
import '../hud/orderCards.css';
import { abilityRange, getAbilityApCost, getAbilityFatigueCost } from '../../combat/rules/abilityCosts';
import { getNetEscapeChance } from '../../combat/rules/nets';
import type { CombatUnit } from '../../combat/types';
import type { Ability } from '../../data/abilities';
import { abilityLabel } from '../hud/abilityBar';
import { AbilityPicture } from '../hud/AbilityPicture';
import { tooltipHex } from '../hud/HexTooltip';
import { useClearPlace } from '../hud/useClearPlace';
import { useActiveUnit, useBattle, useBattleUi, useIsPlayerTurn } from '../useBattle';

/** What the selected ability does, until the player points at a hex or has used it. */
export function SelectedSkillCard() {
  const unit = useActiveUnit();
  const ability = useBattleUi((ui) => ui.selectedAbility);
  // While this is 0 the card stays hidden, even if an ability is already set as selected.
  const timesSelected = useBattleUi((ui) => ui.timesSelected);
  const isPlayerTurn = useIsPlayerTurn();
  const state = useBattle((state) => state);
  // Uses `state` from the line above. As soon as there is a hex for the tooltip, the card gives
  // way.
  const isPointing = useBattleUi((ui) => tooltipHex(state, ui) !== null);
  // The return has to stay below all the hooks, which React needs in the same order at every
  // render.
  if (!unit || !ability || timesSelected === 0 || !isPlayerTurn || isPointing) return null;
  // with a new key the card shows anew when the ability is selected again
  return <Card key={timesSelected} unit={unit} ability={ability} />;
}

interface Props {
  readonly unit: CombatUnit;
  readonly ability: Ability;
}

/**
 * Outside the component, so that each render passes the same array to `useClearPlace`.
 */
const places = ['orders', 'top'];

function Card({ unit, ability }: Props) {
  const box = useClearPlace<HTMLElement>(places, [unit]);
  // A farthest range of 0 hides the range label; an ability that reaches one hex only reads 1-1.
  const [nearest, farthest] = abilityRange(unit, ability);
  return (
    <section ref={box} className="order-card skill-card panel">
      <header>
        <AbilityPicture unit={unit} ability={ability} />
        <b>{abilityLabel(unit, ability)}</b>
      </header>
      <p className="costs">
        <span className="mark ap">行动点 {getAbilityApCost(unit, ability)}</span>
        <span className="mark fatigue">体力 {getAbilityFatigueCost(unit, ability)}</span>
        {farthest > 0 && (
          <span className="label">
            射程: {nearest}-{farthest} 格
          </span>
        )}
      </p>
      <p>{ability.description}</p>
      {ability.id === 'BG_ESCAPE_NET' && <p>挣脱成功率 {getNetEscapeChance(unit, unit)}%</p>}
    </section>
  );
}
