import { abilityRange, getAbilityApCost, getAbilityFatigueCost } from '../../combat/rules/abilityCosts';
import { getNetEscapeChance } from '../../combat/rules/nets';
import { abilityLabel } from '../hud/abilityBar';
import { iconOrDefault } from '../hud/ActionBar';
import { tooltipHex } from '../hud/HexTooltip';
import { HudIcon } from '../hud/HudIcon';
import { useActiveUnit, useBattle, useBattleUi, useIsPlayerTurn } from '../useBattle';

/** What the ability in hand does, until the player points at somebody or has used it. */
export function SelectedSkillCard() {
  const unit = useActiveUnit();
  const ability = useBattleUi((ui) => (ui.isAbilityNew ? ui.selectedAbility : null));
  const isPlayerTurn = useIsPlayerTurn();
  const state = useBattle((state) => state);
  const isPointing = useBattleUi((ui) => tooltipHex(state, ui) !== null);
  if (!unit || !ability || !isPlayerTurn || isPointing) return null;
  const [nearest, farthest] = abilityRange(unit, ability);
  return (
    <section className="place-skill-card panel">
      <header>
        <HudIcon icon={iconOrDefault(ability)} className="skill-icon" />
        <b>{abilityLabel(unit, ability)}</b>
      </header>
      <p className="costs">
        <span className="mark ap">行动点 {getAbilityApCost(unit, ability)}</span>
        <span className="mark fatigue">体力 {getAbilityFatigueCost(unit, ability)}</span>
      </p>
      <p>{ability.description}</p>
      {ability.id === 'BG_ESCAPE_NET' && <p>挣脱成功率 {getNetEscapeChance(unit, unit)}%</p>}
      {farthest > 0 && (
        <footer className="label">
          射程: {nearest}-{farthest} 格
        </footer>
      )}
    </section>
  );
}
