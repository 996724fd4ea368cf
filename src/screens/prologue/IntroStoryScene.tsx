import { returnToMap } from '../../game/cityUpkeep';
import { useGame } from '../../game/useGame';
import { TypedPage } from './TypedPage';

/** Introduces a new band, before its map is shown for the first time. */
export default function IntroStoryScene() {
  const introduction = useGame((game) => game.introduction);
  if (!introduction) return null;
  const { title, subtitle, lines } = introduction;
  const header = (
    <h1>
      {title} · {subtitle}
    </h1>
  );
  return <TypedPage header={header} lines={lines} prompt="点击进入世界" onTurn={returnToMap} onSkip={returnToMap} />;
}
