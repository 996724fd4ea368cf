/*
 * Reads the settings of the screens from a table into one typed object. Small factories make a
 * reader for each field, holding its default and often its bounds; the object of readers then
 * yields both the type of the configuration and, through the field names, the keys of the table.
 * Reading goes in two passes: first each field by itself, then the fields that depend on one
 * another, where minimum and maximum are put in order and the defaults are fitted between them.
 * The configuration is built once, when the module loads.
 */
import { clamp } from './numbers';
import { packageFile } from './packageFiles';
import { numericValue } from './table/cells';
import { settingsTable, type SettingsTable } from './table/settings';
import { parseHexOffsets } from './table/subFormats';

/** How one setting is read: each field below has one, and takes its type from it. */
type Reader<T> = (settings: SettingsTable, key: string) => T;

/**
 * Returns a reader, so nothing is read until readUiConfig calls it with the settings and a key.
 * The bounds apply to the default as well as to a value from the table, so a default outside its
 * own bounds would never appear. Without bounds the range is infinite and the number passes as it
 * is.
 */
const number =
  (fallback: number, min = -Infinity, max = Infinity): Reader<number> =>
  (settings, key) =>
    clamp(settings.readConfigNumber(key, fallback), min, max);

/**
 * Clamps first and rounds afterwards, which keeps the result inside the range as long as the
 * bounds are whole numbers: with bounds 3 and 10, 2.6 is first raised to 3, and 12 is cut to 10. A
 * fractional bound could be rounded past itself. An omitted maximum becomes Infinity through the
 * default of the inner reader.
 */
const whole =
  (fallback: number, min: number, max?: number): Reader<number> =>
  (settings, key) =>
    Math.round(number(fallback, min, max)(settings, key));

/**
 * The default decides what a missing setting means, so a new flag needs a deliberate choice here:
 * the round banner is on without a row, the terrain grid off.
 */
const flag =
  (fallback: boolean): Reader<boolean> =>
  (settings, key) =>
    settings.readConfigBoolean(key, fallback);

/**
 * The text has no check of its own here. Colours such as the fog's and asset paths that are read
 * this way reach their users as the settings return them.
 */
const words =
  (fallback: string): Reader<string> =>
  (settings, key) =>
    settings.readConfigText(key, fallback);

/** Red, green and blue, for a colour whose opacity is a field of its own. */
const colour =
  (fallback: string): Reader<string> =>
  (settings, key) =>
    settings.readConfigColor(key, fallback);

/**
 * The type is inferred from the allowed values alone. NoInfer keeps the default from widening it,
 * so a default that isn't in the list is a type error and not a new member of the union. The const
 * keeps the values as literals, such as 'S', 'M' and 'L', without a cast at the call.
 */
const choice =
  <const T extends string>(fallback: NoInfer<T>, allowed: readonly T[]): Reader<T> =>
  (settings, key) =>
    settings.readConfigChoice(key, fallback, allowed);

/**
 * The pieces keep their order and any spaces around them, since nothing is trimmed. An empty text
 * still gives a list with one empty piece, so a caller that needs real entries must filter, as the
 * speeds below do.
 */
const list =
  (fallback: string): Reader<readonly string[]> =>
  (settings, key) =>
    settings.readConfigText(key, fallback).split(',');

/**
 * Falls back as a whole, not piece by piece: one usable speed in the table is enough to replace
 * the default list.
 */
const speeds =
  (fallback: readonly number[]): Reader<readonly number[]> =>
  (settings, key) => {
    // An empty default makes a missing key yield no speeds, so it ends in the same fallback as a
    // row of unusable ones. The comparison also drops what isn't a number, because NaN > 0 is
    // false: "2,0,x" leaves just 2. Order and duplicates stay as the table has them.
    const usable = list('')(settings, key)
      .map(numericValue)
      .filter((speed) => speed > 0);
    // The list is thus never empty unless the default is, and code that picks from it can count on
    // an entry: "0" gives 1, 2 and 4.
    return usable.length > 0 ? usable : fallback;
  };

