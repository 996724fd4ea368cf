/*
 * Replaces a party's people with those of a preset table. The rows of one preset are picked, each
 * is made into a member with fixed numbers, and its gear is built from catalogue ids. Ids come
 * from the row and chance is a constant, so nothing here varies between runs. putOnFixedGear also
 * dresses the units of the roster tests.
 */
import { instanceFromTemplate } from '../crafting/itemInstances';
import { equipmentTemplatesById } from '../data/items/catalogue';
import { emptyBag, emptyEquipment } from '../data/items/labels';
import type { Equipment, ItemInstance } from '../data/items/types';
import { gmRosterPresetMembers, type GmRosterPresetMember } from '../data/presets';
import { generateMercenary } from '../people/generation';
import type { Mercenary } from '../people/types';
import type { Party } from '../world/types';

/* Groups that fight instead of the band, with the same people in every run. */

export const rosterRowsOf = (presetId: string | undefined): GmRosterPresetMember[] =>
  gmRosterPresetMembers.filter((row) => row.presetId === presetId);

/**
 * Preset rows and test rows fit this shape as they are, so both are passed in whole.
 */
export interface FixedGear {
  readonly mainHandId?: string;
  readonly offHandId?: string;
  readonly armorId?: string;
  readonly helmetId?: string;
}

/**
 * An id that the catalogue doesn't know leaves its slot null without an error;
 * getRosterTestRefusal looks for such ids beforehand.
 */
export function putOnFixedGear(wearerId: string, gear: FixedGear): Equipment {
  const wear = (templateId: string | undefined, slot: string): ItemInstance | null => {
    const template = equipmentTemplatesById.get(templateId ?? '');
    // The slot is part of the id, so the same template in both hands still gives two different
    // items.
    return template ? instanceFromTemplate(template, [wearerId, slot, template.id].join('-')) : null;
  };
  return {
    ...emptyEquipment,
    mainHand: wear(gear.mainHandId, 'main'),
    offHand: wear(gear.offHandId, 'off'),
    armor: wear(gear.armorId, 'armor'),
    helmet: wear(gear.helmetId, 'helmet'),
  };
}

/**
 * The generated person supplies what the row doesn't name; the row's numbers then replace the
 * generated ones. Health and fatigue are held to their maximum: 80 health with a maximum of 60
 * becomes 60.
 */
export function buildPresetMember(row: GmRosterPresetMember): Mercenary {
  const id = `gm-trailer-roster-${row.presetId}-${row.slotIndex}`;
  const { name, background, formationIndex, level, maxHp, maxFatigue } = row;
  const { meleeSkill, rangedSkill, meleeDefense, rangedDefense, resolve, initiative } = row;
  const born = generateMercenary(id, { name, backgroundId: background, formationIndex, traits: [], rng: () => 0.5 });
  return {
    ...born,
    appearance: row.headNeckId ? { ...born.appearance, headNeckId: row.headNeckId } : born.appearance,
    level,
    maxHp,
    hp: Math.min(maxHp, row.hp),
    maxFatigue,
    fatigue: Math.min(maxFatigue, row.fatigue),
    stats: { meleeSkill, rangedSkill, meleeDefense, rangedDefense, resolve, initiative },
    equipment: putOnFixedGear(id, row),
    bag: emptyBag,
  };
}

/** The party with the preset's people in place of its own, or null when nobody belongs to the preset. */
export function applyGmRosterPreset(party: Party, presetId: string): Party | null {
  // People keep the order of the table. The quest and the morale modifier are cleared in the
  // returned copy only.
  const mercenaries = rosterRowsOf(presetId).map(buildPresetMember);
  return mercenaries.length > 0 ? { ...party, mercenaries, activeQuest: null, moraleModifier: 0 } : null;
}
