/*
 * Offers test battles as a set of cards, each of which puts together its settings and hands them
 * to one of the starters in `battleGm`. The terrain, the enemy type and one strength choice are
 * held by `BattleTab`, because several cards read them: the terrain picked in the terrain card is
 * passed to the other battle cards too. The legendary camp and boss cards keep a strength of their
 * own. The remaining controls change the running game or its settings, such as automatic victory,
 * a crisis, or the band's health and equipment.
 */
import { useState } from 'react';
import { startGmBattle, startGmPreset, startRosterTestBattle } from '../../game/battleGm';
import { gameStore } from '../../game/gameStore';
import { useGame, useSettings } from '../../game/useGame';
import { onKillAllEnemies, onTriggerCrisis } from '../../game/worldGm';
import {
  gmBossCamps,
  gmBossCompositions,
  gmEliteTargets,
  gmEnemyTypes,
  gmTerrainChoices,
  qaPresets,
  type NamedChoice,
} from '../../gm/battleChoices';
import { bossBattle, customBattle, legendaryCampBattle } from '../../gm/battles';
import { repairAllEquipment, restoreAllMembers } from '../../gm/partyTools';
import { pawnArtDemo, weaponMechanicsTest } from '../../gm/rosterTests';
import { parseWholeNumber } from '../../gm/typedNumber';
import { changeSettings } from '../../platform/settings';
import { crisisTypes, type CrisisKind } from '../../world/sim/crises';
import type { Party } from '../../world/types';
import { Switch } from '../system/controls';
import type { GmTabProps } from './chosenUnit';
import { Card, InGame, Launch, NumberField, Select, useStrength, type Strength } from './fields';
import { changeParty } from './partyDeeds';
import { Trailers } from './Trailers';

const encounterKinds: readonly NamedChoice[] = [
  { id: 'ROAMING', label: '野战' },
  { id: 'CAMP', label: '营地' },
  { id: 'BOSS_CAMP', label: '传奇营地' },
];

/**
 * Made once from the crisis table. The type becomes the choice's id, which `CrisisTrigger` relies
 * on when it casts the id back.
 */
const crises: readonly NamedChoice[] = [...crisisTypes.values()].map(({ type, name }) => ({ id: type, label: name }));

/** The band, whose place on the map test enemies get. */
const here = (): Party => gameStore.getState().party;

/** Test battles and trailers. */
export function BattleTab({ unit }: GmTabProps) {
  const [terrain, setTerrain] = useState('PLAINS');
  // The select for this stands in the custom battle card, but the terrain test fights the same
  // enemy type.
  const [enemyType, setEnemyType] = useState('BANDIT');
  // Its input fields are drawn only in the custom battle card, yet they reach further: the terrain
  // test takes its tier and forced day from here, and the elite battle its forced day.
  const strength = useStrength('随机武器');
  // Also decides whether the button that clears the enemies is enabled: at 0 it is disabled.
  const hostileCount = useGame(({ entities }) => entities.filter(({ faction }) => faction === 'HOSTILE').length);
  const winsAtOnce = useSettings(({ gmAutoVictoryEnabled }) => gmAutoVictoryEnabled);

  return (
    <div className="gm-cards">
      <Card title="战场调试" note={`当前敌对实体: ${hostileCount}`}>
        <Switch label="自动胜利" isOn={winsAtOnce} onChange={(isOn) => changeSettings({ gmAutoVictoryEnabled: isOn })} />
        <p className="label">开启后进入战斗会立即结算胜利，用于测试战利品。</p>
      </Card>
      <Card title="QA 复现场景" note="固定队伍、站位和先手顺序；点击场景后按卡片说明操作。">
        {qaPresets.map((preset) => (
          <Launch key={preset.id} label={preset.label} note={preset.description} onClick={() => startGmPreset(preset, terrain)} />
        ))}
      </Card>
      <Trailers terrain={terrain} unit={unit} />
      <TerrainTest {...{ terrain, setTerrain, enemyType, strength }} />
      <Card title="纸娃娃美术 Demo" note="固定 3 套人物、武器、护甲、头盔、盾牌配置，直接进入战场。">
        <button type="button" className="btn" onClick={() => startRosterTestBattle(pawnArtDemo, terrain)}>
          进入纸娃娃 Demo
        </button>
      </Card>
      <CustomBattle {...{ terrain, enemyType, setEnemyType, strength }} />
      <EliteBattle {...{ terrain, strength }} />
      <Card title="刀锤机制测试" note="双方各五人相邻开局，覆盖流血、斩首、碎甲、趔趄、累计疲劳和击晕。">
        <button type="button" className="btn" onClick={() => startRosterTestBattle(weaponMechanicsTest, terrain)}>
          进入刀锤测试
        </button>
      </Card>
      <LegendaryCampBattle terrain={terrain} />
      <BossBattle terrain={terrain} />
      <CrisisTrigger />
      <div className="keys">
        <button type="button" className="btn" disabled={hostileCount === 0} onClick={onKillAllEnemies}>
          一键清除敌人
        </button>
        <button type="button" className="btn" onClick={() => changeParty(restoreAllMembers)}>
          全队恢复
        </button>
        <button type="button" className="btn" onClick={() => changeParty(repairAllEquipment)}>
          修复全装备
        </button>
      </div>
    </div>
  );
}