/**
 * A missing setting is an empty text, which parses to no hexes. Unreadable pairs are dropped by
 * the parser, so a slip in one pair leaves the others in force.
 */
const hexOffsets = (): Reader<ReturnType<typeof parseHexOffsets>> => (settings, key) =>
  parseHexOffsets(settings.readConfigText(key, ''));

/**
 * Unlike the numbers, a sequence of the wrong length isn't cut to fit but replaced by the default,
 * since a shortened one would be a different sequence.
 */
const keySequence =
  (fallback: string): Reader<string> =>
  (settings, key) => {
    // Upper case makes "abc" and "ABC" the same setting, so whatever compares typed keys with it
    // has to use upper case too.
    const keys = settings.readConfigText(key, fallback).toUpperCase();
    // The length must be 1 to 16: the 17 letters from a to q give the default. That default is
    // returned as written here, so it must already be in upper case.
    return keys.length >= 1 && keys.length <= 16 ? keys : fallback;
  };

/** A field's key in the table is its name in snake case: `combatZoomMin` is `combat_zoom_min`. */
const fields = {
  // Camp
  squadPerkTierLabels: list('一阶,二阶,三阶,四阶,五阶,六阶,七阶'),
  squadPerkColumnsSplit: whole(5, 1, 12),
  squadPerkColumnsExpanded: whole(8, 1, 12),
  squadPerkCellMinWidthPx: number(48, 44, 120),
  squadPerkIconSizePx: number(38, 24, 80),
  squadPerkBackgroundColumns: whole(2, 1, 4),
  squadPerkBackgroundIconSizePx: number(64, 44, 96),
  squadPerkBackgroundIconGapPx: number(24, 4, 40),
  squadPerkLabelFontSizePx: number(12, 12, 20),
  squadPerkGridGapXPx: number(4, 0, 20),
  squadPerkGridGapYPx: number(2, 0, 24),
  squadPerkTierGapPx: number(4, 4, 32),
  squadPerkTouchMinPx: number(44, 44, 64),
  squadPerkPanelPaddingPx: number(8, 4, 24),
  squadPerkDetailMaxHeightPercent: number(85, 50, 100),
  stashSortTypeOrder: list('WEAPON,ARMOR,HELMET,SHIELD,AMMO,ACCESSORY,CONSUMABLE,TRADE_GOOD,BLUEPRINT,CAPTIVE,GEM,MATERIAL'),
  rosterReorderTouchThresholdPx: number(8, 2, 32),
  rosterReorderAutoScrollEdgePx: number(72, 24, 160),
  rosterReorderAutoScrollMaxSpeedPxPerSecond: number(720, 120, 2400),
  rosterReorderAutoScrollMaxFrameMs: number(50, 16, 200),

  // City and world map
  questRewardIconCompactSizePx: number(28),
  questRewardIconSizePx: number(32),
  backgroundIconSizePx: number(24, 16, 48),
  worldMapMinimapScalePortrait: number(0.68, 0.4, 1.2),
  worldMapMinimapCompactLandscapePx: number(128, 64, 220),

  // Defaults and ranges of the player’s own settings
  combatSkillIconScaleMin: number(0.85),
  combatSkillIconScaleMax: number(1.15),
  combatSkillIconScaleDefault: number(1),
  combatSkillIconScaleStep: number(0.05, 0.01),
  combatZoomMin: number(0.4),
  combatZoomMax: number(2),
  combatZoomDefault: number(0.8),
  combatSiegeZoomDefault: number(0.64),
  combatZoomStep: number(0.1, 0.01, 0.5),
  combatSpeedLevels: speeds([1, 2, 4]),
  combatSpeedDefault: number(1, 0.25, 4),
  combatSpeedMinDelayMs: whole(80, 0, 300),
  combatPawnScaleSmall: number(0.75, 0.45, 1.6),
  combatPawnScaleMedium: number(0.9, 0.45, 1.6),
  combatPawnScaleLarge: number(1, 0.45, 1.6),
  combatPawnScaleDefault: choice('M', ['S', 'M', 'L']),
  combatUnitDisplayModeDefault: choice('pawn', ['pawn', 'status', 'card']),
  combatTerrainGridVisibleDefault: flag(false),
  combatClickEmptyHexToMoveWhenSkillSelectedDefault: flag(false),

  // Battle: hit preview, action bar and panels
  combatHitPreviewWidthPx: number(220),
  combatHitPreviewCollapsedWidthPx: number(176),
  combatHitPreviewSummaryMinHeightPx: number(56),
  combatHitPreviewMaxHeightPercent: number(55),
  combatHitPreviewFontSizePx: number(10),
  combatControlIconSizePx: number(44, 32, 88),
  combatControlIconSizeCompactPx: number(36, 28, 76),
  combatSkillButtonSizeRem: number(2, 1.5, 3.2),
  combatSkillButtonSizeCompactRem: number(1.65, 1.3, 2.8),
  combatSkillIconSizePx: number(28, 18, 64),
  combatSkillIconSizeCompactPx: number(22, 16, 56),
  combatSkillsPanelBottomPx: number(16, 0, 96),
  combatSkillsPanelBottomMobilePx: number(8, 0, 96),
  combatSkillsPanelBottomCompactPx: number(4, 0, 80),
  combatSkillsPanelRightPx: number(16, 0, 128),
  combatSkillsPanelRightMobilePx: number(8, 0, 128),
  combatSkillsPanelRightCompactPx: number(4, 0, 96),
  combatSkillsPanelWidthRem: number(19, 12, 30),
  combatSkillsPanelWidthMobileRem: number(18, 12, 28),
  combatSkillsPanelWidthCompactRem: number(16, 10, 26),
  combatSkillsPanelGapRem: number(0.5, 0, 2),
  combatTurnControlGapRem: number(0.375, -1, 2),
  combatSkillsPerRow: whole(7, 3, 10),
  combatSkillGridGapXRem: number(0.125, 0, 1.2),
  combatSkillGridGapXCompactRem: number(0.12, 0, 1),
  combatSkillGridGapYRem: number(0.5, 0, 1.6),
  combatSkillGridGapYCompactRem: number(0.38, 0, 1.4),
  combatSkillSlotExtraWidthRem: number(0.2, 0, 1.2),
  combatSkillSlotExtraWidthCompactRem: number(0.18, 0, 1),
  combatTouchTargetMinPx: whole(48, 32, 96),
  combatAttributeInspectorWidthPx: whole(390, 280, 560),
  combatAttributeInspectorWidthMobilePx: whole(340, 260, 480),
  combatAttributeInspectorWidthCompactPx: whole(304, 240, 420),
  combatAttributeInspectorMaxHeightRatio: number(0.86, 0.55, 0.96),
  combatViewControlsHeightPx: number(26, 20),
  combatViewControlsHeightCompactPx: number(22, 20),
  combatViewControlsMaxWidthPx: number(360, 180),
  combatViewControlsMaxWidthCompactPx: number(320, 180),
  combatHexUnitDetailActionWidthPx: whole(20, 16, 32),
  combatHexUnitDetailActionHeightPx: whole(50, 40, 72),
  combatHexUnitDetailActionBottomPx: whole(0, 0, 32),

  // Battle: round banner and texts
  combatRoundMarqueeEnabled: flag(true),
  combatRoundMarqueeText: words('第{round}回合'),
  combatRoundMarqueeDurationMs: whole(2800, 600, 4000),
  combatRoundMarqueeTopPct: number(16, 6, 34),
  combatRoundMarqueeWidthPct: number(76, 42, 96),
  combatRoundMarqueeAccentRgb: colour('245, 158, 11'),
  combatMissFloatingText: words('未命中'),

  // Battle: timing and touch
  combatWaitLongPressEndAllMs: number(650, 350, 1600),
  combatTurnActionConfirmHintDurationMs: number(1400, 500, 4000),
  combatChaseChoiceInputGuardMs: whole(600, 300, 2000),
  combatVictoryEndDelayMs: whole(2200, 0, 6000),
  combatVictoryCameraPanDelayMs: whole(450, 0, 3000),
  combatVictoryCameraPanDurationMs: whole(1450, 0, 4000),
  combatVictoryCameraPanDistancePx: number(96, 0, 320),
  combatMoveHoldPreviewMs: number(220, 100, 600),
  combatMoveQuickTapMaxMs: number(320, 160, 600),
  combatMoveHoldCancelDistancePx: number(12, 6, 32),
  combatHexPickSearchRadius: whole(4, 0, 12),

  // Battlefield: hexes, cliffs and fog
  combatTerrainHexGapPx: number(0, 0, 6),
  combatTerrainHexYScale: number(0.64, 0.5, 1),
  combatTerrainHeightMultiplier: number(8, 4, 24),
  combatTerrainViewHeightStep: whole(1, 1),
  combatTerrainHiddenHeightFill: words('#0c0b0a'),
  combatTerrainHiddenHeightEdge: words('rgba(181,145,86,0.44)'),
  combatTerrainCacheMarginPx: whole(192, 64, 480),
  combatTerrainCacheEdgePx: whole(48, 16, 160),
  combatTerrainGroundAssetSourceInsetPx: number(0, 0, 80),
  combatTerrainGridLightAlpha: number(0.22, 0, 0.4),
  combatTerrainGridDarkAlpha: number(0.12, 0, 0.5),
  combatTerrainGridLineWidthPx: number(0.9, 0.25, 3),
  combatTerrainCliffFillAlpha: number(0.68, 0, 1),
  combatTerrainCliffEdgeAlpha: number(0.95, 0, 1),
  combatTerrainCliffEdgeWidthPx: number(3.4, 1, 6),
  combatFogOverlayColor: words('#45463f'),
  combatFogOverlayAlpha: number(0.48, 0, 1),
  combatFogUnexploredColor: words('#050505'),

  // Battlefield: overlays and markers
  combatAttackRangeOverlayFillRgb: colour('220, 38, 38'),
  combatAttackRangeOverlayStrokeRgb: colour('255, 0, 0'),
  combatAttackRangeOverlayUnderlayAlpha: number(0, 0, 1),
  combatAttackRangeOverlayUnderlayExtraWidthPx: number(0, 0, 8),
  combatAttackRangeOverlayFillAlpha: number(0.12, 0, 0.8),
  combatAttackRangeOverlayStrokeAlpha: number(0.72, 0, 1),
  combatAttackRangeOverlayStrokeWidthPx: number(1.8, 1, 6),
  combatReachableMoveOverlayFillRgb: colour('22, 145, 68'),
  combatReachableMoveOverlayStrokeRgb: colour('28, 180, 80'),
  combatReachableMoveOverlayFillAlpha: number(0.12, 0, 0.8),
  combatReachableMoveOverlayStrokeAlpha: number(0.72, 0, 1),
  combatReachableMoveOverlayStrokeWidthPx: number(1.8, 0.5, 4),
  combatMovePathOverlayFillRgb: colour('244, 221, 166'),
  combatMovePathOverlayStrokeRgb: colour('120, 82, 36'),
  combatMovePathOverlayFillAlpha: number(0, 0, 0.8),
  combatMovePathOverlayStrokeAlpha: number(0, 0, 1),
  combatMovePathOverlayStrokeWidthPx: number(2.4, 0.5, 6),
  combatMoveFootprintAssetPath: words(packageFile('/assets/ui/combat-action-markers/move-footprint.png')),
  combatMoveFootprintMarkerSizeRatio: number(1.08, 0.5, 1.6),
  combatMoveFootprintMarkerAlpha: number(0.72, 0.2, 1),
  combatAttackHitChancePillOffsetYPx: number(-6, -160, 80),
  combatAttackScatterRiskPillOffsetYPx: number(-6, -160, 80),
  combatAttackConfirmScale: number(1.06, 1.02, 1.35),
  combatAttackConfirmPulseDurationMs: whole(1240, 240, 2000),
  combatAttackConfirmGlowRgb: colour('239, 68, 68'),
  combatAttackConfirmGlowAlpha: number(0.48, 0.2, 1),
  combatAttackConfirmGlowRadiusPx: number(10, 4, 32),
  combatAttackConfirmPeakBrightness: number(1.16, 1, 1.6),
  combatAttackConfirmPeakSaturation: number(1.25, 1, 2),

  // Battlefield: siege
  combatSiegeRamLaneOverlayRgb: colour('56, 189, 248'),
  combatSiegeRamLaneOverlayFillAlpha: number(0.08, 0, 0.5),
  combatSiegeRamLaneOverlayStrokeAlpha: number(0.46, 0, 1),
  combatSiegeRamLaneOverlayStrokeWidthPx: number(1.6, 0.5, 5),
  combatSiegeWallVisualExtraHeight: number(2, 0, 5),
  combatSiegeWallMasonryRowHeightPx: number(7, 3, 16),
  combatSiegeWallMasonryMortarAlpha: number(0.42, 0, 1),
  combatSiegeWallBattlementHeightPx: number(9, 3, 18),
  combatSiegeWallBattlementCount: whole(3, 2, 5),
  combatSiegeWallBattlementWidthRatio: number(0.58, 0.35, 0.82),
  combatSiegeWallBattlementBaseHeightRatio: number(0.38, 0.2, 0.7),
  combatSiegeWallBattlementLayerId: words('SIEGE_WALL_BATTLEMENT_V1'),
  combatSiegeWallBattlementAssetScale: number(1.18, 0.6, 2),
  combatSiegeWallBattlementAssetOffsetYPx: number(5, -16, 24),
  combatSiegeBorderGateClosedAssetPath: words(
    packageFile('/assets/maps/combat-siege-border-v9/city_gate_closed_left_no_hinge_v9.png'),
  ),
  combatSiegeBorderGateBreachedAssetPath: words(
    packageFile('/assets/maps/combat-siege-border-v9/city_gate_breached_left_no_hinge_v9.png'),
  ),
  combatSiegeBorderGatePawnWidthPx: whole(360, 80, 420),
  combatSiegeBorderGatePawnHeightPx: whole(420, 100, 420),
  combatSiegeBorderGateImageHeightPx: whole(420, 80, 420),
  combatSiegeBorderGateImageOffsetXPx: number(-62, -160, 160),
  combatSiegeBorderGateImageBottomOffsetPx: number(16, -80, 120),
  combatSiegeBorderGateWrapperWidthPx: whole(380, 100, 440),
  combatSiegeBorderGateAnchorTranslateYPercent: number(50, 0, 100),
  combatSiegeBorderGateAnchorOffsetYPx: number(-106, -160, 120),

  // Pawns
  combatPawnSimpleSizePx: number(76, 56, 240),
  combatPawnRootExtraSimplePx: number(22, 10, 96),
  combatPawnArtScale: number(1, 0.5, 3),
  combatPawnArtAnchorYRatio: number(0.65, 0.45, 0.9),
  combatPawnAnchorYOffsetPx: number(50, -96, 160),
  combatPawnCompositeResolutionPx: whole(256, 128, 512),
  combatPawnCompositeCacheEntries: whole(128, 16, 512),
  combatUnitViewportOverscanPx: whole(160, 0, 640),
  combatTerrainOcclusionHexOffsets: hexOffsets(),
  combatTerrainOcclusionOpacity: number(1, 0, 1),
  combatTerrainOcclusionFadeMs: number(0, 0),
  combatPawnStatusOverviewEnabled: flag(true),
  combatPawnStatusOverviewIconSizePx: whole(18, 12, 32),
  combatPawnStatusOverviewIconSizeCompactPx: whole(16, 10, 28),
  combatPawnStatusOverviewGapPx: whole(2, 0, 8),
  combatMoraleFlagPreviewRandom: flag(false),
  combatMoraleFlagSizeRatio: number(0.22, 0.08, 1),
  combatMoraleFlagMinSizePx: whole(16, 8, 64),
  combatMoraleFlagInsetXRatio: number(0.04, -0.3, 0.6),
  combatMoraleFlagInsetYRatio: number(0.02, -0.3, 0.6),
  combatActiveUnitFloatOffsetPx: number(8, 0, 24),
  combatActiveUnitFloatDurationMs: number(1100, 300, 4000),
  combatUnitMoveLerpFactor: number(0.12, 0.001, 0.999),
  combatUnitMoveReferenceFps: number(60, 1, 240),
  combatUnitMoveSnapDistancePx: number(0.5, 0.001, 10),

  // Testers’ panel
  gmKeyboardSequence: keySequence('KTRW'),
  gmKeyboardSequenceTimeoutMs: number(6000, 500, 10000),
};

