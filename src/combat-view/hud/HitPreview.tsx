/*
 * Shows the odds of the attack being prepared, or nothing when there is none. HitPreview gathers
 * the active unit, the selected ability and the target from the battle and its UI state, and Blow
 * runs previewAttack on them and passes the result to HitPreviewPanel. Everything is worked out
 * again on render, so the box follows changes in the battle.
 */
import { isPlayerTurn } from '../../combat/engine/turnOrder';
import { activeUnit } from '../../combat/engine/units';
import type { CombatState, CombatUnit } from '../../combat/types';
import type { Ability } from '../../data/abilities';
import { previewAttack } from '../previewAttack';
import { attackTarget } from '../selection';
import { useBattle, useBattleUi } from '../useBattle';
import { shieldSplitText } from './hexFacts';
import { HitBreakdownList } from './HitBreakdownList';
import { HitPreviewPanel } from './HitPreviewPanel';
import { unitWeaponName } from './unitFacts';

/** On touch layouts: the odds of an attack whose target a first tap has chosen. */
export function HitPreview() {
  const state = useBattle((state) => state);
  const ability = useBattleUi((ui) => ui.selectedAbility);
  const target = useBattleUi((ui) => attackTarget(state, ui));
  const attacker = activeUnit(state);
  // All of these have to hold at once. The checks also narrow the types, so Blow can take a unit
  // and an ability that surely exist.
  if (!target || !ability || !attacker || !isPlayerTurn(state)) return null;
  // A change of attacker, target or ability gives a new key, so React mounts a new Blow. A details
  // box opened for one attack therefore starts closed for the next.
  const key = `${attacker.id} ${target.id} ${ability.id}`;
  return <Blow key={key} state={state} attacker={attacker} target={target} ability={ability} />;
}

interface Props {
  readonly state: CombatState;
  readonly attacker: CombatUnit;
  readonly target: CombatUnit;
  readonly ability: Ability;
}

function Blow({ state, attacker, target, ability }: Props) {
  const preview = previewAttack(state, attacker, target, ability);
  // When shield is set, its split text takes the place of the breakdown list, and its dealt damage
  // is also shown in the closed box.
  const { chanceText, color, breakdown, fireAnalysis, shield, warnings, danger } = preview;
  const weapon = unitWeaponName(target);
  return (
    <HitPreviewPanel
      title={`${ability.name} → ${target.name}`}
      people={[target, attacker]}
      chanceText={chanceText}
      chanceColor={color}
      shieldDamage={shield?.shieldDamageDealt}
      danger={danger}
      warnings={warnings}
    >
      {shield ? (
        <p>{shieldSplitText(shield)}</p>
      ) : (
        <HitBreakdownList breakdown={breakdown} obstructionBlockChance={fireAnalysis?.obstructionBlockChance} />
      )}
      {weapon && <p className="label">敌方武器: {weapon}</p>}
    </HitPreviewPanel>
  );
}
