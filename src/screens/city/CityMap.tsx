/*
 * Shows a city from outside its facilities: name, nation, stores and size of the band above, a
 * picture with the city's mood, and the ways in. The city and the party come from hooks, and the
 * list of ways from `listFacilities`. A tap passes the facility's id to `onOpen`; the caller
 * decides what opens, while leaving goes straight to the map.
 */
import { listFacilities } from '../../city/facilities';
import { returnToMap } from '../../game/cityUpkeep';
import { cityStateSigns } from '../../ui/cityStateSigns';
import { Vista, Way } from '../../ui/PlaceFront';
import { Stores } from '../../ui/Stores';
import { WholeWords } from '../../ui/WholeWords';
import { cityLayoutConfigs } from '../../world/cityFootprints';
import { getNationRelation, nationDisplayName, relationLabel } from '../../world/sim/nations';
import type { CityState } from '../../world/types';
import { useCity, useParty } from './cityState';
import { cityTypeLabel } from './cityWords';

/**
 * The record's type asks for a sentence for each state, so a new `CityState` does not compile
 * without one.
 */
const moods: Readonly<Record<CityState, string>> = {
  NORMAL: '城中安宁，百姓往来如常。',
  WAR: '战火纷飞，城中戒备森严。',
  FAMINE: '饥民遍地，米价飞涨。',
  PROSPEROUS: '商贾云集，一片繁荣景象。',
};

export function CityMap({ onOpen }: { readonly onOpen: (facilityId: string) => void }) {
  const city = useCity();
  const party = useParty();
  // May be missing for a state; then the picture carries only the sentence.
  const sign = cityStateSigns[city.state];
  // The picture is looked up by the city's type, and `!` counts on an entry for it: a type without
  // a layout would throw here.
  return (
    <>
      <header className="lintel">
        <h1>{city.name}</h1>
        <span className="label">{cityTypeLabel(city.type)}</span>
        <span className="mark nation">
          {nationDisplayName(city.faction)} · {relationLabel(getNationRelation(party, city.faction))}
        </span>
        <Stores />
        <span className="label roster">
          伍: <b className="num">{party.mercenaries.length}</b>人
        </span>
      </header>
      <div className="front">
        <Vista biome={city.biome} landmark={cityLayoutConfigs.get(city.type)!.assetPath}>
          {sign && (
            <svg viewBox="0 0 24 24" aria-hidden="true">
              <path d={sign.path} fill={sign.color} fillRule="evenodd" />
            </svg>
          )}
          <WholeWords>{moods[city.state]}</WholeWords>
        </Vista>
        <nav className="ways" aria-label="城中去处">
          {listFacilities(city).map(({ id, icon, label, desc }) => (
            <Way key={id} icon={icon} label={label} desc={desc} onOpen={() => onOpen(id)} />
          ))}
          <button type="button" className="btn leave" onClick={returnToMap}>
            <i className="i i-back" />
            <WholeWords>离开城镇</WholeWords>
          </button>
        </nav>
      </div>
    </>
  );
}
