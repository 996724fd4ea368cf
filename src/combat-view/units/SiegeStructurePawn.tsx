import type { CombatUnit } from '../../combat/types';
import { packageFile } from '../../data/packageFiles';
import { isWallGate } from './pawnBox';
import { percentOf } from './StatusPanel';
import type { UnitProps } from './unitProps';

const pictures = {
  closedGate: packageFile('/assets/maps/combat-siege-v3/city_gate_closed_v3.png'),
  breachedGate: packageFile('/assets/maps/combat-siege-v3/city_gate_breached_v3.png'),
  ram: packageFile('/assets/maps/combat-siege-v1/siege_ram.png'),
};

const pictureOf = ({ combatRole, isDead }: CombatUnit): string =>
  combatRole !== 'SIEGE_GATE' ? pictures.ram : isDead ? pictures.breachedGate : pictures.closedGate;

/** The gate of a city, or the ram before it. A gate that is part of the wall is drawn with the wall. */
export function SiegeStructurePawn({ unit, isActive, turnIndex }: Pick<UnitProps, 'unit' | 'isActive' | 'turnIndex'>) {
  const kind = unit.combatRole === 'SIEGE_GATE' ? 'gate' : 'ram';
  return (
    <div className="siege-machine" data-kind={kind} data-active={isActive || undefined}>
      {!isWallGate(unit) && <img src={pictureOf(unit)} alt={unit.name} draggable={false} />}
      {unit.isDead ? (
        <b className="siege-breached">城门已破</b>
      ) : (
        <div className="siege-panel">
          <div>
            <span>{unit.name}</span>
            {turnIndex !== undefined && <b>{turnIndex + 1}</b>}
          </div>
          <i style={{ width: `${percentOf(unit.hp, unit.maxHp)}%` }} />
        </div>
      )}
    </div>
  );
}
