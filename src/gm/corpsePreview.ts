/*
 * Builds a combat state directly from a roster preset, without the usual start of a battle. Each
 * roster row is matched with its opening slot, which gives the position and the rank in the turn
 * order; the checks on slots and survivors follow once all rows are placed.
 */
import { gmOpeningSlots } from '../combat/setup/openings';
import type { CombatState, CombatUnit } from '../combat/types';
import { getTurnStartAp } from '../data/creatures';
import type { GmBattlePreset } from '../data/presets';
import { buildPresetMember, rosterRowsOf } from './rosterPresets';

/**
 * Lays out a preset's dead side by side, to show how they are drawn. Null when somebody has no place in the tables, or one side has nobody
 * alive: the battle needs both.
 */
export function buildIsolatedPreviewCombat({ playerRosterPresetId, description, options }: GmBattlePreset): CombatState | null {
  const placed = rosterRowsOf(playerRosterPresetId).map((row) => {
    // When several slots fit the same row, the last one in the table counts.
    const slot = gmOpeningSlots.findLast(
      ({ openingMode, team, slotIndex }) =>
        openingMode === options.openingMode && team === row.team && slotIndex === row.slotIndex,
    );
    const member = buildPresetMember(row);
    const isDead = member.hp <= 0;
    // The position 0, 0 for a missing slot never gets out, because one such row makes the whole
    // result null.
    const unit: CombatUnit = {
      ...member,
      team: row.team,
      combatPos: { q: slot?.q ?? 0, r: slot?.r ?? 0 },
      isDead,
      currentAP: 0,
      crossbowLoaded: true,
      unitType: 'HUMANOID',
      aiType: row.team === 'ENEMY' ? 'ARMY' : undefined,
    };
    // Only living players start with action points; the enemy and the dead keep 0.
    const acts = !isDead && unit.team === 'PLAYER';
    return { slot, unit: acts ? { ...unit, currentAP: getTurnStartAp(unit) } : unit };
  });
  const standing = placed.filter(({ unit }) => !unit.isDead);
  const stands = (team: string) => standing.some(({ unit }) => unit.team === team);
  if (placed.some(({ slot }) => !slot) || !stands('PLAYER') || !stands('ENEMY')) return null;

  // A lower priority acts earlier, and equal ones keep the order of the roster.
  const placeOf = ({ slot }: (typeof placed)[number]) => slot?.turnOrderPriority ?? Number.MAX_SAFE_INTEGER;
  return {
    units: placed.map(({ unit }) => unit),
    turnOrder: standing.toSorted((a, b) => placeOf(a) - placeOf(b)).map(({ unit }) => unit.id),
    currentUnitIndex: 0,
    round: 1,
    combatLog: [description],
    difficulty: 'NORMAL',
    terrainType: options.terrainTypeOverride ?? 'PLAINS',
    terrainSeed: options.terrainSeedOverride,
    encounterKind: 'ROAMING',
    campEntityType: options.campEntityTypeOverride,
  };
}
