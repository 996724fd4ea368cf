/*
 * Shows the party's active story event, first as a tale with choices and then as its outcome. The
 * switch hangs on `story.result` in the store: while it is missing, the description and the choice
 * buttons are drawn, and once it is set, the result text and the list of changes take their place.
 * The components keep no state of their own; choosing, paying for a remedy and finishing go to
 * handlers from `storyHandlers`, and the screen follows what the store then holds. The
 * participants are passed along with the texts, so that names can be filled in or coloured.
 */
import './event.css';
import type { ReactNode } from 'react';
import { Figure } from '../../combat-view/units/Figure';
import { signedNumber } from '../../data/numbers';
import { twoDigits } from '../../data/texts';
import type { EventSummaryLine } from '../../events/effects';
import type { EventInstance, EventParticipant, EventTemplate } from '../../events/types';
import { biomeHere } from '../../game/stories';
import { chooseEventOption, finishStoryEvent, payEventRemedy, type EventResultView } from '../../game/storyHandlers';
import { useGame } from '../../game/useGame';
import { findMember } from '../../people/members';
import { Landscape } from '../../ui/Landscape';
import { ResourceAmount } from '../../ui/ResourceIcon';
import { cityLayoutConfigs } from '../../world/cityFootprints';
import { findCity } from '../../world/sim/places';
import { worldMarkerRules } from '../../world-view/art/markerIcons';
import { EventNews, EventText, Who } from './EventText';

const eventCategoryLabels: Readonly<Record<EventTemplate['category'], string>> = {
  WORLD: '行路见闻',
  CITY: '城中遭逢',
  CAMP: '营中夜话',
  CONTRACT: '契约波澜',
  CRISIS: '天灾余波',
  GREAT_POWER: '列国风声',
};

/** A story with its choices; after the player has chosen, the result and what has changed. */
export default function EventScene() {
  const event = useGame(({ party }) => party.eventState.activeEvent);
  const result = useGame(({ story }) => story?.result ?? null);
  // The day may carry a fraction, and counts as the one that has begun: 12.7 is shown as 12.
  const day = useGame(({ party }) => Math.floor(party.day));
  // This return has to stay below the hooks, because React needs the same hooks in the same order
  // on every render.
  if (!event) return null;
  const { title, category, description, participants } = event;
  // The story section's `key` changes from 'tale' to 'result' with the outcome, so React builds a
  // new element. Without it the result would open at the position to which the tale had been
  // scrolled.
  return (
    <main className="event">
      <header>
        <Scenery event={event} />
        <h1>{title}</h1>
        <p className="end">
          <b>{eventCategoryLabels[category]}</b>
          <small>第 {day} 天</small>
        </p>
      </header>
      <section className="panel story scroll" key={result ? 'result' : 'tale'}>
        {result && <small className="caption">结果</small>}
        <p>
          <EventText text={result?.text ?? description} participants={participants} />
        </p>
      </section>
      {result ? <Result result={result} participants={participants} /> : <Choices event={event} />}
    </main>
  );
}

/**
 * Looked up once, when the module loads. If no marker rule has this target, it is undefined and a
 * camp story gets no landmark.
 */
const bandCamp = worldMarkerRules.find(({ target }) => target === 'PLAYER_CAMP')?.assetPath;

/** A picture of the place, with the members who take part in the story. */
function Scenery({ event: { trigger, participants } }: { readonly event: EventInstance }) {
  const biome = useGame(biomeHere);
  const city = useGame(({ cities, story }) => findCity(cities, story?.cityId));
  // The trigger is asked first, so a camp story shows the camp even if the story also has a city.
  // Otherwise the city's type decides the picture, and without a city there is none.
  const landmark = trigger === 'CAMP' ? bandCamp : city && cityLayoutConfigs.get(city.type)?.assetPath;
  return (
    <div className="scenery">
      <Landscape biome={biome} landmark={landmark} />
      <ul className="cast">
        {participants.map((participant) => (
          <li key={participant.slotId}>
            <ParticipantFigure {...participant} />
            <p>
              <Who {...participant} /> <small>{participant.backgroundName}</small>
            </p>
          </li>
        ))}
      </ul>
    </div>
  );
}

/**
 * The event brings names and backgrounds itself, but the figure needs the member from the party.
 * For someone who can't be found there, only the figure is left out; the name and background
 * beside it remain.
 */
function ParticipantFigure({ characterId }: EventParticipant) {
  const member = useGame(({ party }) => findMember(party, characterId));
  return member ? <Figure person={member} /> : null;
}

/**
 * The buttons stand in the order of the array, while the number on each comes from `choice.order`;
 * nothing here sorts them.
 */
const Choices = ({ event }: { readonly event: EventInstance }) => (
  <ol className="choices scroll sudden">
    {event.choices.map((choice) => (
      <li key={choice.id}>
        <button type="button" className="choice" onClick={() => chooseEventOption(choice)}>
          <span className="letter num">{twoDigits(choice.order)}</span>
          <span>
            <EventText text={choice.text} participants={event.participants} />
          </span>
        </button>
      </li>
    ))}
  </ol>
);

interface ResultProps {
  readonly result: EventResultView;
  readonly participants: readonly EventParticipant[];
}

/**
 * A pending remedy changes the meaning of the list: its heading then says what happens if the
 * result is accepted, and a second button offers to pay instead. The closing button calls
 * `finishStoryEvent` in both cases, and loses only its main style when there is a remedy.
 */
function Result({ result: { summary, pendingRemedy: remedy }, participants }: ResultProps) {
  return (
    <section className="consequences">
      <div className="scroll">
        <small className="caption">{remedy ? '若接受结果' : '变化'}</small>
        <ul>
          {summary.length === 0 && <li className="label">无额外变化</li>}
          {summary.map((line, place) => (
            <li key={place}>{tell(line, participants)}</li>
          ))}
        </ul>
      </div>
      <footer>
        {remedy && (
          <button type="button" className="btn" onClick={payEventRemedy}>
            周旋补救（支付 {remedy.goldCost} 金与 {remedy.foodCost} 粮）
          </button>
        )}
        <button type="button" className={remedy ? 'btn' : 'btn main'} onClick={finishStoryEvent}>
          {remedy ? '接受结果并继续' : '继续'}
        </button>
      </footer>
    </section>
  );
}

/**
 * A summary line is either a finished sentence or a change of a resource. Sentences and prefixes
 * already contain the names, hence `EventNews` and not `EventText`. An amount of 5 is styled as a
 * gain, -5 as a loss.
 */
function tell(line: EventSummaryLine, participants: readonly EventParticipant[]): ReactNode {
  if (typeof line === 'string') return <EventNews text={line} participants={participants} />;
  const { resourceId, amount, prefix } = line;
  return (
    <>
      {prefix && <EventNews text={prefix} participants={participants} />}{' '}
      <ResourceAmount id={resourceId} showLabel>
        <span className={amount > 0 ? 'gain' : 'loss'}>{signedNumber(amount)}</span>
      </ResourceAmount>
    </>
  );
}
