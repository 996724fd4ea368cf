/*
 * Turns one settings table into a typed object of battle numbers, built once when the module
 * loads. The rows first go into a map from id to number. Each field of the object names a row id,
 * a fallback and perhaps a rule: the number is looked up, replaced by the fallback when the map
 * lacks it, and then passed through the rule. The map and the makers of rules are constants, so
 * they must stay above the call that builds the object. Code that uses the object reads plain
 * numbers by field name and needn't know the ids of the rows.
 */
import { numericValue } from './table/cells';
import { cell, readTable, text } from './table/schema';

/**
 * Rows whose value isn't finite are dropped here because the later lookup falls back only when an
 * id is absent. A stored NaN would get past `??`, and Math.max and Math.floor would hand it on, so
 * no rule could mend it. Zero is finite and stays, so the table can set a number to 0 without
 * getting the fallback. When rows share an id the last finite one wins: 12 and then 14 give 14,
 * while 12 and then NaN give 12, since the second row is gone before the map is filled.
 */
const values = new Map(
  readTable('combat_constants', { id: text(), value: cell(numericValue) }, ['id'])
    .filter(({ value }) => Number.isFinite(value))
    .map(({ id, value }) => [id, value]),
);

/**
 * A rule gets the number already chosen, from the table or the fallback, and returns the one the
 * field will hold. It isn't told which of the two it was, nor the values of other fields, so a
 * limit that depends on a second field can't be written as a rule. It needs no check for NaN as
 * long as the fallbacks are finite. Fields without a rule take their number as it stands, sign and
 * fraction included: moraleTriggerTurnStartMod relies on this for its fallback of -10, which a
 * lower limit of 0 would wipe out.
 */
type Rule = (value: number) => number;
/**
 * Makes a rule with a lower limit and nothing else: fractions survive and large numbers aren't
 * capped. atLeast(1) turns 0.4 and -3 into 1 and leaves 12.5 alone. The two terrainRoute costs use
 * it, so both stay at 1 or more whatever the table holds. The outer call fixes the limit while the
 * list of fields is being written; the inner function runs later, inside readConstants, once the
 * number is known. Use it for amounts that may be fractional, and wholeFrom for those that must be
 * counted in whole steps.
 */
const atLeast =
  (min: number): Rule =>
  (value) =>
    Math.max(min, value);
/**
 * Makes a rule for whole numbers with a lower limit. It rounds down, not to the nearest: under
 * wholeFrom(5) a 7.9 becomes 7, a 3.2 becomes 3 and is then raised to 5, and a -0.5 becomes -1 and
 * also ends at 5. The limit is applied last and isn't rounded itself, so the result is whole only
 * if `min` is whole, as the 5 and 1 passed below are. For visionRange, 0.9 would round down to 0,
 * and the limit brings it back to 1. There is no upper limit.
 */
const wholeFrom =
  (min: number): Rule =>
  (value) =>
    Math.max(min, Math.floor(value));

/** The id of a row in the table, and the value for a table without it. */
type Binding = readonly [id: string, fallback: number, rule?: Rule];

/**
 * The type parameter keeps the exact field names of the object passed in, so the result has one
 * number for each of them and a misspelt field in other code fails to compile. With a plain Record
 * as the parameter type, those names would widen to string. The constraint makes the compiler
 * check each entry as a Binding: an id, a numeric fallback and at most one rule. It can't check
 * the id against the table, though. An id that matches no row raises no error and yields the
 * fallback, so rename a row and its binding together.
 */
function readConstants<F extends Readonly<Record<string, Binding>>>(fields: F): { readonly [K in keyof F]: number } {
  // The rule runs after the fallback is chosen, so a fallback is held to the same limits as a
  // number from the table. For gridRange a row of 7.6 gives 7, a row of 3 gives 5, and no row
  // gives 15. `??` matters here: with `||`, a 0 in the table would count as missing, and
  // turnStartAP would come out as 9 instead of 0. Number is the default rule because it returns a
  // number unchanged, which lets bindings of two and of three parts take the same path.
  const read = ([id, fallback, rule = Number]: Binding) => rule(values.get(id) ?? fallback);
  // Each pair keeps its field name and swaps the binding for a number: without a row,
  // riposteDamageMult with its binding of 'riposte_damage_mult' and 0.8 becomes riposteDamageMult
  // with 0.8. Object.fromEntries is typed with arbitrary string keys, so the cast restores the
  // field names. The compiler doesn't prove that cast; it holds because the mapping drops and
  // renames no entry, and a filter added here would break it unnoticed. The numbers are worked out
  // now and not on access, so a later change to `values` wouldn't reach the finished object.
  return Object.fromEntries(Object.entries(fields).map(([field, binding]) => [field, read(binding)])) as {
    [K in keyof F]: number;
  };
}

