/*
 * Names the resources and indexes their labels and picture paths by id.
 */
import { indexById, readTable, text } from '../data/table/schema';

export type ResourceId = 'gold' | 'food' | 'medicine' | 'repairSupplies' | 'reputation';

export const resourceIcons = indexById(
  readTable('resource_icons', { id: text(), label: text(), assetPath: text() }, ['id', 'label', 'assetPath']),
);
