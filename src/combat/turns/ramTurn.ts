/*
 * Plays the siege ram's turn and tells the players what came of it. `advanceSiegeRam` works out a
 * new state and an event, and `pushRam` stores the state and turns the event into log lines,
 * sounds, a shake or floating texts. Pauses before and after leave time to watch, and then the
 * turn is ended once the store is idle.
 */
import { uiConfig } from '../../data/uiConfig';
import type { Battle, Command } from '../engine/battle';
import { endTurnWhenIdle } from '../engine/commands';
import { floatingText } from '../engine/events';
import type { BattleStore, Turn } from '../engine/store';
import { advanceSiegeRam, type Blocker, type RamStall, type SiegeRamEvent } from '../rules/siegeRam';

/** The ram takes no decisions: its crew pushes it to the gate, and there it strikes. */
export async function runSiegeRamTurn(store: BattleStore, turn: Turn): Promise<void> {
  await store.wait(350);
  store.runInTurn(turn, pushRam);
  await store.wait(450);
  await endTurnWhenIdle(store, turn);
}

const pushRam: Command = (battle) => {
  const { state, event } = advanceSiegeRam(battle.view);
  // The whole state is replaced, so no other change may come between computing it and this line,
  // or it would be lost. Storing it before the telling lets `callOut` place its texts where the
  // units stand after the push.
  battle.change(() => state);
  if (event.type === 'MOVED') tellAdvance(battle, event);
  else if (event.type === 'BASHED_GATE') tellStrike(battle, event);
  else if (event.type === 'STALLED') tellStall(battle, event.reason, event);
};

type EventOf<Type extends SiegeRamEvent['type']> = Extract<SiegeRamEvent, { readonly type: Type }>;

function tellAdvance(battle: Battle, event: EventOf<'MOVED'>): void {
  battle.log('🛞 工程队推动攻城车向城门前进。', 'move');
  battle.tell({ type: 'sound', id: 'move_step' });
  const { yieldedUnitIds = [], yieldedUnitNames = [] } = event;
  if (yieldedUnitIds.length > 0) {
    battle.log(`↔️ ${yieldedUnitNames.join('、') || '友军'}侧身让开中央车道。`, 'move');
    for (const id of yieldedUnitIds) callOut(battle, id, '让路');
  }
  // The ram can move and still be stopped on the way. The event then also names the unit that
  // blocks it.
  if (event.stoppedReason) tellStall(battle, event.stoppedReason, event);
}

function tellStrike(battle: Battle, { damage, breached }: EventOf<'BASHED_GATE'>): void {
  battle.log(`💥 攻城车猛撞城门，造成 ${damage} 点结构伤害！`, 'attack');
  battle.tell({ type: 'shake', strength: 'heavy' });
  if (breached) battle.log('🏯 城门轰然倒塌，城内守军已经暴露！', 'skill');
}

/**
 * The type demands a text for each `RamStall`, so a new reason does not compile until it has one.
 * The default names apply when no blocker's name is passed.
 */
const stallTexts: Readonly<Record<RamStall, (blocker?: string) => string>> = {
  ENGAGED: () => '工程队被敌军缠住',
  ENGINEERS_DOWN: () => '工程队已经全灭',
  PLAYER_BLOCKING: (blocker = '我方队员') => `${blocker}占住中央车道，请移开`,
  ALLY_BLOCKED: (blocker = '友军') => `${blocker}无处让路`,
  BLOCKED: () => '前路无法通行',
};

/**
 * Only these two stalls get a text above the blocking unit; the others have just the log line.
 */
const blockerTexts: Partial<Record<RamStall, string>> = { PLAYER_BLOCKING: '友军占道', ALLY_BLOCKED: '无处让路' };

function tellStall(battle: Battle, reason: RamStall, { blockingUnitId, blockingUnitName }: Blocker): void {
  battle.log(`🛑 攻城车停止推进：${stallTexts[reason](blockingUnitName)}。`);
  const text = blockerTexts[reason];
  if (text) callOut(battle, blockingUnitId, text);
}

function callOut(battle: Battle, unitId: string | undefined, text: string): void {
  const unit = battle.unit(unitId);
  const color = `rgb(${uiConfig.combatSiegeRamLaneOverlayRgb})`;
  // If no unit is found for the id, the floating text is left out and the log line has to do.
  if (unit) battle.tell({ type: 'texts', texts: [floatingText(text, unit.combatPos, { color, type: 'morale', size: 'md' })] });
}
