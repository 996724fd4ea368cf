/*
 * Finds a story event by id or title, shows its contents and triggers it in the running game. The
 * search only narrows the list; the chosen id is kept apart from it and decides what `Story`
 * displays and what the button triggers. The handler's reply is shown until another event is
 * chosen.
 */
import { useState } from 'react';
import { getEventTemplates } from '../../events/templates';
import type { EventTemplate } from '../../events/types';
import { onTriggerEvent } from '../../game/storyHandlers';
import { Answer, Card, InGame, TextField } from './fields';

/**
 * `toSorted` makes a copy, so the order of the list from `getEventTemplates` is left alone.
 */
const templates = getEventTemplates().toSorted((a, b) => a.id.localeCompare(b.id, 'zh-CN'));

export function EventTab() {
  const [sought, setSought] = useState('');
  const [chosenId, setChosenId] = useState(getEventTemplates()[0]?.id);
  const [answer, setAnswer] = useState('');
  const word = sought.trim();
  // An empty search matches every event, since each string includes ''. The match is
  // case-sensitive.
  const listed = templates.filter(({ id, title }) => id.includes(word) || title.includes(word));
  // the chosen event stays shown, even when the search doesn't list it
  const shown = templates.find(({ id }) => id === chosenId) ?? listed[0] ?? templates[0];
  const choose = (id: string) => {
    setChosenId(id);
    // The reply belonged to the event chosen before.
    setAnswer('');
  };
  return (
    <div className="gm-cards">
      <Card
        title="事件调试"
        note="当前自然触发规则： 行军途中、入城、战后、扎营时会按权重与概率尝试触发。 这里可忽略概率、冷却和剧情时机，直接强制拉起选中的事件。"
      >
        <TextField label="按事件ID或标题搜索" value={sought} onChange={setSought} />
        <div className="list scroll short" ref={showChosen}>
          {listed.map(({ id, title }) => (
            <button key={id} type="button" className="row" aria-current={id === shown?.id} onClick={() => choose(id)}>
              {id} | {title}
            </button>
          ))}
        </div>
        <InGame>
          <button
            type="button"
            className="btn main"
            onClick={() => setAnswer(shown ? onTriggerEvent(shown.id) : '没有可触发的事件。')}
          >
            强制触发所选事件
          </button>
        </InGame>
        <Answer text={answer} />
      </Card>
      {shown ? <Story {...shown} /> : <p className="label">没有匹配的事件。</p>}
    </div>
  );
}

/** Scrolls only the list: `scrollIntoView` would move the page around it too. */
function showChosen(list: HTMLElement | null): void {
  // Used as a ref callback. Being a module function it stays the same between renders, so React
  // calls it when the list appears, and with null when it goes, but not after each click.
  const chosen = list?.querySelector<HTMLElement>('[aria-current=true]');
  if (list && chosen) list.scrollTop = chosen.offsetTop - list.offsetTop;
}

/**
 * Only choices with a check get the extra line; a check that names no slot is shown as 'primary'.
 */
function Story({ id, title, category, trigger, cooldownDays, description, choices }: EventTemplate) {
  return (
    <Card title={title} note={id}>
      <p className="label">
        {category} | {trigger} | 冷却 {cooldownDays} 天
      </p>
      <p className="lines">{description}</p>
      {choices.map(({ id: choiceId, order, text, check }) => (
        <div key={choiceId}>
          <b>选项 {order}</b>
          <p>{text}</p>
          {check && (
            <p className="label">
              检定：{check.participantSlot ?? 'primary'} / {check.stat} / 难度 {check.difficulty}
            </p>
          )}
        </div>
      ))}
    </Card>
  );
}
