/*
 * Defines the pages of settings and the list that joins each to its category and tab. Most
 * controls follow one path: a page reads the settings through `useSettings`, and a control hands
 * its new value to `changeSettings`, with a patch of one key. Difficulty is the exception, since
 * it belongs to the party in the game store and is changed by `update`. The lists of choices are
 * built once, when the module loads.
 */
import { useState, type ComponentType } from 'react';
import { difficultyOptions } from '../../data/difficulty';
import { uiConfig } from '../../data/uiConfig';
import { exportCombatDiagnostics, hasCombatDiagnostics } from '../../game/combatDiagnostics';
import { update, type SettingsCategory } from '../../game/gameStore';
import { useGame, useSettings } from '../../game/useGame';
import { changeSettings, sizes, type Size, type UnitDisplayMode } from '../../platform/settings';
import { DifficultyCard } from '../../ui/DifficultyCard';
import { Choices, Group, PercentSlider, Switch, type Choice } from './controls';

/**
 * The `Record` type makes the compiler demand a label for each `Size`, so a new size can't be left
 * without one.
 */
const sizeLabels: Readonly<Record<Size, string>> = { S: '小', M: '中', L: '大' };
const sizeChoices: readonly Choice<Size>[] = sizes.map((value) => ({ value, label: sizeLabels[value] }));

const displayModes: readonly Choice<UnitDisplayMode>[] = [
  { value: 'pawn', label: '纸娃娃', description: '只显示纸娃娃人物' },
  { value: 'status', label: '纸娃娃状态', description: '纸娃娃下方显示血甲' },
  { value: 'card', label: '文字卡片', description: '回退到旧版名字短卡' },
];

/**
 * Whole numbers stay as they are and others get one decimal: 2 becomes "2x" and 1.5 becomes
 * "1.5x". Only the label is rounded. The value that is stored keeps its full precision, so two
 * levels that differ in the second decimal could look alike.
 */
const speedChoices: readonly Choice<number>[] = uiConfig.combatSpeedLevels.map((value) => ({
  value,
  label: `${Number.isInteger(value) ? value : value.toFixed(1)}x`,
}));

function GameplaySettings() {
  const difficulty = useGame(({ party }) => party.difficulty);
  // A difficulty that isn't in the table is shown as the first option, which must therefore exist.
  // The party keeps its own value until the player chooses another.
  const option = difficultyOptions.find(({ value }) => value === difficulty) ?? difficultyOptions[0]!;
  return (
    <div data-testid="game-difficulty-selector">
      <Choices
        label="游戏难度"
        choices={difficultyOptions}
        current={option.value}
        onChange={(value) => update(({ party }) => ({ party: { ...party, difficulty: value } }))}
      />
      <DifficultyCard option={option} isSelected />
    </div>
  );
}

/**
 * The master switch doesn't change the two channel switches, it only makes them idle, so their
 * stored states survive it. A slider is stricter: it is disabled unless both the master switch and
 * its own channel are on.
 */
function AudioSettings() {
  const { masterAudioEnabled, bgmEnabled, sfxEnabled, bgmVolume, sfxVolume } = useSettings((settings) => settings);
  // Shared by both volume sliders, which thus run from 0 % to 100 % in steps of 5 %.
  const loudness = { min: 0, max: 1, step: 0.05 };
  return (
    <Group title="音量" note="BGM / SFX 独立调节">
      <Switch label="总音量" isOn={masterAudioEnabled} onChange={(isOn) => changeSettings({ masterAudioEnabled: isOn })} />
      <Switch
        label="音乐"
        isOn={bgmEnabled}
        isIdle={!masterAudioEnabled}
        onChange={(isOn) => changeSettings({ bgmEnabled: isOn })}
      />
      <Switch
        label="音效"
        isOn={sfxEnabled}
        isIdle={!masterAudioEnabled}
        onChange={(isOn) => changeSettings({ sfxEnabled: isOn })}
      />
      <PercentSlider
        {...loudness}
        label="音乐"
        value={bgmVolume}
        disabled={!masterAudioEnabled || !bgmEnabled}
        onChange={(value) => changeSettings({ bgmVolume: value })}
      />
      <PercentSlider
        {...loudness}
        label="音效"
        value={sfxVolume}
        disabled={!masterAudioEnabled || !sfxEnabled}
        onChange={(value) => changeSettings({ sfxVolume: value })}
      />
    </Group>
  );
}

