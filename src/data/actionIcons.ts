import { readTable, text } from './table/schema';

/** Pictures of the orders that are no abilities: the turn buttons, and the bare fist. */
export const combatActionIcons: ReadonlyMap<string, string> = new Map(
  readTable('combat_action_icons', { id: text(), assetPath: text() }, ['id', 'assetPath']).map(({ id, assetPath }) => [
    id,
    assetPath,
  ]),
);