/**
 * Taken from the object itself, so a new field needs just its line above: type, key and reading
 * follow from it.
 */
type Fields = typeof fields;
/**
 * A field has the type that its reader returns: number() gives a number, and the choice of pawn
 * scale gives 'S', 'M' or 'L'. The fields are read-only, as the one configuration is shared by its
 * importers.
 */
export type UiConfig = { readonly [K in keyof Fields]: ReturnType<Fields[K]> };

/**
 * Puts an underscore before each capital, even a lone one: combatSkillGridGapXRem becomes
 * combat_skill_grid_gap_x_rem. Digits get no underscore, and a field must start with a small
 * letter, or its key would start with an underscore. Renaming a field changes its key, so the row
 * in the table has to be renamed with it.
 */
export const uiConfigKey = (field: string): string => field.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`);

/** Nothing that the table holds can stop the start: what can't be used gives way to the field's own default and bounds. */
export function readUiConfig(settings: SettingsTable): UiConfig {
  // First pass: the readers run independently, and none sees the value of another.
  // Object.fromEntries forgets which key has which type, so the cast restores it; it holds because
  // keys and values both come from the same object of readers.
  const config = Object.fromEntries(
    Object.entries(fields).map(([field, read]) => [field, read(settings, uiConfigKey(field))]),
  ) as UiConfig;

  // The two bounds are separate rows and may contradict each other. Swapping them keeps both
  // numbers in use, where falling back to the defaults would discard them.
  const [combatSkillIconScaleMin, combatSkillIconScaleMax] = inOrder(
    config.combatSkillIconScaleMin,
    config.combatSkillIconScaleMax,
  );
  // Must happen before the zoom defaults are clamped below: a minimum of 2 with a maximum of 0.4
  // would leave no range for them to lie in.
  const [combatZoomMin, combatZoomMax] = inOrder(config.combatZoomMin, config.combatZoomMax);
  // The spread comes first so that the corrected fields replace those of the first pass. The
  // defaults are clamped to the ordered bounds, not the raw ones: with icon scales from 0.65 to
  // 1.4, a default of 3 becomes 1.4. Both zoom defaults share one range, so raising the minimum to
  // 0.8 would lift the siege default of 0.64 to 0.8 as well.
  return {
    ...config,
    combatSkillIconScaleMin,
    combatSkillIconScaleMax,
    combatSkillIconScaleDefault: clamp(config.combatSkillIconScaleDefault, combatSkillIconScaleMin, combatSkillIconScaleMax),
    combatZoomMin,
    combatZoomMax,
    combatZoomDefault: clamp(config.combatZoomDefault, combatZoomMin, combatZoomMax),
    combatSiegeZoomDefault: clamp(config.combatSiegeZoomDefault, combatZoomMin, combatZoomMax),
  };
}

/**
 * Has to stand above the constant below, whose call of readUiConfig runs while the module loads: a
 * const can't be used before its own line has run. Equal numbers come back unchanged, as a range
 * of one value.
 */
const inOrder = (one: number, other: number): [number, number] => [Math.min(one, other), Math.max(one, other)];

/** What shapes the look, the layout and the timing of the screens. */
export const uiConfig = readUiConfig(settingsTable('ui_config'));
