/*
 * Draws the active unit's abilities as a toolbar and turns a tap on one into a hint, a selection
 * or an order. The abilities come from the battle state, while the selection lives in the view's
 * UI store, which the buttons read for their highlight and the tap handler reads again. A refusal
 * takes precedence over both selecting and ordering, so a refused ability only explains itself.
 */
import './orders.css';
import { isSelfAbility } from '../../combat/skills/dispatch';
import { getAbilityApCost } from '../../combat/rules/abilityCosts';
import type { CombatState, CombatUnit } from '../../combat/types';
import type { Ability } from '../../data/abilities';
import { useSettings } from '../../game/useGame';
import type { BattleView } from '../battleView';
import { orderAbility, selectAbility } from '../orders';
import { useActiveUnit, useBattle, useBattleUi, useBattleView } from '../useBattle';
import { abilityLabel, abilityRefusal, barAbilities, lowersSpears, swapItem } from './abilityBar';
import { AbilityPicture, iconOrDefault } from './AbilityPicture';
import { barSizes } from './barSizes';
import { showHint } from './confirmTurnAction';
import { HudIcon } from './HudIcon';
import { TurnControls } from './TurnControls';

/** The abilities of the active unit, and the buttons that cancel, wait and end the turn. */
export function ActionBar() {
  const state = useBattle((state) => state);
  const unit = useActiveUnit();
  const layout = useBattleUi((ui) => ui.layout);
  const scale = useSettings((settings) => settings.combatSkillIconScale);
  if (!unit) return null;
  return (
    <div className="action-bar" style={barSizes(layout, scale)}>
      <TurnControls unit={unit} />
      <div className="abilities" role="toolbar" aria-label="技能">
        {barAbilities(state, unit).map(({ ability, key }) => (
          <AbilityButton key={ability.id} state={state} unit={unit} ability={ability} hotkey={key} />
        ))}
      </div>
    </div>
  );
}

interface ButtonProps {
  readonly state: CombatState;
  readonly unit: CombatUnit;
  readonly ability: Ability;
  /**
   * Shown as a key sign only below 10: an ability with 9 gets the sign, one with 10 is drawn
   * without it.
   */
  readonly hotkey: number;
}

function AbilityButton({ state, unit, ability, hotkey }: ButtonProps) {
  const view = useBattleView();
  const isSelected = useBattleUi((ui) => ui.selectedAbility?.id === ability.id);
  // Null means the ability can be used. Otherwise the text replaces the tooltip, and the button is
  // marked with aria-disabled instead of disabled, because a disabled button would get no click
  // and couldn't show the reason.
  const refusal = abilityRefusal(state, unit, ability);
  const label = abilityLabel(unit, ability);
  const item = swapItem(unit, ability);
  return (
    <button
      type="button"
      className="ability"
      aria-label={label}
      title={refusal ?? label}
      aria-current={isSelected && !refusal}
      aria-pressed={lowersSpears(unit, ability) || undefined}
      aria-disabled={refusal !== null}
      data-testid={`combat-ability-${ability.id}`}
      onClick={() => (refusal ? showHint(view, { primary: refusal }) : pressAbility(view, unit, ability))}
    >
      <span className="emblem">
        <AbilityPicture unit={unit} ability={ability} />
        {hotkey < 10 && <kbd>{hotkey}</kbd>}
        {item && <HudIcon icon={iconOrDefault(ability)} className="swap-sign" />}
        <b className="ap">{getAbilityApCost(unit, ability)}</b>
      </span>
      <span className="caption">{item?.name ?? ability.name}</span>
    </button>
  );
}

/** An ability without a target takes two taps: the first only shows what it does. */
function pressAbility(view: BattleView, unit: CombatUnit, ability: Ability): void {
  // This has to come before the selection check: such an ability is ordered on the first tap and
  // never goes through selection here.
  if (lowersSpears(unit, ability)) return orderAbility(view, ability);
  // Read from the store at the moment of the tap, so a second quick tap sees the selection made by
  // the first even if the button hasn't rendered again.
  const isSelected = view.ui.getState().selectedAbility?.id === ability.id;
  if (isSelfAbility(ability) && isSelected) orderAbility(view, ability);
  else selectAbility(view, ability);
}
