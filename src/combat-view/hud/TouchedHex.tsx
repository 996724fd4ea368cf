/*
 * Describes the hex held in the UI state as hovered: its terrain, its height and modifiers, and
 * the unit standing there. TouchedHex decides whether there is a hex to describe, and Cell gathers
 * the facts and draws them in a HexBox. The box gives way as soon as an attack target or a self
 * ability is chosen.
 */
import { isPlayerTurn } from '../../combat/engine/turnOrder';
import { findUnitAtHex } from '../../combat/rules/footprint';
import { cellAt, hexKey } from '../../combat/rules/hex';
import { isSelfAbility } from '../../combat/skills/dispatch';
import type { CombatState, CombatTerrainCell, Hex } from '../../combat/types';
import { signedNumber } from '../../data/numbers';
import type { CombatTerrainType } from '../../data/terrainTypes';
import { inspectUnit } from '../orders';
import { attackTarget, visibleHexes } from '../selection';
import { useBattle, useBattleUi, useBattleView } from '../useBattle';
import { HexBox } from './HexBox';
import { describeCell } from './hexFacts';
import { UnitHoverDetails } from './UnitHoverDetails';

/** On touch layouts: facts about the tapped hex, while no attack is being previewed. */
export function TouchedHex() {
  const state = useBattle((state) => state);
  const hex = useBattleUi((ui) => {
    // A self ability needs no target hex, so it is checked apart from attackTarget. Either one
    // suppresses the box.
    const isElsewhere = (ui.selectedAbility && isSelfAbility(ui.selectedAbility)) || attackTarget(state, ui);
    return isElsewhere ? null : ui.hoveredHex;
  });
  // Visibility is checked before the cell is read, so a hex out of sight yields no cell and
  // reveals neither its terrain nor a unit on it.
  const cell = hex && visibleHexes(state).has(hexKey(hex)) ? cellAt(state.terrainGrid, hex) : undefined;
  return hex && cell ? <Cell state={state} hex={hex} cell={cell} /> : null;
}

interface Props {
  readonly state: CombatState;
  readonly hex: Hex;
  readonly cell: CombatTerrainCell;
}

/**
 * The places that HexBox may use for this box.
 */
const places = ['right', 'left', 'below'];

function Cell({ state, hex, cell }: Props) {
  const view = useBattleView();
  const unit = findUnitAtHex(state.units, hex);
  const facts = describeCell(cell);
  // Without facts about the terrain the whole box is dropped, even if a unit stands on the hex.
  if (!facts) return null;
  const { name, objectName, terrain } = facts;
  // Decides both whether the box is told that it opens a unit and whether the details get their
  // button, so the two can't disagree. Structures are left out even on the player's side, and so
  // is everyone outside the player's turn.
  const isOwn = unit?.team === 'PLAYER' && !unit.isCombatStructure && isPlayerTurn(state);
  return (
    <HexBox className="hex-box touch" places={places} state={state} unit={unit} opensUnit={isOwn}>
      <p>
        <b>{name}</b>
        {objectName && <b className="object"> +{objectName}</b>}{' '}
        <small className="label">高度 {cell.groundHeight ?? cell.height}</small>
      </p>
      {terrain.passable ? <p>此格消耗 {terrain.moveCost} 行动点</p> : <p className="bad">不可通行</p>}
      <TerrainModifiers terrain={terrain} />
      {terrain.passable && terrain.description && <p className="label">{terrain.description}</p>}
      {unit && (
        <>
          <hr className="rule" />
          <UnitHoverDetails unit={unit} onOpenCharacterDetail={isOwn ? () => inspectUnit(view, unit.id) : undefined} />
        </>
      )}
    </HexBox>
  );
}

/**
 * Lists just the modifiers that change something. With values of 0, 10 and 0 the middle one alone
 * is written, and with all three at zero the paragraph is left out.
 */
function TerrainModifiers({ terrain }: { readonly terrain: CombatTerrainType }) {
  const modifiers = [
    ['近攻', terrain.meleeAtkMod],
    ['近防', terrain.meleeDefMod],
    ['远防', terrain.rangedDefMod],
  ] as const;
  const shown = modifiers.filter(([, value]) => value !== 0);
  if (shown.length === 0) return null;
  return <p>{shown.map(([label, value]) => `${label}${signedNumber(value)}`).join(' ')}</p>;
}
