/*
 * Frames the steps that lead to a new game. One hook supplies the choices, and their `step`
 * selects the title and the body from a table; each body gets the same `choices` object and moves
 * on through its functions. Since the hook runs here, above the bodies, what it keeps outlasts a
 * body that is replaced.
 */
import './newGame.css';
import type { ComponentType } from 'react';
import { posters } from '../../ui/posters';
import { DifficultyStep } from './DifficultyStep';
import { OriginStep } from './OriginStep';
import { RosterStep } from './RosterStep';
import { useNewGame, type Step, type StepProps } from './useNewGame';
import { Way } from './Ways';
import { WorldSetupStep } from './WorldSetupStep';

interface Page {
  readonly title: string;
  readonly subtitle: string;
  readonly Body: ComponentType<StepProps>;
}

const pages: Readonly<Record<Step, Page>> = {
  ORIGIN: { title: '选择你的来历', subtitle: '每段过往，皆是命运的伏笔', Body: OriginStep },
  DIFFICULTY: { title: '选择开局难度', subtitle: '先定下这次征途的险阻', Body: DifficultyStep },
  WORLD_SETUP: { title: '地图设置', subtitle: '选择这次征途的山川布局', Body: WorldSetupStep },
  CONFIRM: { title: '确认开局阵容', subtitle: '开档前，先看清与你同行的人', Body: RosterStep },
};

/** The four steps before a new game: origin, difficulty, world and starting band. */
export default function NewGameScene() {
  const choices = useNewGame();
  // Each step has a different `Body`, so React unmounts the old one on a change of step, and state
  // local to a step starts afresh on return.
  const { title, subtitle, Body } = pages[choices.step];
  return (
    <main className="new-game poster" style={posters}>
      <header className="lintel">
        <h1>{title}</h1>
        {choices.step === 'DIFFICULTY' ? (
          <Way testId="difficulty-back-to-origin" onClick={() => choices.goTo('ORIGIN')}>
            返回重选来历
          </Way>
        ) : (
          <p className="label">{subtitle}</p>
        )}
      </header>
      <Body choices={choices} />
    </main>
  );
}
