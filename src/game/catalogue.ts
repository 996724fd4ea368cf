/** The tables that no game can do without are read and checked before the first screen: a broken one stops the start. */
import '../data/items/supplyWagon';
import '../people/levels';
import '../people/recruits';
import '../people/training';
import '../combat/rules/hitRoll';
import '../combat/rules/nets';
import '../combat/engine/blood';
import '../combat/field/climate';
import '../combat/field/environment';
import '../combat/field/logicSurfaces';
import '../combat/field/relief';
import '../combat/result/battleResult';
import '../combat/result/equipmentDrops';
import '../combat/result/raid';
import '../combat/setup/campRewards';
import '../combat/setup/enemyTiers';
import '../combat/setup/specialists';