/**
 * What tunes a battle and belongs to no more special table. Chances, bonuses and penalties to hit are percent points;
 * other chances, ratios and multipliers are fractions; ranges and radii are hexes.
 */
export const combatConstants = readConstants({
  gridRange: ['combat_grid_range', 15, wholeFrom(5)],
  siegeGridRange: ['combat_siege_grid_range', 17, wholeFrom(5)],
  visionRange: ['combat_vision_range', 12, wholeFrom(1)],
  maxTraversableHeightStep: ['combat_max_traversable_height_step', 1, wholeFrom(1)],
  terrainRouteHeightCost: ['combat_terrain_route_height_cost', 12, atLeast(1)],
  terrainRouteObstacleCost: ['combat_terrain_route_obstacle_cost', 40, atLeast(1)],

  // Turns and costs
  turnStartAP: ['combat_turn_start_ap', 9],
  turnStartFatigueRecovery: ['combat_turn_start_fatigue_recovery', 15],
  turnOrderInitiativeRandomness: ['combat_turn_order_initiative_randomness', 0],
  crossbowShootApCost: ['crossbow_shoot_ap_cost', 5],
  crossbowReloadApCost: ['crossbow_reload_ap_cost', 4],
  affixAttackSpeedMinMult: ['combat_affix_attack_speed_min_mult', 0.5],
  affixFatigueResistMinMult: ['combat_affix_fatigue_resist_min_mult', 0.4],

  // Hit chance
  minHitChance: ['combat_min_hit_chance', 5],
  maxHitChance: ['combat_max_hit_chance', 95],
  shieldWallDefenseBonus: ['combat_shieldwall_defense_bonus', 15],
  knockBackHitBonus: ['knock_back_hit_bonus', 0],
  aimedShotHitBonus: ['aimed_shot_hit_bonus', 15],
  taieSweepNoMasteryHitPenalty: ['taie_sweep_no_mastery_hit_penalty', 40],
  rockThrowHitPenalty: ['rock_throw_hit_penalty', 10],
  qiongqiWingMomentumDefenseBonus: ['qiongqi_wing_momentum_defense_bonus', 10],
  qiongqiVulnerableDefensePenalty: ['qiongqi_vulnerable_defense_penalty', 10],
  riposteNoMasteryHitPenalty: ['riposte_no_mastery_hit_penalty', 30],
  riposteMasteryHitPenalty: ['riposte_mastery_hit_penalty', 10],
  zocFreeAttackHitBonus: ['zoc_free_attack_hit_bonus', 10],

  // Damage and armour
  headHitChance: ['head_hit_chance', 0.25],
  headshotDamageMult: ['headshot_damage_mult', 1.5],
  helmetCritDurabilityMult: ['helmet_crit_durability_mult', 2],
  armorDirectDamageMitigationMult: ['armor_direct_damage_mitigation_mult', 0.1],
  twoHandedMeleeDamageMult: ['combat_two_handed_melee_damage_mult', 1.1],
  oneHandedMeleeNoShieldDamageMult: ['combat_one_handed_melee_no_shield_damage_mult', 1.25],
  splitShieldMinDamage: ['combat_split_shield_min_damage', 1],
  riposteDamageMult: ['riposte_damage_mult', 0.8],
  zocFreeAttackDamageMult: ['zoc_free_attack_damage_mult', 0.8],
  aimedShotDamageMult: ['aimed_shot_damage_mult', 1.2],
  taieThrustArmorPen: ['taie_thrust_armor_pen', 0.7],
  qiongqiVulnerableDamageMult: ['qiongqi_vulnerable_damage_mult', 1.15],

  // Line of fire and scatter
  lineOfFireMinDistance: ['line_of_fire_min_distance', 2],
  lineOfFireObstructionMinDistance: ['line_of_fire_obstruction_min_distance', 1],
  lineOfFireBlockChance: ['line_of_fire_block_chance', 0.75],
  lineOfFireRedirectHitPenalty: ['line_of_fire_redirect_hit_penalty', 15],
  lineOfFireUnitWeight: ['line_of_fire_unit_weight', 1],
  lineOfFireTerrainWeight: ['line_of_fire_terrain_weight', 1],
  scatterPlayerChance: ['scatter_player_chance', 1],
  scatterNonPlayerChance: ['scatter_non_player_chance', 0.25],
  scatterHitPenalty: ['scatter_hit_penalty', 15],
  scatterShieldDefenseMultiplier: ['scatter_shield_defense_multiplier', 2],
  scatterShieldWallBonus: ['scatter_shield_wall_bonus', 15],
  scatterNonPlayerAvoidFriendly: ['scatter_non_player_avoid_friendly', 1],

  // Zones of control and archers at close quarters
  zocBaseMovementBlockChance: ['zoc_base_movement_block_chance', 0.6],
  rangedWeaponProjectsZoc: ['ranged_weapon_projects_zoc', 0],
  rangedEngagementBlockBowShoot: ['ranged_engagement_block_bow_shoot', 1],
  rangedEngagementBlockThrowShoot: ['ranged_engagement_block_throw_shoot', 1],
  rangedEngagementBlockCrossbowReload: ['ranged_engagement_block_crossbow_reload', 1],

  // Weapon skills and sweeps
  cleaverBleedHpDamageThreshold: ['cleaver_bleed_hp_damage_threshold', 6],
  cleaverBleedDamagePerTurn: ['cleaver_bleed_damage_per_turn', 5],
  cleaverBleedDurationTurns: ['cleaver_bleed_duration_turns', 2],
  cleaverBleedMasteryDamageMult: ['cleaver_bleed_mastery_damage_mult', 2],
  decapitateMissingHpDamageMult: ['decapitate_missing_hp_damage_mult', 1],
  hammerDestroyArmorDamageMult: ['hammer_destroy_armor_damage_mult', 1.5],
  hammerDestroyArmorHpDamageCap: ['hammer_destroy_armor_hp_damage_cap', 10],
  hammerStaggerInitiativeMult: ['hammer_stagger_initiative_mult', 0.5],
  hammerStaggerDurationRounds: ['hammer_stagger_duration_rounds', 1],
  maceFatigueDamage: ['mace_fatigue_damage', 10],
  maceKnockOutDamageMult: ['mace_knock_out_damage_mult', 0.5],
  maceKnockOutStunChance: ['mace_knock_out_stun_chance', 75],
  maceKnockOutMasteryStunChance: ['mace_knock_out_mastery_stun_chance', 100],
  stunDurationTurns: ['stun_duration_turns', 1],
  stunBossImmune: ['stun_boss_immune', 1],
  taieSweepHitPenalty: ['taie_sweep_hit_penalty', 5],
  twoHandedAxeSweepSecondaryDamageMult: ['two_handed_axe_sweep_secondary_damage_mult', 0.7],
  twoHandedAxeSweepMaxSecondaryTargets: ['two_handed_axe_sweep_max_secondary_targets', 2],
  twoHandedAxeSweepHitPenalty: ['two_handed_axe_sweep_hit_penalty', 10],
  twoHandedAxeSweepAiBonusPerExtraTarget: ['two_handed_axe_sweep_ai_bonus_per_extra_target', 30],
  twoHandedHammerShatterSecondaryDamageMult: ['two_handed_hammer_shatter_secondary_damage_mult', 0.65],
  twoHandedHammerShatterMaxSecondaryTargets: ['two_handed_hammer_shatter_max_secondary_targets', 2],
  twoHandedHammerShatterHitPenalty: ['two_handed_hammer_shatter_hit_penalty', 10],
  twoHandedHammerShatterAiBonusPerExtraTarget: ['two_handed_hammer_shatter_ai_bonus_per_extra_target', 35],
  twoHandedHammerShatterPrimaryKnockback: ['two_handed_hammer_shatter_primary_knockback', 1],
  twoHandedFlailSweepSecondaryDamageMult: ['two_handed_flail_sweep_secondary_damage_mult', 0.6],
  twoHandedFlailSweepMaxSecondaryTargets: ['two_handed_flail_sweep_max_secondary_targets', 5],
  twoHandedFlailSweepHitPenalty: ['two_handed_flail_sweep_hit_penalty', 15],
  twoHandedFlailSweepAiBonusPerExtraTarget: ['two_handed_flail_sweep_ai_bonus_per_extra_target', 25],
  twoHandedCleaverChainDamageMult: ['two_handed_cleaver_chain_damage_mult', 1.15],
  twoHandedCleaverBleedDamageMult: ['two_handed_cleaver_bleed_damage_mult', 1.5],
  twoHandedCleaverBleedDurationBonus: ['two_handed_cleaver_bleed_duration_bonus', 1],
  twoHandedCleaverDecapitateMissingHpDamageMult: ['two_handed_cleaver_decapitate_missing_hp_damage_mult', 1.5],
  panguCleaveSplashDamageMult: ['pangu_cleave_splash_damage_mult', 0.5],
  panguCleaveHitPenalty: ['pangu_cleave_hit_penalty', 10],
  bawangSweepSplashDamageMult: ['bawang_sweep_splash_damage_mult', 0.6],
  bawangSweepHitPenalty: ['bawang_sweep_hit_penalty', 10],
  bawangSweepKillApRecover: ['bawang_sweep_kill_ap_recover', 4],

  // Unique weapons and monsters
  feilianThrowRange3DamageMult: ['feilian_throw_range3_damage_mult', 1.1],
  feilianThrowRange4DamageMult: ['feilian_throw_range4_damage_mult', 1.25],
  ganjiangFlameDamageMult: ['ganjiang_flame_damage_mult', 1.5],
  ganjiangFlameHighHpDamageMult: ['ganjiang_flame_high_hp_damage_mult', 1.15],
  moyeShadowDamageMult: ['moye_shadow_damage_mult', 1.3],
  moyeShadowLowHpDamageMult: ['moye_shadow_low_hp_damage_mult', 1.2],
  xiangyuCaptureDamageMult: ['xiangyu_capture_damage_mult', 0.7],
  xiangyuCaptureBossThrowEnabled: ['xiangyu_capture_boss_throw_enabled', 0],
  leigongThunderDamageMult: ['leigong_thunder_damage_mult', 1.3],
  jingkeExecuteDamageMult: ['jingke_execute_damage_mult', 1.5],
  jingkeExecuteLowHpThreshold: ['jingke_execute_low_hp_threshold', 0.3],
  jingkeExecuteLowHpDamageMult: ['jingke_execute_low_hp_damage_mult', 3],
  yangyoujiSnipeDamageMult: ['yangyouji_snipe_damage_mult', 1.5],
  longyaIroncutArmorDmgMult: ['longya_ironcut_armor_dmg_mult', 3],
  jingangShatterArmorMaxDurabilityLoss: ['jingang_shatter_armor_max_durability_loss', 0.25],
  rockThrowDamageMult: ['rock_throw_damage_mult', 0.9],
  rockThrowStunChance: ['rock_throw_stun_chance', 20],
  shankuiRegenBlockDamageRatio: ['shankui_regen_block_damage_ratio', 0.25],
  shankuiRegenBlockTurns: ['shankui_regen_block_turns', 2],
  shankuiRegenHealRatio: ['shankui_regen_heal_ratio', 0.06],

  // Devouring
  devourCorpseHealRatio: ['devour_corpse_heal_ratio', 0.2],
  devourCorpseGorgeMaxStacks: ['devour_corpse_gorge_max_stacks', 2],
  devourCorpseGrowthStageCount: ['devour_corpse_growth_stage_count', 3],
  devourCorpseGrowthStacksPerStage: ['devour_corpse_growth_stacks_per_stage', 1],
  devourCorpseGrowthHpMultPerStage: ['devour_corpse_growth_hp_mult_per_stage', 1.35],
  devourCorpseGrowthDamageBonusPerStage: ['devour_corpse_growth_damage_bonus_per_stage', 0.18],

  // Morale
  moraleBaseCheckDifficulty: ['morale_base_check_difficulty', 40],
  moraleChainFearRadius: ['morale_chain_fear_radius', 3],
  moraleAllyDeathRadius: ['morale_ally_death_radius', 3],
  moraleMassCasualtyThreshold: ['morale_mass_casualty_threshold', 0.5],
  moraleBannerAuraRadius: ['morale_banner_aura_radius', 4],
  moraleBannerAuraResolveRatio: ['morale_banner_aura_resolve_ratio', 0.1],
  moraleRallyRange: ['morale_rally_range', 4],
  moraleRallyBoostSteps: ['morale_rally_boost_steps', 1],
  moraleRallySevereBoostSteps: ['morale_rally_severe_boost_steps', 2],
  moraleBannerInspireRange: ['morale_banner_inspire_range', 4],
  moraleBannerInspireRallyRange: ['morale_banner_inspire_rally_range', 6],
  moraleBannerInspireBoostSteps: ['morale_banner_inspire_boost_steps', 1],
  moraleBannerInspireSevereBoostSteps: ['morale_banner_inspire_severe_boost_steps', 1],
  moraleBannerInspireRallySevereBoostSteps: ['morale_banner_inspire_rally_severe_boost_steps', 2],
  moraleFleeMoveDistance: ['morale_flee_move_distance', 2, wholeFrom(1)],
  moraleFleeRecoveryBlockEnemyRange: ['morale_flee_recovery_block_enemy_range', 1],
  moraleHeavyDamageThresholdHigh: ['morale_heavy_damage_threshold_high', 0.5],
  moraleHeavyDamageThresholdLow: ['morale_heavy_damage_threshold_low', 0.25],
  moraleEnemyResolveBonus: ['morale_enemy_resolve_bonus', 5],
  moraleGorgeResolveBonusPerStack: ['morale_gorge_resolve_bonus_per_stack', 5],
  moraleOutnumberModPerUnit: ['morale_outnumber_mod_per_unit', 2],
  moraleOutnumberModMax: ['morale_outnumber_mod_max', 8],
  moraleCasualtyRateMod: ['morale_casualty_rate_mod', 15],
  moraleLowHpHalfMod: ['morale_low_hp_half_mod', 10],
  moraleLowHpQuarterMod: ['morale_low_hp_quarter_mod', 20],
  moraleNearbyFleeingMod: ['morale_nearby_fleeing_mod', 5],
  moraleTriggerAllyDeathMod: ['morale_trigger_ally_death_mod', 5],
  moraleTriggerHeavyDamageMod: ['morale_trigger_heavy_damage_mod', 10],
  moraleTriggerMassCasualtyMod: ['morale_trigger_mass_casualty_mod', 10],
  moraleTriggerAllyFleeingMod: ['morale_trigger_ally_fleeing_mod', 8],
  moraleTriggerTurnStartMod: ['morale_trigger_turn_start_mod', -10],
  moraleTriggerEnemyKilledMod: ['morale_trigger_enemy_killed_mod', -20],
  moraleTriggerTerrorMod: ['morale_trigger_terror_mod', 12],
  moraleTriggerSurroundedMod: ['morale_trigger_surrounded_mod', 0],
  moraleSurroundMinAdjacentEnemies: ['morale_surround_min_adjacent_enemies', 2],
  moraleAdjacentEnemyModPerExtra: ['morale_adjacent_enemy_mod_per_extra', 3],
  moraleAdjacentEnemyModMax: ['morale_adjacent_enemy_mod_max', 12],
  moraleAdjacentAllyModPerUnit: ['morale_adjacent_ally_mod_per_unit', -2],
  moraleAdjacentAllyModMax: ['morale_adjacent_ally_mod_max', -6],
  moraleSurroundThreatWeakMod: ['morale_surround_threat_weak_mod', -2],
  moraleSurroundThreatNormalMod: ['morale_surround_threat_normal_mod', 0],
  moraleSurroundThreatStrongMod: ['morale_surround_threat_strong_mod', 2],
  moraleSurroundThreatBossMod: ['morale_surround_threat_boss_mod', 4],
  moraleSurroundWeakMaxSpawnTier: ['morale_surround_weak_max_spawn_tier', 0],
  moraleSurroundStrongMinSpawnTier: ['morale_surround_strong_min_spawn_tier', 2],
  moraleSurroundStrongMinLevel: ['morale_surround_strong_min_level', 8],
  moraleSurroundFailMaxDropSteps: ['morale_surround_fail_max_drop_steps', 1],
  moraleFailMarginDoubleDrop: ['morale_fail_margin_double_drop', 20],

  // What enemies aim at and where they stand
  tauntThreatBonus: ['taunt_threat_bonus', 350],
  rangedEngageOpeningHoldRounds: ['ranged_engage_opening_hold_rounds', 0],
  rangedEngageMaxMoveCostWithoutShot: ['ranged_engage_max_move_cost_without_shot', 4],
  rangedScreenSupportRadius: ['ranged_screen_support_radius', 6],
  rangedScreenAheadBasePenalty: ['ranged_screen_ahead_base_penalty', 36],
  rangedScreenAheadTilePenalty: ['ranged_screen_ahead_tile_penalty', 20],
  rangedScreenNearbyAllyBonus: ['ranged_screen_nearby_ally_bonus', 8],
  rangedScreenFollowDistance: ['ranged_screen_follow_distance', 2],
  rangedScreenPreferredLineGap: ['ranged_screen_preferred_line_gap', 1],
  aiRangedSwapToMeleeScore: ['ai_ranged_swap_to_melee_score', 300],
  aiRangedSwapToRangedScore: ['ai_ranged_swap_to_ranged_score', 180],
  aiDecapitateMissingHpScore: ['ai_decapitate_missing_hp_score', 60],
  aiDestroyArmorScore: ['ai_destroy_armor_score', 35],
  aiKnockOutScore: ['ai_knock_out_score', 45],
  taoyanCorpseSeekDistanceBonusPerHex: ['taoyan_corpse_seek_distance_bonus_per_hex', 12],
  taoyanCorpseSeekApproachDistancePenalty: ['taoyan_corpse_seek_approach_distance_penalty', 2],
  taoyanCorpseSeekPackBonusPerAlly: ['taoyan_corpse_seek_pack_bonus_per_ally', 6],
  taoyanCorpseSeekLowHpBonus: ['taoyan_corpse_seek_low_hp_bonus', 25],
  taoyanCorpseSeekZocPenalty: ['taoyan_corpse_seek_zoc_penalty', 25],
  taoyanCorpseSeekAdjacentEnemyPenalty: ['taoyan_corpse_seek_adjacent_enemy_penalty', 18],
  shankuiMinionBossFrontAttackBonus: ['shankui_minion_boss_front_attack_bonus', 15],
  shankuiMinionBossFrontMoveBonus: ['shankui_minion_boss_front_move_bonus', 25],
  shankuiMinionBossFarTargetPenalty: ['shankui_minion_boss_far_target_penalty', -10],
  aiTargetDistancePenaltyPerHex: ['ai_target_distance_penalty_per_hex', 3],
  aiTargetIsolatedBonus: ['ai_target_isolated_bonus', 25],
  aiTargetNearbyAllyBonus: ['ai_target_nearby_ally_bonus', 10],
  aiTargetLowHpThreatMax: ['ai_target_low_hp_threat_max', 30],
  aiTargetMeleeSkillThreatMult: ['ai_target_melee_skill_threat_mult', 0.3],
  aiTargetRangedThreatBonus: ['ai_target_ranged_threat_bonus', 20],
  aiTargetNoShieldThreatBonus: ['ai_target_no_shield_threat_bonus', 5],
  aiTargetNoShieldRangedScoreMult: ['ai_target_no_shield_ranged_score_mult', 1.2],
  aiTargetMoraleStepThreatBonus: ['ai_target_morale_step_threat_bonus', 15],
  aiTargetFleeingThreatBonus: ['ai_target_fleeing_threat_bonus', 25],
  aiTargetSurroundBonusMult: ['ai_target_surround_bonus_mult', 2],
  shankuiMinionNonGrabbedTargetPenalty: ['shankui_minion_non_grabbed_target_penalty', -999],
  shankuiMinionGrabbedTargetMinScore: ['shankui_minion_grabbed_target_min_score', -900],
  aiPositionFarRangePenaltyPerHex: ['ai_position_far_range_penalty_per_hex', 10],
  aiPositionCloseRangePenaltyPerHex: ['ai_position_close_range_penalty_per_hex', 15],
});