/**
 * `hasCombatDiagnostics` is called while rendering and isn't a subscription, so its answer is
 * taken anew only when this page renders again.
 */
function CombatSettings() {
  const settings = useSettings((all) => all);
  return (
    <Group title="战斗操作">
      <Choices
        label="战斗速度"
        choices={speedChoices}
        current={settings.combatSpeedMultiplier}
        onChange={(value) => changeSettings({ combatSpeedMultiplier: value })}
      />
      <Switch
        label="我方回合跟随"
        isOn={settings.combatFollowPlayerUnit}
        onChange={(isOn) => changeSettings({ combatFollowPlayerUnit: isOn })}
      />
      <Switch
        label="技能点空地切移动"
        isOn={settings.combatClickEmptyHexToMoveWhenSkillSelected}
        onChange={(isOn) => changeSettings({ combatClickEmptyHexToMoveWhenSkillSelected: isOn })}
      />
      {hasCombatDiagnostics() && <DiagnosticsExport />}
    </Group>
  );
}

function DiagnosticsExport() {
  const [isBusy, setIsBusy] = useState(false);
  // The busy state is set before the wait, which disables the button and changes its text, so that
  // a second click can't start another export while one runs.
  const run = async () => {
    setIsBusy(true);
    await exportCombatDiagnostics();
    setIsBusy(false);
  };
  return (
    <button type="button" className="btn" disabled={isBusy} onClick={run}>
      {isBusy ? '正在导出战斗诊断日志...' : '导出战斗诊断日志'}
    </button>
  );
}

/**
 * The sizes of the text and of the figures share one list of choices but are stored under separate
 * keys, so one can change without the other.
 */
function DisplaySettings() {
  const settings = useSettings((all) => all);
  return (
    <>
      <Group title="通用显示">
        <Choices
          label="字体大小"
          choices={sizeChoices}
          current={settings.fontScalePreset}
          onChange={(value) => changeSettings({ fontScalePreset: value })}
        />
      </Group>
      <Group title="战场显示">
        <Choices
          label="人物显示方式"
          choices={displayModes}
          current={settings.combatUnitDisplayMode}
          onChange={(value) => changeSettings({ combatUnitDisplayMode: value })}
        />
        <Choices
          label="人物大小"
          note="影响战场立绘人物尺寸"
          choices={sizeChoices}
          current={settings.combatPawnScalePreset}
          onChange={(value) => changeSettings({ combatPawnScalePreset: value })}
        />
        <Switch
          label="战场格线"
          isOn={settings.combatGridVisible}
          onChange={(isOn) => changeSettings({ combatGridVisible: isOn })}
        />
      </Group>
      <Group title="操作界面" note="调整技能栏及取消、等待、结束按钮的大小">
        <PercentSlider
          label="技能图标大小"
          value={settings.combatSkillIconScale}
          min={uiConfig.combatSkillIconScaleMin}
          max={uiConfig.combatSkillIconScaleMax}
          step={uiConfig.combatSkillIconScaleStep}
          onChange={(value) => changeSettings({ combatSkillIconScale: value })}
        />
      </Group>
    </>
  );
}

interface SettingsPage {
  readonly id: SettingsCategory;
  readonly label: string;
  /**
   * The component itself, not an element, so that the menu creates it only when its tab is chosen.
   */
  readonly Page: ComponentType;
}

/**
 * The order here is the order of the tabs. The menu looks a page up by `id` and expects to find
 * it, so a new `SettingsCategory` needs an entry here too.
 */
export const settingsPages: readonly SettingsPage[] = [
  { id: 'GAMEPLAY', label: '游戏', Page: GameplaySettings },
  { id: 'AUDIO', label: '音量', Page: AudioSettings },
  { id: 'COMBAT', label: '战斗', Page: CombatSettings },
  { id: 'DISPLAY', label: '显示', Page: DisplaySettings },
];
