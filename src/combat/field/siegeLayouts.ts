import { cell, choice, from, integer, number, readTable, text, type RecordOf } from '../../data/table/schema';
import { parseHeightList, parseHexOffsets } from '../../data/table/subFormats';
import { compareTexts } from '../../data/texts';

/* The tables of the fixed siege maps. A layout's hexes come from its regions, then from its cells, then from what stands on them. */

export const layoutRegions = readTable('battle_layout_regions', {
  layoutId: text(),
  regionId: text(),
  qMin: integer(),
  qMax: integer(),
  rMin: integer(),
  rMax: integer(),
  groundType: text(),
  height: number(),
  /** Higher ones lie on top. */
  priority: number(),
}).sort((a, b) => a.priority - b.priority);

export const layoutCells = readTable('battle_layout_cells', {
  layoutId: text(),
  q: integer(),
  r: integer(),
  groundType: text(),
});

const standing = {
  layoutId: text(),
  /** What the object is; its hexes become its surface, so that a wall can be stood on. */
  logicType: text(),
  surfaceType: text(),
  /** The picture, drawn once, at the anchor. */
  visualLayerId: text(),
  anchorQ: number(),
  anchorR: number(),
  footprintOffsets: cell(parseHexOffsets),
};

const instanceSchema = {
  ...standing,
  objectId: from('instanceId', text()),
  scaleMultiplier: number(1, { min: 0.1 }),
  offsetXPx: number(),
  offsetYPx: number(),
  rotationDeg: number(),
  drawOrder: number(),
};

/** An object at a fixed place, as the map editor left it. */
export type BattleLayoutInstance = RecordOf<typeof instanceSchema>;

export const layoutInstances: readonly BattleLayoutInstance[] = readTable('battle_layout_instances', instanceSchema).sort(
  (a, b) => a.drawOrder - b.drawOrder || compareTexts(a.objectId, b.objectId),
);

const objectSchema = {
  ...standing,
  objectId: text(),
  /** One for each hex; none: as high as the surface is. */
  heightOverrides: cell(parseHeightList),
  placementMode: choice(['FIXED', 'COMPOUND'], 'FIXED'),
  compoundId: text(),
  placementRole: text(),
  visualClass: text(),
  visualMass: number(1),
  placementOrder: number(),
};

/** An object that the solver finds a place for, unless it is fixed. */
export type BattleLayoutObject = RecordOf<typeof objectSchema>;

export const layoutObjects: readonly BattleLayoutObject[] = readTable('battle_layout_objects', objectSchema);

const classList = cell((value) => (typeof value === 'string' ? value.split(';').map((name) => name.trim()) : []));

const compoundSchema = {
  layoutId: text(),
  compoundId: text(),
  coreObjectId: text(),
  anchorQ: number(),
  anchorR: number(),
  /** Places around the core, and the kind of object that looks right on each. */
  supportSlotOffsets: cell(parseHexOffsets),
  supportSlotProfiles: classList,
  maxInternalGap: number(1, { min: 1 }),
  qMin: number(),
  qMax: number(),
  roadRMin: number(),
  roadRMax: number(),
  visibleMaxAxialSum: number(),
  minOtherCompoundGap: number(),
  profileMatchWeight: number(100),
  orderWeight: number(1),
  balanceWeight: number(),
};

/** A group of objects that belong together: a drill yard, a shield line. */
export type SiegeCompoundLayout = RecordOf<typeof compoundSchema>;

export const compoundLayouts: readonly SiegeCompoundLayout[] = readTable('siege_compound_layouts', compoundSchema);

const artSchema = {
  assetId: text(),
  assetPath: text(),
  scale: number(1, { min: 0.1 }),
  anchorX: number(0.5, { min: 0, max: 1 }),
  anchorY: number(0.5, { min: 0, max: 1 }),
  canvasWidth: integer(512, { min: 1 }),
  canvasHeight: integer(512, { min: 1 }),
  drawPriority: integer(),
};

/** A long piece of the city's outer wall. */
export type SiegeWallArt = RecordOf<typeof artSchema>;

export const siegeWallArt: readonly SiegeWallArt[] = readTable('siege_wall_art', artSchema);
