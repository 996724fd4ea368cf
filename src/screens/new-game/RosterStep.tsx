/*
 * Sums up the earlier choices and shows the band, one card for each member. The name and the
 * roster belong to the shared choices; only the open detail is local. It is one value for the
 * whole band, so opening a detail on one card closes the one on another.
 */
import { useState } from 'react';
import { difficultySettings } from '../../data/difficulty';
import { randomPersonName } from '../../data/names';
import { longestLeaderName } from '../../world/gen/startingRoster';
import { worldLayouts } from '../../world/gen/worldLayouts';
import { MemberCard } from './MemberCard';
import type { StepProps } from './useNewGame';
import { Way, Ways } from './Ways';
import { Tally } from '../../ui/Tally';

/** The last step: the leader's name, and the members of the starting band. */
export function RosterStep({ choices }: StepProps) {
  // `typedName` is the controlled value of the input, and both typing and the random button change
  // it through `typeName`. The placeholder, the name of the origin's first member if there is one,
  // is only displayed and never becomes the value.
  const { origin, difficulty, world, roster, typedName, typeName, drawRoster, goTo, setOut } = choices;
  // The place is kept with the id because the id alone doesn't tell members apart: two of them can
  // have an item in the same slot.
  const [looked, setLooked] = useState<{ readonly place: number; readonly id: string } | null>(null);
  const { label } = difficultySettings[difficulty];
  const layout = worldLayouts.find(({ id }) => id === world.layout);
  // Looking again at the open detail closes it. With place 1 and a slot open, the same place and
  // slot give null, while place 2 with that slot moves the detail to the third member.
  const look = (place: number, id: string): void => setLooked(looked?.place === place && looked.id === id ? null : { place, id });
  // The open detail is tied to a place, not to a person. If it were kept, the new member at that
  // place could appear with a detail that the player never opened.
  const reroll = (): void => {
    setLooked(null);
    drawRoster();
  };
  return (
    <>
      <section className="step roster">
        <div className="panel scroll controls">
          <h2>
            <small className="label">开局确认</small>
            <b>{origin?.name}</b>
          </h2>
          <p className="label">
            难度：{label} · {layout?.label}
          </p>
          <p data-testid="starting-location-summary">落脚点：{world.startCity?.name}</p>
          <label>
            <span className="label">首领姓名</span>
            <span className="naming">
              <input
                type="text"
                value={typedName}
                maxLength={longestLeaderName}
                placeholder={origin?.mercenaries[0]?.name ?? '输入姓名'}
                onChange={(event) => typeName(event.target.value)}
              />
              <button type="button" className="btn" onClick={() => typeName(randomPersonName())}>
                随机姓名
              </button>
            </span>
          </label>
          <button type="button" className="btn" onClick={reroll}>
            ↻ 换一批人
          </button>
          <Tally
            rows={[
              ['当前来历', origin?.name],
              ['当前难度', label],
              ['阵容人数', roster.length],
            ]}
          />
        </div>
        <div className="members" data-testid="starting-roster-scroll-x">
          {roster.map((member, place) => (
            <MemberCard
              key={member.id}
              member={member}
              place={place}
              lookedAtId={looked?.place === place ? looked.id : undefined}
              onLook={(id) => look(place, id)}
            />
          ))}
        </div>
      </section>
      <Ways>
        <Way testId="confirm-back-to-world-setup" onClick={() => goTo('WORLD_SETUP')}>
          返回地图设置
        </Way>
        <Way isOn onClick={setOut}>
          踏上征途
        </Way>
      </Ways>
    </>
  );
}
