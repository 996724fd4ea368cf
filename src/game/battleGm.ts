/*
 * Turns what the game master picks into a battle. Presets and siege routes end in `startGmBattle`,
 * which hands the battle to `startCombat` with the real band or a temporary one. A roster test
 * skips that path and writes combat, hand-over and scene into the store itself. A corpse preview
 * leaves the scene alone and lies in its own cell until `exitCorpsePreview` removes it.
 */
import type { GmBattlePreset } from '../data/presets';
import { customBattle, type GmBattle } from '../gm/battles';
import { buildIsolatedPreviewCombat } from '../gm/corpsePreview';
import { applyGmRosterPreset } from '../gm/rosterPresets';
import { buildRosterTest, getRosterTestRefusal, type RosterTest } from '../gm/rosterTests';
import { siegeTestBattle } from '../gm/siegeTest';
import type { RouteId } from '../world/campaign/types';
import { startCombat } from './battle';
import { gameStore, update } from './gameStore';
import { showToast } from './toast';

/* Battles that the game master starts. A refused one leaves his panel open. */

const closePanel = (): void => update(() => ({ gmPanelOpen: false }));

/**
 * A null battle is passed over in silence, but the roster preset is looked up first, so an unknown
 * one shows its toast even then.
 */
export function startGmBattle(battle: GmBattle | null, rosterPresetId?: string): void {
  const { party } = gameStore.getState();
  const band = rosterPresetId ? applyGmRosterPreset(party, rosterPresetId) : party;
  if (!band) return showToast(`未找到 GM 临时队伍配置：${rosterPresetId}`);
  if (battle && startCombat(battle.entity, battle.options, band)) closePanel();
}

/** `terrainType` serves presets that don't name their own. */
export function startGmPreset(preset: GmBattlePreset, terrainType: string): void {
  if (preset.isolatedPreview) return startCorpsePreview(preset);
  const { enemyType, tier, label, options, playerRosterPresetId } = preset;
  // The two keys after the spread replace what it brought. A preset's own name or terrain passes
  // through `??`; otherwise label X gives the name 预告-X.
  const battle = customBattle(gameStore.getState().party, enemyType, tier, {
    ...options,
    customEnemyName: options.customEnemyName ?? `预告-${label}`,
    terrainTypeOverride: options.terrainTypeOverride ?? terrainType,
  });
  startGmBattle(battle, playerRosterPresetId);
}

export function onGMStartSiegeBattle(route: RouteId): void {
  const { party, cities } = gameStore.getState();
  const battle = siegeTestBattle(party, cities, route);
  if (battle) startGmBattle(battle);
  else showToast('该路线没有可用的攻城章节');
}

export function startRosterTestBattle(test: RosterTest, terrainType: string): void {
  const refusal = getRosterTestRefusal(test);
  if (refusal) return showToast(refusal);
  // This must stay one update: the guards run after each, and COMBAT without its `combatState`
  // would be turned back to the map.
  update(() => ({
    combatState: buildRosterTest(test, terrainType),
    battleHandOver: {
      enemyName: `GM-${test.label}`,
      entity: null,
      defeatedEntityId: '',
      bossLootIds: [],
      bossCampId: '',
      bossId: '',
      preBattleRoster: [],
      preserveParty: false,
      terrainDebug: false,
    },
    pendingEncounter: null,
    gmPanelOpen: false,
    timeScale: 0,
    view: 'COMBAT',
  }));
}

function startCorpsePreview(preset: GmBattlePreset): void {
  if (gameStore.getState().view === 'COMBAT') return showToast('请先退出当前战斗，再查看尸体效果。');
  const combatState = buildIsolatedPreviewCombat(preset);
  if (!combatState) return;
  // Keeps the running time scale, say 2, before stopping time, so that closing the preview can
  // bring back 2.
  update(({ timeScale }) => ({ corpsePreview: { combatState, timeScale }, timeScale: 0, gmPanelOpen: false }));
}

export const exitCorpsePreview = (): void =>
  update(({ corpsePreview, timeScale }) => ({ corpsePreview: null, timeScale: corpsePreview?.timeScale ?? timeScale }));
