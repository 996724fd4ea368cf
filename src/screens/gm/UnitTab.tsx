/*
 * Edits the members of the running game's party and adds new ones. The selection comes in from
 * outside as an id, and the member itself is looked up in the party at each render, so the cards
 * show the stored values. Edits go through one helper that replaces the member in the stored
 * party, and the change of the store then redraws the cards. Only the draft of the level, the
 * search word and the fields for a new member live outside the game's state.
 */
import { useState } from 'react';
import { backgroundsById } from '../../data/backgrounds';
import { perksById } from '../../data/perks';
import { gameStore, update } from '../../game/gameStore';
import { useGame } from '../../game/useGame';
import {
  memberNumbers,
  restoreMember,
  setMemberLevel,
  setMemberNumber,
  setMemberStars,
  setMemberStat,
  toggleMemberPerk,
} from '../../gm/memberTools';
import { addGmMercenary, gmRosterFillLimit } from '../../gm/richBand';
import { parseNumberOr } from '../../gm/typedNumber';
import { findMember, replaceMember } from '../../people/members';
import type { Mercenary, RollKey, StatKey } from '../../people/types';
import type { GmTabProps } from './chosenUnit';
import { Card, LiveNumber, NumberField, Select, TextField } from './fields';
import { changeParty } from './partyDeeds';

export function UnitTab({ unit }: GmTabProps) {
  const party = useGame((game) => game.party);
  // The chosen id may belong to nobody in the party, and then the first member is shown. With an
  // empty party the result is undefined, and only the hint and the form for a new member remain.
  const member = findMember(party, unit.id) ?? party.mercenaries[0];
  return (
    <div className="gm-cards">
      <Card title="单位">
        <div className="keys">
          {party.mercenaries.map((each) => (
            <button key={each.id} type="button" className="chip" aria-pressed={each === member} onClick={() => unit.choose(each)}>
              {each.name} Lv.{each.level}
            </button>
          ))}
        </div>
        {!member && <p className="label">暂无可编辑单位</p>}
      </Card>
      {member && <MemberCards unit={unit} member={member} />}
      <NewMember unit={unit} />
    </div>
  );
}

interface MemberProps {
  readonly member: Mercenary;
}

function MemberCards({ unit, member }: MemberProps & GmTabProps) {
  // Applies an edit to the member as the store holds it at that moment, not to the one from the
  // last render, so that quick successive edits build on each other. The non-null assertion relies
  // on the member still being in the party when the edit runs.
  const change = (edit: (person: Mercenary) => Mercenary) =>
    changeParty((party) => replaceMember(party, edit(findMember(party, member.id)!)));
  // The level is a draft that takes effect only on this press, unlike the fields below, which
  // apply on leaving them. The present level is handed over as the fallback for text that is no
  // number.
  const setLevel = () => change((person) => setMemberLevel(person, parseNumberOr(unit.levelText, person.level)));
  return (
    <>
      <Card title={`当前单位: ${member.name}`}>
        <div className="keys">
          <NumberField label="等级" value={unit.levelText} onChange={unit.typeLevel} />
          <button type="button" className="btn" onClick={setLevel}>
            设置等级
          </button>
          <button type="button" className="btn" onClick={() => change(restoreMember)}>
            恢复当前单位
          </button>
        </div>
      </Card>
      <Card title="核心属性">
        <div className="fields">
          {memberNumbers.map((field) => (
            <LiveNumber
              key={field}
              label={field}
              value={member[field]}
              onCommit={(typed) => change((person) => setMemberNumber(person, field, typed))}
            />
          ))}
        </div>
      </Card>
      <Card title="战斗属性">
        <div className="fields">
          {(Object.keys(member.stats) as StatKey[]).map((stat) => (
            <LiveNumber
              key={stat}
              label={stat}
              value={member.stats[stat]}
              onCommit={(typed) => change((person) => setMemberStat(person, stat, typed))}
            />
          ))}
        </div>
      </Card>
      <Card title="天赋星数">
        <div className="fields">
          {(Object.keys(member.stars) as RollKey[]).map((stat) => (
            <LiveNumber
              key={stat}
              label={stat}
              value={member.stars[stat]}
              onCommit={(typed) => change((person) => setMemberStars(person, stat, typed))}
            />
          ))}
        </div>
      </Card>
      <Perks member={member} onToggle={(perkId) => change((person) => toggleMemberPerk(person, perkId))} />
    </>
  );
}

/**
 * Draws a chip for each matching perk. Whether it is pressed comes from the member's own list, so
 * a toggle shows up only once the party in the store has changed.
 */
function Perks({ member, onToggle }: MemberProps & { readonly onToggle: (perkId: string) => void }) {
  const [sought, setSought] = useState('');
  const word = sought.trim();
  // Matches a part of the name or of the id, with regard to upper and lower case. An empty word is
  // contained in every string, so a blank search lists all perks.
  const shown = [...perksById.values()].filter(({ id, name }) => name.includes(word) || id.includes(word));
  return (
    <Card title="专精编辑" className="long">
      <TextField label="搜索专精" value={sought} onChange={setSought} />
      <div className="keys">
        {shown.map(({ id, tier, name }) => (
          <button key={id} type="button" className="chip" aria-pressed={member.perks.includes(id)} onClick={() => onToggle(id)}>
            T{tier} {name}
          </button>
        ))}
      </div>
    </Card>
  );
}

/**
 * Stands for no particular background in the list of choices, since the value of a select must be
 * a string. It is turned into undefined before a member is made.
 */
const anyBackground = 'random';
const backgrounds = [
  { id: anyBackground, label: '随机背景' },
  ...[...backgroundsById.values()].map(({ id, name }) => ({ id, label: name })),
];

/**
 * The form for a new member. It reads only the size of the party from the game, so it follows
 * additions made elsewhere too.
 */
function NewMember({ unit }: GmTabProps) {
  const count = useGame(({ party }) => party.mercenaries.length);
  const [name, setName] = useState('');
  const [background, setBackground] = useState(anyBackground);
  // Making a member yields both a new party and the member itself. The member is needed for the
  // selection, so this works on the store's state directly instead of through changeParty.
  const add = () => {
    const backgroundId = background === anyBackground ? undefined : background;
    // Reads the party at the moment of the press, not the one from the last render. The name may
    // be empty after trimming, as the label of its field allows.
    const { party, member } = addGmMercenary(gameStore.getState().party, { backgroundId, name: name.trim() });
    // The new party is stored before its member is chosen, so that the lookup by id in UnitTab can
    // find the newcomer and needn't fall back to the first member.
    update(() => ({ party }));
    unit.choose(member);
    // Only the name is cleared. The background stays, so several members with the same one can be
    // added in a row.
    setName('');
  };
  // A party may already be larger than the limit, so the test isn't for equality.
  const isFull = count >= gmRosterFillLimit;
  return (
    <Card title={`生成佣兵 (${count}/${gmRosterFillLimit})`} note={isFull && '名额已满'}>
      <div className="fields">
        <TextField label="名称（可留空）" value={name} onChange={setName} />
        <Select label="背景" choices={backgrounds} value={background} onChange={setBackground} />
      </div>
      <button type="button" className="btn" disabled={isFull} onClick={add}>
        添加佣兵
      </button>
    </Card>
  );
}
