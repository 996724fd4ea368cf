/*
 * Lists the cities the band can reach by stable and sends it to one after a confirmation. Cost,
 * distance and reasons for refusal come ready with each destination; this view only shows them. A
 * click on a card merely stores the city's id, which opens the dialog, and the journey is made
 * when that is confirmed.
 */
import { useState } from 'react';
import { listStableDestinations, type StableDestination } from '../../city/stableTravel';
import { onStableTravel } from '../../game/cityUpkeep';
import { useGame } from '../../game/useGame';
import { ConfirmDialog } from '../../ui/ConfirmDialog';
import { Landscape } from '../../ui/Landscape';
import { ResourceAmount } from '../../ui/ResourceIcon';
import { cityLayoutConfigs } from '../../world/cityFootprints';
import { tell, useCity, useParty } from './cityState';
import { cityTypeLabel } from './cityWords';

export function StableView() {
  const cities = useGame((game) => game.cities);
  const destinations = listStableDestinations(useCity(), cities, useParty());
  const [chosenId, setChosenId] = useState<string | null>(null);
  // The dialog is open exactly while this finds a destination, so an id that drops out of the list
  // closes it too. Its message is built even while closed, hence the optional chaining there.
  const chosen = destinations.find(({ city }) => city.id === chosenId);
  const travel = () => {
    // This only schedules a new render. The chosenId of this closure keeps its value, so the next
    // line still has the id.
    setChosenId(null);
    tell(onStableTravel(chosenId!));
  };
  return (
    <section className="panel pane">
      <header className="head">
        <h2>马厩驿路</h2>
      </header>
      <p className="label">可快速旅行至任意设有马厩的城市</p>
      <div className="scroll cards">
        {destinations.map((destination) => (
          <Destination key={destination.city.id} destination={destination} onChoose={() => setChosenId(destination.city.id)} />
        ))}
        {destinations.length === 0 && <p className="nothing">暂无其他设有马厩的城市可供快速旅行。</p>}
      </div>
      <ConfirmDialog
        open={chosen !== undefined}
        title="确认马厩传送"
        message={`确认支付 ${chosen?.cost} 金，立即前往${chosen?.city.name}？`}
        confirmText="启程"
        onConfirm={travel}
        onCancel={() => setChosenId(null)}
      />
    </section>
  );
}

interface DestinationProps {
  readonly destination: StableDestination;
  readonly onChoose: () => void;
}

/**
 * The two refusals differ in force: a blockedReason disables the button, while a gateRefusal is
 * shown only when nothing blocks and leaves the journey open to choice. The distance is rounded
 * up, so 12.1 reads as 13.
 */
const Destination = ({ destination: { city, distance, cost, blockedReason, gateRefusal }, onChoose }: DestinationProps) => (
  <article className="card destination">
    <span className="view">
      <Landscape biome={city.biome} landmark={cityLayoutConfigs.get(city.type)!.assetPath} />
    </span>
    <span className="name">{city.name}</span>
    <span className="line label">
      {cityTypeLabel(city.type)} · 路程约 {Math.ceil(distance)} 里
    </span>
    {blockedReason && (
      <span className="reason">
        <span className="bad">{blockedReason}</span> <ResourceAmount id="gold">{cost}</ResourceAmount>
      </span>
    )}
    {!blockedReason && gateRefusal && <span className="reason bad">{gateRefusal}</span>}
    <button type="button" className="btn" disabled={blockedReason !== undefined} onClick={onChoose}>
      {blockedReason ? (
        '暂不可用'
      ) : (
        <>
          前往 · <ResourceAmount id="gold">{cost}</ResourceAmount>
        </>
      )}
    </button>
  </article>
);
