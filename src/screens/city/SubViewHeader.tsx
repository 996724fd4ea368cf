/*
 * Draws the bar above a facility's page, taking icon and label from the facility table by id and
 * the town's name from the current city.
 */
import { cityFacilitiesById } from '../../city/facilities';
import { onOpenInventory } from '../../game/cityUpkeep';
import { IconGlyph } from '../../ui/IconGlyph';
import { Stores } from '../../ui/Stores';
import { useCity } from './cityState';

interface Props {
  readonly facilityId: string;
  readonly onBack: () => void;
}

/** The header of every facility: the way back, its name, and the band's gold. In the market it shows all resources. */
export function SubViewHeader({ facilityId, onBack }: Props) {
  const { name } = useCity();
  // The id must be in the facility table: for an unknown one the lookup gives undefined and the
  // destructuring throws.
  const { icon, label } = cityFacilitiesById.get(facilityId)!;
  // Decides two things: whether Stores gets a list of ids or undefined, and whether the way to the
  // camp is offered.
  const isMarket = facilityId === 'MARKET';
  return (
    <header className="lintel">
      <button type="button" className="btn quiet back" onClick={onBack}>
        <i className="i i-back" />
        返回城镇
      </button>
      <IconGlyph icon={icon} size={32} />
      <h1>{label}</h1>
      <span className="label">· {name}</span>
      <Stores ids={isMarket ? undefined : ['gold']} />
      {isMarket && (
        <button type="button" className="btn to-camp" title="进入营地查看仓库" onClick={onOpenInventory}>
          进入营地
        </button>
      )}
    </header>
  );
}