interface OnTerrain {
  readonly terrain: string;
}

interface TerrainTestProps extends OnTerrain {
  readonly setTerrain: (terrain: string) => void;
  readonly enemyType: string;
  readonly strength: Strength;
}

/**
 * Starts a battle for looking at the ground, with the terrain debug mode on. The enemy type serves
 * twice, as the enemy and as the camp's entity type.
 */
function TerrainTest({ terrain, setTerrain, enemyType, strength }: TerrainTestProps) {
  const [kind, setKind] = useState('CAMP');
  // Kept as text, so that the field can be empty or half typed. It is turned into a number only
  // when the battle starts.
  const [seedText, setSeedText] = useState('1');
  const start = () => {
    const seed = parseWholeNumber(seedText, 1, 1);
    // Of the shared options only the forced day is taken over, unlike in `CustomBattle`, which
    // spreads them all. The kind and seed go into the enemy's name, so that they can be told from
    // the battle: a camp with seed 7 gives `GM-地形速测-CAMP-7`.
    const battle = customBattle(here(), enemyType, strength.tier, {
      forcedDay: strength.options.forcedDay,
      terrainTypeOverride: terrain,
      terrainSeedOverride: seed,
      encounterKindOverride: kind,
      campEntityTypeOverride: enemyType,
      terrainDebugMode: true,
      customEnemyName: `GM-地形速测-${kind}-${seed}`,
    });
    startGmBattle(battle);
  };
  return (
    <Card title="战场地形速测" note="速测战斗内可直接切换前后种子，并显示拓扑、围栏数量和独立进攻路线数。">
      <div className="fields">
        <Select label="地形" choices={gmTerrainChoices} value={terrain} onChange={setTerrain} />
        <Select label="遭遇" choices={encounterKinds} value={kind} onChange={setKind} />
        <NumberField label="地形种子" value={seedText} onChange={setSeedText} />
      </div>
      <button type="button" className="btn" onClick={start}>
        进入地形速测
      </button>
    </Card>
  );
}

interface CustomBattleProps extends OnTerrain {
  readonly enemyType: string;
  readonly setEnemyType: (type: string) => void;
  readonly strength: Strength;
}

/**
 * The strength comes from `BattleTab`, and its ready-made `fields` are placed here beside the
 * enemy select. Changing either therefore also changes what the terrain test will start.
 */
function CustomBattle({ terrain, enemyType, setEnemyType, strength }: CustomBattleProps) {
  const { tier, options, fields } = strength;
  // The terrain is written after the spread, so it wins over a terrain that the options might
  // contain.
  const start = () => startGmBattle(customBattle(here(), enemyType, tier, { ...options, terrainTypeOverride: terrain }));
  // Ignores the enemy select and sends 'UNDEAD' with a fixed variant, but keeps the chosen tier,
  // day and other options. Tier 1 gets `ghost_mix`; tier 3 gets `ghost_mix_heavy` and a name that
  // ends in 阶段3.
  const startUndead = () =>
    startGmBattle(
      customBattle(here(), 'UNDEAD', tier, {
        ...options,
        terrainTypeOverride: terrain,
        forcedVariantId: tier >= 2 ? 'ghost_mix_heavy' : 'ghost_mix',
        customEnemyName: `GM-酸与亡军-阶段${tier}`,
      }),
    );
  // The second button is disabled if the list of enemy types has no 'UNDEAD', since its battle
  // asks for that type whatever is selected.
  return (
    <Card title="自定义敌人开战（不受当前档天数/难度影响，可指定测试天数）">
      <div className="fields">
        <Select label="敌人" choices={gmEnemyTypes} value={enemyType} onChange={setEnemyType} />
        {fields}
      </div>
      <div className="keys">
        <button type="button" className="btn main" onClick={start}>
          发起自定义战斗
        </button>
        <button type="button" className="btn" disabled={!gmEnemyTypes.some(({ id }) => id === 'UNDEAD')} onClick={startUndead}>
          发起含酸与战斗
        </button>
      </div>
      <p className="label">含酸与战斗会固定拉起 `UNDEAD` 的酸与混编变体，方便直接测试恐惧检定。</p>
      <p className="label">强制武器会覆盖全部非野兽敌人的主手；若所选武器为双手武器，会自动清空副手。</p>
    </Card>
  );
}

