/*
 * Connects the stored battle result with the screen that shows it. It reads the result, the party
 * and the state of the rescue offer from the game, and derives from them the notice, the label of
 * the last button, whether loot is skipped and which action ends the scene. A lost tutorial battle
 * takes a path of its own: it can be retried, and closing it leads to the main menu.
 */
import { isCampaignLostWithProtagonist } from '../../combat/result/completeBattle';
import { closeBattleResult } from '../../game/battle';
import { resetToMainMenu } from '../../game/gameStore';
import { onDefeatRevive } from '../../game/placements';
import { retryTutorialBattle } from '../../game/tutorial';
import { useAdStatus } from '../../game/useAdStatus';
import { useGame } from '../../game/useGame';
import { BattleResultScreen } from './BattleResultScreen';

const lostLessons = {
  retreat: '教程中的退却不会保留进度。你可以立刻重试教学战斗，或直接结束本次教程。',
  defeat: '教学战斗失败后不会写入存档。你可以直接重试，或结束本次教程返回主菜单。',
} as const;

export default function BattleResultScene() {
  const result = useGame(({ battleResult }) => battleResult);
  const party = useGame((game) => game.party);
  const cities = useGame((game) => game.cities);
  const isGameActive = useGame((game) => game.isGameActive);
  const isTutorial = useGame(({ gameMode }) => gameMode === 'TUTORIAL');
  const raidConsequence = useGame(({ battleHandOver }) => battleHandOver?.raidConsequence);
  const { label, remainingToday, dailyLimit } = useAdStatus('DEFEAT_LAST_CHANCE');
  // Stands after the hooks, because React needs the same hooks in the same order on every render,
  // with or without a result.
  if (!result) return null;
  const isCampaignLost = isCampaignLostWithProtagonist(party, result);
  const isLessonLost = isTutorial && !result.victory;
  // The first match wins: a lost lesson, the end of the campaign, a trial, and last the
  // consequence of a raid, which may be undefined and then shows no notice.
  const notice = isLessonLost
    ? lostLessons[result.isRetreat ? 'retreat' : 'defeat']
    : isCampaignLost
      ? '独狼主角已阵亡，本次战役结束。'
      : result.isTrial
        ? '试战结束，队伍与物资一切如旧。'
        : raidConsequence;
  // The key gives each result fresh state, so picks and loot steps of one battle don't carry over
  // to the next.
  return (
    <BattleResultScreen
      key={result.resultId}
      result={result}
      party={party}
      cities={cities}
      notice={notice}
      finalActionLabel={isGameActive && !isCampaignLost && !isLessonLost ? '返回世界地图' : '返回主菜单'}
      skipsLoot={isCampaignLost || result.isTrial}
      revive={
        isTutorial || result.isTrial
          ? undefined
          : { label, remainingToday, dailyLimit, isFree: true, run: async (id) => onDefeatRevive(id) }
      }
      onRetry={isLessonLost ? retryTutorialBattle : undefined}
      onComplete={isLessonLost ? resetToMainMenu : closeBattleResult}
    />
  );
}
