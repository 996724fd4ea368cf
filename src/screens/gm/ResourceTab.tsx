/*
 * Changes the band's stores, blueprints and daily advertisement counters in the running game.
 * Changes of the party go as functions through `changeParty`, which gives them the party to work
 * on, and the cards read the store, so their titles and counts follow. Typed numbers and answers
 * stay local to each card.
 */
import { useState } from 'react';
import { blueprintItems } from '../../data/items/catalogue';
import { signedNumber } from '../../data/numbers';
import { onResetAdUsage } from '../../game/placements';
import { useGame } from '../../game/useGame';
import { adjustPartyResource, type PartyResource } from '../../gm/partyTools';
import { parseNumberOr } from '../../gm/typedNumber';
import type { GmTabProps } from './chosenUnit';
import { Answer, Card, NumberField } from './fields';
import { changeParty, enrichBand } from './partyDeeds';

/**
 * One card is drawn for each entry. `field` names the party's property that is both shown and
 * changed, and `amount` is text because it fills the input field at the start.
 */
const stores: readonly { readonly field: PartyResource; readonly label: string; readonly amount: string }[] = [
  { field: 'gold', label: '金币', amount: '1000' },
  { field: 'food', label: '粮草', amount: '100' },
  { field: 'medicine', label: '医药', amount: '50' },
  { field: 'repairSupplies', label: '修甲材料', amount: '50' },
  { field: 'reputation', label: '声望', amount: '50' },
];

export function ResourceTab({ unit }: GmTabProps) {
  return (
    <div className="gm-cards">
      <AdCounters />
      <Card
        title="土豪GM预设"
        note="补满12人、直升11级、套用录制版多兵种配装、解锁全部图纸与宝石配方，并补满锻造材料、宝材和无瑕宝石。"
      >
        <button type="button" className="btn main" onClick={() => enrichBand(unit)}>
          一键变强阵容
        </button>
      </Card>
      <Blueprints />
      {stores.map((store) => (
        <Store key={store.field} {...store} />
      ))}
    </div>
  );
}

function AdCounters() {
  const [answer, setAnswer] = useState('');
  return (
    <Card title="广告次数" note="清空今日广告使用记录，恢复市集、招募、升级等全部广告次数和全局观看上限。">
      <button type="button" className="btn" onClick={() => setAnswer(onResetAdUsage())}>
        重置今日广告次数
      </button>
      <Answer text={answer} />
    </Card>
  );
}

function Blueprints() {
  // The list is optional in the party; a missing one counts as 0, which also disables the button.
  const known = useGame(({ party }) => party.unlockedBlueprintIds?.length ?? 0);
  const [answer, setAnswer] = useState('');
  const forget = () => {
    // Only the list of unlocked ids is emptied; the rest of the party is copied as it is.
    changeParty((party) => ({ ...party, unlockedBlueprintIds: [] }));
    setAnswer('已清空当前存档的已解锁图谱；下一次市场刷新会重新投放未学图谱。');
  };
  return (
    <Card title="图谱解锁状态" note={`当前已解锁 ${known}/${blueprintItems.length} 种；已解锁图谱不会再进入市场刷新池。`}>
      <button type="button" className="btn" disabled={known === 0} onClick={forget}>
        清空已解锁图谱
      </button>
      <Answer text={answer} />
    </Card>
  );
}

function Store({ field, label, amount }: (typeof stores)[number]) {
  const stored = useGame(({ party }) => party[field]);
  // Kept as text until the button is pressed, so that a minus sign or an empty field can be typed
  // on the way to a number. The fallback handed to `parseNumberOr` is 0, a change that adds
  // nothing.
  const [typed, setTyped] = useState(amount);
  // The change is relative and signed: the button for -100 takes away what the one for 100 adds.
  // The fixed buttons and the typed number both pass through here.
  const add = (change: number) => changeParty((party) => adjustPartyResource(party, field, change));
  return (
    <Card title={`${label}: ${stored}`}>
      <div className="keys">
        {[100, 1000, -100].map((change) => (
          <button key={change} type="button" className="btn" onClick={() => add(change)}>
            {signedNumber(change)}
          </button>
        ))}
      </div>
      <div className="keys">
        <NumberField label="数量" value={typed} onChange={setTyped} />
        <button type="button" className="btn" onClick={() => add(parseNumberOr(typed, 0))}>
          添加
        </button>
      </div>
    </Card>
  );
}