/**
 * The target brings its own enemy type, tier and variant. From the shared strength only the forced
 * day is used, so a tier set in the custom battle card has no effect here.
 */
function EliteBattle({ terrain, strength }: OnTerrain & { readonly strength: Strength }) {
  // With an empty list the id is '', and no target is found. The select then gets a single
  // placeholder whose id is also '', so that its value still matches a choice, and the button is
  // disabled.
  const [id, setId] = useState(gmEliteTargets[0]?.id ?? '');
  const target = gmEliteTargets.find((elite) => elite.id === id);
  // Takes the target as a parameter because `target` may be undefined. The click handler checks it
  // first, which lets TypeScript accept the call.
  const start = ({ enemyType, tier, variantId, name }: NonNullable<typeof target>) =>
    startGmBattle(
      customBattle(here(), enemyType, tier, {
        forcedVariantId: variantId,
        customEnemyName: `GM-${name}`,
        forcedDay: strength.options.forcedDay,
        terrainTypeOverride: terrain,
      }),
    );
  return (
    <Card title="精英目标速测（任务目标专属编制）" note="这里读取任务目标 CSV 中的专属编制；北疆巨熊应从这里进入。">
      <Select label="目标" choices={target ? gmEliteTargets : [{ id: '', label: '暂无专属目标' }]} value={id} onChange={setId} />
      <button type="button" className="btn" disabled={!target} onClick={() => target && start(target)}>
        发起精英目标
      </button>
    </Card>
  );
}

function LegendaryCampBattle({ terrain }: OnTerrain) {
  const [id, setId] = useState(gmBossCamps[0]?.id ?? '');
  // A separate call of the hook, so the tier and options chosen here don't touch the other cards,
  // nor theirs this one.
  const { tier, options, fields } = useStrength('使用原始武器');
  // Needed for the note and for disabling the button; the battle itself is built from the id. The
  // note shows which composition and loot belong to the chosen camp before it is started.
  const camp = gmBossCamps.find((choice) => choice.id === id);
  return (
    <Card
      title="传奇营地速测（使用真实 Boss 编制与专属掉落池）"
      note={camp ? `${camp.bossName} · ${camp.compositionKey} · 掉落：${camp.loot}` : '当前没有可用的传奇营地配置'}
    >
      <div className="fields">
        <Select label="营地" choices={gmBossCamps} value={id} onChange={setId} />
        {fields}
      </div>
      <button
        type="button"
        className="btn"
        disabled={!camp}
        onClick={() => startGmBattle(legendaryCampBattle(here(), id, tier, { ...options, terrainTypeOverride: terrain }))}
      >
        进入传奇营地
      </button>
      <p className="label">GM 战斗会正常生成专属红装战利品，但不会清除或改写正式地图上的传奇营地。</p>
    </Card>
  );
}

/**
 * Picks a composition by its key, without going through a camp. Like the legendary camp card it
 * has its own strength, and only the terrain is shared with the rest of the tab.
 */
function BossBattle({ terrain }: OnTerrain) {
  const [key, setKey] = useState(gmBossCompositions[0]?.id ?? '');
  const { tier, options, fields } = useStrength('随机武器');
  return (
    <Card title="Boss 战斗（直接指定 Boss 编制，可指定测试天数）">
      <div className="fields">
        <Select label="Boss" choices={gmBossCompositions} value={key} onChange={setKey} />
        {fields}
      </div>
      <button
        type="button"
        className="btn"
        onClick={() => startGmBattle(bossBattle(here(), key, tier, { ...options, terrainTypeOverride: terrain }))}
      >
        发起 Boss 战斗
      </button>
    </Card>
  );
}

function CrisisTrigger() {
  // The select hands back a plain string, hence the cast in its handler. It holds because the
  // choices are made from `crisisTypes`; a choice added by hand would have to be a real
  // `CrisisKind` as well.
  const [crisis, setCrisis] = useState<CrisisKind>('WAR');
  return (
    <Card title="天灾调试（立即触发）" note="将替换当前天灾并弹出公告">
      <Select label="天灾" choices={crises} value={crisis} onChange={(id) => setCrisis(id as CrisisKind)} />
      <InGame>
        <button type="button" className="btn" onClick={() => onTriggerCrisis(crisis)}>
          触发天灾
        </button>
      </InGame>
    </Card>
  );
}
