/*
 * Shows the buttons that set up scenes for recording: sieges on the world map, routes in three
 * steps, and ready-made battles. The siege buttons and the first two steps of a route call
 * functions that return a text, and all of them put it into one shared answer, so a new press
 * replaces the earlier text. Buttons that start a battle pass on the chosen terrain and leave the
 * answer as it is.
 */
import { useState } from 'react';
import { gmTrailerRoutePresets } from '../../data/presets';
import { startGmPreset } from '../../game/battleGm';
import { onPrepareWorldTrailerRoute, onPrepareWorldTrailerSiege, playTrailerPresentation } from '../../game/trailerGm';
import { findBattlePreset, trailerPresets } from '../../gm/battleChoices';
import { gmTrailerRouteSequences, gmTrailerSiegePresets, type GmTrailerRouteSequence } from '../../gm/trailers';
import type { GmTabProps } from './chosenUnit';
import { Answer, Card, InGame, Launch } from './fields';
import { enrichBand } from './partyDeeds';

interface Props extends GmTabProps {
  readonly terrain: string;
}

export function Trailers({ terrain, unit }: Props) {
  // Starts empty, and Answer draws nothing for an empty text.
  const [answer, setAnswer] = useState('');
  return (
    <Card title="预告录制" note="大地图可自动选景就位；录战场前先整备队伍补满 12 人并套用多兵种配装。" className="long">
      <button type="button" className="btn" onClick={() => enrichBand(unit)}>
        整备队伍
      </button>
      <h4>大地图·据点围攻</h4>
      <p className="label">点击后先暂停展示完整包围圈；返回地图点 1×，敌军会从四周同步逼近且不会弹出接战。</p>
      <InGame>
        {gmTrailerSiegePresets.map(({ id, label, description }) => (
          <Launch
            key={id}
            label={label}
            note={`${description}。触发后：回地图 → 开始录屏 → 点 1×`}
            onClick={() => setAnswer(onPrepareWorldTrailerSiege(id))}
          />
        ))}
      </InGame>
      <h4>路线三段式预告</h4>
      <p className="label">每条路线依次录 ①地图移动 → ②路线表现 → ③对应战场；地图就位后返回地图点 1× 开始行军。</p>
      {gmTrailerRouteSequences.map((sequence) => (
        <RouteTrailer key={sequence.id} {...{ sequence, terrain, setAnswer }} />
      ))}
      <Answer text={answer} />
      <h4>其他战场预告</h4>
      <p className="label">固定地形、敌军编制与开场阵型，点击后直接进入战场。</p>
      {trailerPresets.map((preset) => {
        // A preset is marked as certain to be lost only if it keeps the party and isn't an
        // isolated preview. With both flags set, or neither, the plain label is shown.
        const isLost = preset.options.preserveParty && !preset.isolatedPreview;
        return (
          <Launch
            key={preset.id}
            label={isLost ? <span className="bad">{preset.label} · 单人必败</span> : preset.label}
            note={preset.description}
            onClick={() => startGmPreset(preset, terrain)}
          />
        );
      })}
    </Card>
  );
}

interface TrailerProps {
  readonly sequence: GmTrailerRouteSequence;
  readonly terrain: string;
  /**
   * The setter of the parent's state, so the routes share one answer instead of each keeping its
   * own.
   */
  readonly setAnswer: (text: string) => void;
}

function RouteTrailer({ sequence, terrain, setAnswer }: TrailerProps) {
  // The sequence refers to its route and its battle by id only. If either isn't found, its button
  // shows a fallback note and gets no onClick, which makes Launch disable it, while the other
  // steps still work.
  const route = gmTrailerRoutePresets.find(({ id }) => id === sequence.routePresetId);
  const battle = findBattlePreset(sequence.battlePresetId);
  // The recommended choice may be absent. The note of step two then consists of the presentation
  // label alone, because the filter drops the missing part before the separator is put in.
  const { recommendedChoice: wish, presentationLabel, recordingHint } = sequence;
  return (
    <div className="sequence">
      <b>{sequence.label}</b> <small className="label">{route?.description ?? recordingHint}</small>
      <InGame>
        <Launch
          label="① 地图移动"
          note={route?.label ?? '缺少地图配置'}
          onClick={route && (() => setAnswer(onPrepareWorldTrailerRoute(route.id)))}
        />
        <Launch
          label="② 路线表现"
          note={[presentationLabel, wish && `选择：${wish}`].filter(Boolean).join(' · ')}
          onClick={() => setAnswer(playTrailerPresentation(sequence))}
        />
      </InGame>
      <Launch
        label="③ 对应战场"
        note={battle?.label ?? '缺少战场配置'}
        onClick={battle && (() => startGmPreset(battle, terrain))}
      />
      <small className="label">{recordingHint}</small>
    </div>
  );
}
