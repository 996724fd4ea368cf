import type { CombatUnit } from '../../combat/types';
import { equipmentVisualLayers, type EquipmentSprite } from '../../data/equipmentSprites';
import { emptyEquipment } from '../../data/items/labels';
import { monsterPartByAiConfig, pawnPartsById, teamPawnBaseParts } from '../../data/pawnParts';
import type { PawnPlacement } from '../../data/pawnPlacement';
import { rollAppearance } from '../../people/generation';
import type { Mercenary } from '../../people/types';

/** One picture of a pawn, and where it lies on the pawn's canvas. */
export interface PawnLayer extends PawnPlacement {
  /** Unique among the layers of one unit. */
  readonly id: string;
  /** The body part, or the key of the equipment picture. */
  readonly sourceId: string;
  readonly slot: string;
  readonly assetPath: string;
}

/** Anybody who can be drawn: a fighter, a member of the band, a recruit. */
export type PawnPerson = Pick<Mercenary, 'id' | 'name' | 'equipment'> &
  Partial<Pick<Mercenary, 'appearance'>> &
  Partial<Pick<CombatUnit, 'team' | 'unitType' | 'aiType' | 'aiConfig'>>;

export interface PawnDress {
  readonly team?: string;
  readonly hideHelmet?: boolean;
  readonly hideEquipment?: boolean;
}

/** A person dressed as a picture is to show them. Without a team, they stand on the player's ring. */
export function preparePawnUnit<Person extends PawnPerson>(
  person: Person,
  { team, hideHelmet, hideEquipment }: PawnDress,
): Person {
  const worn = hideEquipment ? emptyEquipment : person.equipment;
  return {
    ...person,
    team: team ?? person.team ?? 'PLAYER',
    equipment: hideHelmet ? { ...worn, helmet: null } : worn,
  };
}

const layerOf = (
  { assetPath, zIndex, offsetX, offsetY, scale }: PawnPlacement & { readonly assetPath: string },
  id: string,
  slot: string,
  sourceId: string,
): PawnLayer => ({ id, sourceId, slot, assetPath, zIndex, offsetX, offsetY, scale });

export function partLayerById(partId: string | undefined): PawnLayer | undefined {
  const part = partId === undefined ? undefined : pawnPartsById.get(partId);
  return part && layerOf(part, `part:${part.partId}`, part.partType, part.partId);
}

export const isBeast = ({ unitType, aiType }: PawnPerson): boolean =>
  unitType === 'BEAST' || (unitType !== 'UNDEAD' && aiType === 'BEAST');

/** The one picture that is the whole body of a beast or an undead. */
export function monsterOf(person: PawnPerson): PawnLayer | undefined {
  const common = isBeast(person) ? 'monster_beast_01' : person.unitType === 'UNDEAD' ? 'monster_undead_01' : undefined;
  const configured = person.aiConfig?.find((id) => monsterPartByAiConfig.has(id));
  return common && partLayerById((configured && monsterPartByAiConfig.get(configured)) ?? common);
}

/** Ghosts show no equipment at all, and the devourer's brood no armour. */
function hidesArmorLayer({ unitType, aiConfig = [] }: PawnPerson, slot: string): boolean {
  if (aiConfig.includes('GHOST_WAILER')) return true;
  return unitType === 'UNDEAD' && aiConfig.includes('TAOYAN_MINION') && ['armor', 'helmet', 'helmetFront'].includes(slot);
}

const shownInOffHand = ['SHIELD', 'NET'];

function equipmentSprites(person: PawnPerson): readonly EquipmentSprite[] {
  const { armor, helmet, mainHand, offHand } = person.equipment;
  const worn = {
    armor,
    helmet,
    mainHand,
    offHand: offHand && shownInOffHand.includes(offHand.type) ? offHand : null,
  };
  return Object.entries(worn)
    .filter(([slot]) => !hidesArmorLayer(person, slot))
    .flatMap(([slot, item]) => equipmentVisualLayers(item, slot))
    .filter(({ slot }) => !hidesArmorLayer(person, slot));
}

/** The body, without what the equipment or one of its own parts covers. A person without a look of their own always gets the same one. */
function getBodyPartLayers({ id, name, appearance }: PawnPerson, covered: Iterable<string>): PawnLayer[] {
  const given = rollAppearance(`${id}:${name}`);
  const own = appearance ?? given;
  const hidden = new Set(covered);
  const parts = [
    own.bodyBaseId ?? own.bodyId ?? given.bodyBaseId ?? given.bodyId,
    own.backArmId,
    own.frontHandId,
    own.headNeckId ?? given.headNeckId,
    own.faceId,
    own.hairId ?? given.hairId,
    own.beardId,
  ].flatMap((partId) => pawnPartsById.get(partId ?? '') ?? []);
  for (const part of parts) if (!hidden.has(part.partType)) for (const type of part.hideParts) hidden.add(type);
  return parts.filter(({ partType }) => !hidden.has(partType)).flatMap(({ partId }) => partLayerById(partId) ?? []);
}

/** All pictures of a pawn, from the lowest to the topmost. */
export function buildPawnLayers(person: PawnPerson): readonly PawnLayer[] {
  const base = partLayerById(teamPawnBaseParts.get(person.team ?? ''));
  const monster = monsterOf(person);
  if (isBeast(person)) return stacked([monster, base]);
  const sprites = equipmentSprites(person);
  const covered = sprites.flatMap(({ hideParts }) => hideParts);
  const body = monster ? [monster] : getBodyPartLayers(person, covered);
  const equipment = sprites.map((sprite, index) =>
    layerOf(sprite, `equipment:${sprite.slot}:${sprite.itemId}:${sprite.assetPath}:${index}`, sprite.slot, sprite.itemId),
  );
  return stacked([...body, base, ...equipment]);
}

const stacked = (layers: readonly (PawnLayer | undefined)[]): PawnLayer[] =>
  layers.filter((layer) => layer !== undefined).sort((a, b) => a.zIndex - b.zIndex);
