import { isWaitAbility } from '../../combat/engine/services';
import { getUnitAbilities } from '../../combat/rules/unitAbilities';
import { isSelfAbility } from '../../combat/skills/dispatch';
import { endTurn, orderAbility, selectAbility, waitTurn } from '../orders';
import { useActiveUnit, useBattleUi, useBattleView, useIsPlayerTurn } from '../useBattle';

/** The abilities of the active unit, wait and end of turn. */
export function ActionBar() {
  const view = useBattleView();
  const unit = useActiveUnit();
  const isPlayerTurn = useIsPlayerTurn();
  const selected = useBattleUi((ui) => ui.selectedAbility);
  if (!unit || !isPlayerTurn) return null;
  const abilities = getUnitAbilities(unit).filter((ability) => ability.id !== 'MOVE' && !isWaitAbility(ability));
  return (
    <div style={{ display: 'flex', flexWrap: 'wrap', gap: 4 }}>
      {abilities.map((ability) => (
        <button
          key={ability.id}
          type="button"
          className="btn quiet"
          aria-pressed={selected?.id === ability.id}
          onClick={() => {
            if (selected?.id !== ability.id) selectAbility(view, ability);
            else if (isSelfAbility(ability)) orderAbility(view, ability);
            else selectAbility(view, null);
          }}
        >
          {ability.name}
        </button>
      ))}
      <button type="button" className="btn" onClick={() => waitTurn(view)}>
        等待
      </button>
      <button type="button" className="btn main" onClick={() => endTurn(view)}>
        结束
      </button>
    </div>
  );
}
