import type { CombatUnit } from '../../combat/types';
import { packageFile } from '../../data/packageFiles';
import { isWallGate } from './pawnBox';
import type { UnitProps } from './unitProps';

const pictures = {
  closedGate: packageFile('/assets/maps/combat-siege-v3/city_gate_closed_v3.png'),
  breachedGate: packageFile('/assets/maps/combat-siege-v3/city_gate_breached_v3.png'),
  ram: packageFile('/assets/maps/combat-siege-v1/siege_ram.png'),
};

export const structurePicture = ({ combatRole, isDead }: CombatUnit): string =>
  combatRole !== 'SIEGE_GATE' ? pictures.ram : isDead ? pictures.breachedGate : pictures.closedGate;

/** The gate of a city, or the ram before it. A gate that is part of the wall is drawn with the wall. */
export function SiegeStructurePawn({ unit, isActive }: Pick<UnitProps, 'unit' | 'isActive'>) {
  const kind = unit.combatRole === 'SIEGE_GATE' ? 'gate' : 'ram';
  return (
    <div className="siege-machine" data-kind={kind} data-active={isActive || undefined}>
      {!isWallGate(unit) && <img src={structurePicture(unit)} alt={unit.name} draggable={false} />}
    </div>
  );
}
