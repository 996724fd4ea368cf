import { isCampaignLostWithProtagonist } from '../../combat/result/completeBattle';
import { closeBattleResult } from '../../game/battle';
import { onDefeatRevive } from '../../game/placements';
import { useAdStatus } from '../../game/useAdStatus';
import { useGame } from '../../game/useGame';
import { BattleResultScreen } from './BattleResultScreen';

export default function BattleResultScene() {
  const result = useGame(({ battleResult }) => battleResult);
  const party = useGame((game) => game.party);
  const cities = useGame((game) => game.cities);
  const isGameActive = useGame((game) => game.isGameActive);
  const isTutorial = useGame(({ gameMode }) => gameMode === 'TUTORIAL');
  const raidConsequence = useGame(({ battleHandOver }) => battleHandOver?.raidConsequence);
  const { label, remainingToday, dailyLimit } = useAdStatus('DEFEAT_LAST_CHANCE');
  if (!result) return null;
  const isCampaignLost = isCampaignLostWithProtagonist(party, result);
  const notice = isCampaignLost
    ? '独狼主角已阵亡，本次战役结束。'
    : result.isTrial
      ? '试战结束，队伍与物资一切如旧。'
      : raidConsequence;
  return (
    <BattleResultScreen
      key={result.resultId}
      result={result}
      party={party}
      cities={cities}
      notice={notice}
      finalActionLabel={isGameActive && !isCampaignLost ? '返回世界地图' : '返回主菜单'}
      skipsLoot={isCampaignLost || result.isTrial}
      revive={
        isTutorial || result.isTrial
          ? undefined
          : { label, remainingToday, dailyLimit, isFree: true, run: async (id) => onDefeatRevive(id) }
      }
      onComplete={closeBattleResult}
    />
  );
}
