/*
 * Shows the origins as a list beside the details of the chosen one. A click stores the origin in
 * the shared choices, and the next render marks its row and fills the detail panel. Until one is
 * chosen, a prompt takes the panel's place and the button to the next step isn't rendered.
 */
import { backgroundsById } from '../../data/backgrounds';
import { resetToMainMenu } from '../../game/gameStore';
import { originChoices, type Origin } from '../../world/gen/origins';
import { startLevelOf } from '../../world/gen/startingRoster';
import { WholeWords } from '../../ui/WholeWords';
import type { StepProps } from './useNewGame';
import { Way, Ways } from './Ways';

/**
 * Rows are marked by comparing objects, not ids, so `origin` must be the very entry from
 * `originChoices`. An equal copy would show its details but mark no row.
 */
export function OriginStep({ choices: { origin: chosen, chooseOrigin, goTo } }: StepProps) {
  return (
    <>
      <section className="step origins">
        <div className="panel choices">
          <h2 className="head">
            来历列表 <small className="end label">{originChoices.length} 项</small>
          </h2>
          <ul className="scroll">
            {originChoices.map((origin) => (
              <li key={origin.id}>
                <button
                  type="button"
                  className="row"
                  data-testid={`origin-option-${origin.id}`}
                  aria-current={origin === chosen}
                  onClick={({ currentTarget }) => {
                    chooseOrigin(origin);
                    // 'nearest' scrolls only as far as is needed to show the row, and not at all
                    // if it is fully in view. A row half cut off at the edge is thus brought in
                    // without moving the rest of the list further than that.
                    void currentTarget.scrollIntoView({ block: 'nearest', behavior: 'smooth' });
                  }}
                >
                  <small className="label">{origin.subtitle}</small>
                  <b>
                    {origin.name}
                    {origin === chosen && <span className="end">◆</span>}
                  </b>
                  <Terms origin={origin} />
                </button>
              </li>
            ))}
          </ul>
        </div>
        {chosen ? (
          <OriginDetail key={chosen.id} origin={chosen} />
        ) : (
          <div className="panel detail nothing">
            <p>
              请先<span className="beside">从左侧</span>选择一个来历
            </p>
            <p className="label beside">右侧会显示详细信息与下一步入口</p>
          </div>
        )}
      </section>
      <Ways>
        <Way onClick={resetToMainMenu}>返回主菜单</Way>
        {chosen && (
          <Way isOn testId="origin-continue" onClick={() => goTo('DIFFICULTY')}>
            继续：选择难度
          </Way>
        )}
      </Ways>
    </>
  );
}

/**
 * Returns a fragment, so both terms become direct children of what holds them: the row's button in
 * the list, and the `terms` box in the details.
 */
const Terms = ({ origin: { bonusSummary, restrictionSummary } }: { readonly origin: Origin }) => (
  <>
    <span className="term">
      <span className="good">加成：</span>
      <WholeWords>{bonusSummary}</WholeWords>
    </span>
    <span className="term">
      <span className="bad">限制：</span>
      <WholeWords>{restrictionSummary}</WholeWords>
    </span>
  </>
);

/**
 * Rendered with the origin's id as its key, so another origin gets a new panel, and the scroll
 * position of the former one isn't carried over.
 */
function OriginDetail({ origin }: { readonly origin: Origin }) {
  // Below, a member without a name is called by place, counted from 1, so index 2 gives '成员3'; a
  // background that `backgroundsById` lacks is shown by its `bg` id. The optional limits are
  // compared with undefined, so even a limit of 0 would be printed.
  const { subtitle, name, description, gold, food, mercenaries, introStory } = origin;
  // Pairs of label and value, in the order shown. The labels also serve as React keys, so they
  // must stay distinct. The head count comes from the list itself: three entries in `mercenaries`
  // give '3人'.
  const facts = [
    ['开局金币', gold],
    ['开局粮食', food],
    ['开局人数', `${mercenaries.length}人`],
    ['开局等级', `Lv.${startLevelOf(origin)}`],
  ];
  return (
    <article className="panel scroll detail">
      <header>
        <small className="label">{subtitle}</small>
        <h2>{name}</h2>
      </header>
      <p>{description}</p>
      <dl className="facts">
        {facts.map(([label, value]) => (
          <div key={label} className="well">
            <dt className="label">{label}</dt>
            <dd className="num">{value}</dd>
          </div>
        ))}
      </dl>
      <div className="terms">
        <Terms origin={origin} />
        {origin.protagonistDeath && <span className="bad">特殊：主角阵亡即战役结束</span>}
        {origin.maxRosterSize !== undefined && <span>随行上限：{origin.maxRosterSize}人</span>}
        {origin.maxDeploySize !== undefined && <span>上阵上限：{origin.maxDeploySize}人</span>}
      </div>
      <h3 className="label">初始成员</h3>
      <ul className="people">
        {mercenaries.map((spec, index) => (
          <li key={index}>
            <b>{spec.name ?? `成员${index + 1}`}</b> · {backgroundsById.get(spec.bg)?.name ?? spec.bg}
          </li>
        ))}
      </ul>
      <h3 className="label">起源故事</h3>
      <div className="story">
        {introStory.map((line) => (
          <p key={line}>{line}</p>
        ))}
      </div>
    </article>
  );
}
