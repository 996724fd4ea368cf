/*
 * Holds the controls for camping and the pace of time, and the notice shown during a camp. The
 * buttons call the world handlers and keep no state of their own; what looks pressed is read back
 * from the game.
 */
import { useGame } from '../../game/useGame';
import { setTimeScale, toggleEncamp } from '../../game/worldHandlers';
import { WholeWords } from '../../ui/WholeWords';
import { visionRadiusWhenEncamped, worldCampConfig, worldCampRefusal } from '../../world/sim/camping';

/**
 * A pace looks pressed when its timeScale equals the game's exactly, so any other value leaves all
 * three unpressed.
 */
const paces = [
  { timeScale: 0, title: '暂停', sign: 'pause' },
  { timeScale: 1, title: '正常速度', sign: 'march' },
  { timeScale: 2, title: '加速', sign: 'hurry' },
] as const;

/** Camping, and the speed of time. */
export function TravelBar() {
  const isEncamped = useGame((game) => game.isEncamped);
  const timeScale = useGame((game) => game.timeScale);
  // Null means that camping is allowed; otherwise the reason replaces the button's title. The
  // button is only marked as disabled, not truly disabled, so clicks still reach toggleEncamp.
  // Breaking camp is never marked so, whatever the refusal says.
  const refusal = useGame(({ party, gameMode }) => worldCampRefusal(party, gameMode));
  const campTitle = isEncamped ? '收营并暂停时间' : '原地扎营：恢复与修理更快，但视野缩小且营火更容易引来敌军';
  return (
    <div className="map-travel">
      <button
        type="button"
        className="btn"
        title={refusal ?? campTitle}
        aria-disabled={!isEncamped && refusal !== null}
        aria-pressed={isEncamped}
        onClick={() => toggleEncamp()}
      >
        <i className="i i-tent" /> {isEncamped ? '收营' : '扎营'}
      </button>
      <div className="paces" role="group" aria-label="时间">
        {paces.map(({ sign, title, ...pace }) => (
          <button
            key={sign}
            type="button"
            className="btn sign"
            title={title}
            aria-label={title}
            aria-pressed={pace.timeScale === timeScale}
            onClick={() => setTimeScale(pace.timeScale)}
          >
            <i className={`i i-${sign}`} />
          </button>
        ))}
      </div>
    </div>
  );
}

/** What camping changes while it lasts. */
export function CampNews() {
  // Takes the numbers from the camp rules themselves, so the notice changes along with them. The
  // sight radius is asked for with true, as the map shows this notice only while encamped.
  const { timeMultiplier, healMultiplier, repairMultiplier } = worldCampConfig;
  // Spaces within an entry become non-breaking ones below and a wide space joins the entries,
  // which keeps a label and its number on one line.
  const changes = [
    `时间 ×${timeMultiplier}`,
    `疗伤 ×${healMultiplier}`,
    `修理 ×${repairMultiplier}`,
    `视野 ${visionRadiusWhenEncamped(true)} 格`,
  ];
  return (
    <div className="panel map-camp" role="status">
      <b>
        <i className="i i-tent" /> 扎营中
      </b>{' '}
      <span className="label">原地推进</span>
      <p>
        <WholeWords>{changes.map((change) => change.replaceAll(' ', '\u00a0')).join('　')}</WholeWords>
      </p>
      <p className="warn">
        <WholeWords>营火更易引敌；粮饷与契约期限照常结算</WholeWords>
      </p>
    </div>
  );
}
