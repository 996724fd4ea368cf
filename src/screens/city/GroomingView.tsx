/*
 * Lets the player try looks on a member of the band and pay for the one he likes. `GroomingView`
 * keeps who is chosen and which part is being changed; `Mirror` keeps the look that is tried. The
 * steps and the random look touch only that local copy. The party changes when the paying button
 * sends the look through `perform`.
 */
import './people.css';
import { useState } from 'react';
import {
  appearanceEditCost,
  changeAppearance,
  describeAppearanceOption,
  getAppearanceEditBlocker,
  groomingModes,
  randomAppearance,
  resolveAppearance,
  stepAppearance,
  type GroomingMode,
} from '../../city/grooming';
import { cityFacilitiesById } from '../../city/facilities';
import { Bust } from '../../combat-view/units/Bust';
import { Figure } from '../../combat-view/units/Figure';
import type { Mercenary } from '../../people/types';
import { IconGlyph } from '../../ui/IconGlyph';
import { ResourceAmount } from '../../ui/ResourceIcon';
import { perform, useParty } from './cityState';

export function GroomingView() {
  const { mercenaries } = useParty();
  // Holds an id and not the member, so that the member shown is always the party's current one.
  const [chosenId, setChosenId] = useState<string | null>(null);
  // Kept here and not in `Mirror`, which starts anew for each member; the part chosen for one
  // member thus stays chosen for the next.
  const [mode, setMode] = useState<GroomingMode>('headNeck');
  // The first member stands in before anyone is chosen, and also when the chosen one is no longer
  // in the band. Only an empty band leaves this undefined.
  const chosen = mercenaries.find(({ id }) => id === chosenId) ?? mercenaries[0];
  if (!chosen) {
    return (
      <section className="panel pane">
        <p className="nothing">
          <IconGlyph icon={cityFacilitiesById.get('GROOMING')!.icon} size={64} />
          战团尚无成员
          <small>招募成员后可在此调整仪容</small>
        </p>
      </section>
    );
  }
  return (
    <div className="panes grooming">
      <section className="panel pane people">
        <header className="head">
          <h2>成员名录</h2>
        </header>
        <p className="label">只可调整已招募成员</p>
        <div className="scroll list">
          {mercenaries.map((member) => (
            <button
              key={member.id}
              type="button"
              className="row"
              aria-current={member === chosen}
              onClick={() => setChosenId(member.id)}
            >
              <Bust person={member} />
              <span className="who">
                <b>{member.name}</b>
                <small className="label">
                  {member.background} · Lv.{member.level}
                </small>
              </span>
              {member === chosen && <span className="end mark">选中</span>}
            </button>
          ))}
        </div>
      </section>
      {/* the key drops an unpaid look when another member is chosen */}
      <Mirror key={chosen.id} member={chosen} mode={mode} onMode={setMode} />
    </div>
  );
}

/** The cut shows head and shoulders, with room for the tallest hair. */
const headAndShoulders = { left: 0.325, top: 0.078, side: 0.33 };

/**
 * `Object.keys` is typed as strings, hence the cast. The order of the entries in `groomingModes`
 * is the order of the buttons.
 */
const modes = Object.keys(groomingModes) as GroomingMode[];

interface MirrorProps {
  readonly member: Mercenary;
  readonly mode: GroomingMode;
  readonly onMode: (mode: GroomingMode) => void;
}

/**
 * Tries looks on one member. The figure is drawn from a copy of the member with the tried look put
 * in, so the member himself stays as he was until the change is paid for.
 */
function Mirror({ member, mode, onMode }: MirrorProps) {
  const party = useParty();
  // Taken from the member only when the mirror is mounted. Later changes to the party do not
  // overwrite the look being tried.
  const [look, setLook] = useState(() => resolveAppearance(member));
  const { label, options } = groomingModes[mode];
  // Asked again on each render with the look as it is now, so that the button follows each step.
  // Undefined means that the change can be paid for; otherwise the text of the blocker disables
  // the button and replaces the price on it.
  const blocker = getAppearanceEditBlocker(party, member, look);
  // Makes the button for the previous or the next option of the current part. With one option or
  // none there is nothing to step to, so it is disabled.
  const step = (by: 1 | -1) => (
    <button
      type="button"
      className="btn sign"
      aria-label={`${by > 0 ? '下' : '上'}一款${label}`}
      disabled={options.length <= 1}
      onClick={() => setLook(stepAppearance(look, mode, by))}
    >
      <i className={`i ${by > 0 ? 'i-next' : 'i-back'}`} />
    </button>
  );
  // The paying button applies the change to the party that `perform` passes in and finds the
  // member by id, so it does not depend on the party that was drawn.
  return (
    <section className="panel pane sheet mirror" data-open="true">
      <div className="tries">
        {step(-1)}
        <span className="glass">
          <Figure person={{ ...member, appearance: look }} hideHelmet shown={headAndShoulders} />
        </span>
        {step(1)}
      </div>
      <div className="chips" role="group" aria-label="调整部位">
        {modes.map((each) => (
          <button key={each} type="button" className="chip" aria-pressed={each === mode} onClick={() => onMode(each)}>
            {groomingModes[each].label}
          </button>
        ))}
        <span className="end num">{describeAppearanceOption(look, mode)}</span>
      </div>
      <footer className="deed">
        <button type="button" className="btn" onClick={() => setLook(randomAppearance(look))}>
          随机外观
        </button>
        <button
          type="button"
          className="btn main"
          disabled={blocker !== undefined}
          title={blocker ?? `${appearanceEditCost} 金`}
          onClick={() => perform((now) => changeAppearance(now, member.id, look), '仪容整理失败')}
        >
          {blocker ?? <ResourceAmount id="gold">{appearanceEditCost}</ResourceAmount>}
        </button>
      </footer>
    </section>
  );
}
