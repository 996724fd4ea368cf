import './hud.css';
import { isPlayerTurn } from '../../combat/engine/turnOrder';
import { activeUnit } from '../../combat/engine/units';
import { findUnitAtHex } from '../../combat/rules/footprint';
import { cellAt, hexKey } from '../../combat/rules/hex';
import { isSelfAbility } from '../../combat/skills/dispatch';
import type { CombatState, CombatTerrainCell, CombatUnit, Hex } from '../../combat/types';
import type { Ability } from '../../data/abilities';
import { uiConfig } from '../../data/uiConfig';
import type { BattleView } from '../battleView';
import { hexRadius, hexToPixel } from '../board/hexGeometry';
import { inspectUnit } from '../orders';
import { previewAttack } from '../previewAttack';
import { attackTarget, visibleHexes } from '../selection';
import { TouchGuard } from '../TouchGuard';
import { useBattle, useBattleUi, useBattleView } from '../useBattle';
import { describeCell, shieldSplitText, weaponName } from './hexFacts';
import { HitBreakdownList } from './HitBreakdownList';
import { HitPreviewPanel } from './HitPreviewPanel';
import { UnitHoverDetails } from './UnitHoverDetails';

/** On touch layouts: what would come of the blow that a first tap chose, or what lies under the tapped hex. */
export function HitPreview() {
  const state = useBattle((state) => state);
  const ability = useBattleUi((ui) => ui.selectedAbility);
  const targetId = useBattleUi((ui) => attackTarget(state, ui)?.id);
  const hex = useBattleUi((ui) => ui.hoveredHex);
  const attacker = activeUnit(state);
  if (ability && isSelfAbility(ability)) return null;
  const target = state.units.find(({ id }) => id === targetId);
  if (target && ability && attacker && isPlayerTurn(state)) {
    const key = `${attacker.id} ${target.id} ${ability.id}`;
    return <AttackBox key={key} state={state} attacker={attacker} target={target} ability={ability} />;
  }
  const cell = hex && visibleHexes(state).has(hexKey(hex)) ? cellAt(state.terrainGrid, hex) : undefined;
  return hex && cell ? <TerrainBox state={state} hex={hex} cell={cell} /> : null;
}

/** A box at the right would hide whoever stands there, and the second tap would never reach him. */
function standsAtRight({ camera, elements }: BattleView, { combatPos }: CombatUnit): boolean {
  const fromMiddle = (hexToPixel(combatPos).x + camera.pan.x + hexRadius) * camera.zoom;
  return fromMiddle > elements.size.width / 2 - uiConfig.combatHitPreviewWidthPx;
}

interface AttackProps {
  readonly state: CombatState;
  readonly attacker: CombatUnit;
  readonly target: CombatUnit;
  readonly ability: Ability;
}

function AttackBox({ state, attacker, target, ability }: AttackProps) {
  const view = useBattleView();
  const compact = useBattleUi((ui) => ui.layout.isCompactLandscape);
  const { chanceText, color, breakdown, fireAnalysis, shield, warnings } = previewAttack(state, attacker, target, ability);
  return (
    <HitPreviewPanel
      title={`${ability.name} → ${target.name}`}
      chanceText={chanceText}
      chanceColor={color}
      compact={compact}
      atLeft={standsAtRight(view, target)}
      shieldDamage={shield?.shieldDamageDealt}
      warnings={warnings}
    >
      {shield ? (
        <p>{shieldSplitText(shield)}</p>
      ) : (
        <HitBreakdownList breakdown={breakdown} obstructionBlockChance={fireAnalysis?.obstructionBlockChance} />
      )}
      <p className="label">敌方武器: {weaponName(target.equipment.mainHand)}</p>
    </HitPreviewPanel>
  );
}

interface TerrainProps {
  readonly state: CombatState;
  readonly hex: Hex;
  readonly cell: CombatTerrainCell;
}

/** A unit of one's own can be opened from here, so then the box takes taps; otherwise they go through it to the board. */
function TerrainBox({ state, hex, cell }: TerrainProps) {
  const view = useBattleView();
  const facts = describeCell(cell);
  if (!facts) return null;
  const { name, objectName, terrain } = facts;
  const unit = findUnitAtHex(state.units, hex);
  const isOwn = unit?.team === 'PLAYER' && isPlayerTurn(state);
  const content = (
    <>
      <p>
        <b>{name}</b>
        {objectName && <b className="object"> +{objectName}</b>}{' '}
        <small className="label">高度 {cell.groundHeight ?? cell.height}</small>
      </p>
      {terrain.passable ? <p>移动消耗 {terrain.moveCost} 行动点</p> : <p className="bad">不可通行</p>}
      <TerrainModifiers terrain={terrain} />
      {terrain.passable && terrain.description && <p className="label">{terrain.description}</p>}
      {unit && (
        <>
          <hr className="rule" />
          <UnitHoverDetails unit={unit} onOpenCharacterDetail={isOwn ? () => inspectUnit(view, unit.id) : undefined} />
        </>
      )}
    </>
  );
  return isOwn ? (
    <TouchGuard name="hex-unit-detail" className="hex-box touch">
      {content}
    </TouchGuard>
  ) : (
    <div className="hex-box touch see-through">{content}</div>
  );
}

interface Modifying {
  readonly meleeAtkMod: number;
  readonly meleeDefMod: number;
  readonly rangedDefMod: number;
}

function TerrainModifiers({ terrain }: { readonly terrain: Modifying }) {
  const modifiers = [
    ['近攻', terrain.meleeAtkMod],
    ['近防', terrain.meleeDefMod],
    ['远防', terrain.rangedDefMod],
  ] as const;
  const shown = modifiers.filter(([, value]) => value !== 0);
  if (shown.length === 0) return null;
  return <p>{shown.map(([label, value]) => `${label}${value > 0 ? '+' : ''}${value}`).join(' ')}</p>;
}
