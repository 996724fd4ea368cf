import { C, mix } from '../kit';
import { metals } from '../arms/metals';
import { axe, bow, cleaver, dagger, sword } from '../icons/arms';
import { bullHead } from '../icons/beasts';
import { brokenBowl, bundle, choppingBlock, dice, juggling, purse, tortoise } from '../icons/belongings';
import { gourd, scroll } from '../icons/craft';
import { fish } from '../icons/food';
import { ginseng, horseHead } from '../icons/wares';
import { boot, demon } from '../icons/flesh';
import { bi, pendant } from '../icons/keepsakes';
import { group, loose, put, type Part } from '../icons/stage';
import {
  anvil,
  boat,
  butcherKnife,
  chisel,
  cookPot,
  crutch,
  furHat,
  grapnel,
  hoe,
  mortar,
  pick,
  saw,
  scales,
  seal,
  shackle,
  shovel,
  square,
  strawHat,
  yoke,
} from '../icons/tools';
import { broken, helmet, pennon, rattanShield, towerShield } from '../icons/war';
import { family } from '../pictures';
import { token } from '../standIns';

/** One large thing, as it is seen at 16 px. */
const emblem = (part: Part, scale = 1.18, turn = 0) => loose(put(part, { scale, turn }));

/** One painted object for each origin, shown at 16 to 48 px. */
export const pictures = family(
  'assets/ui/background-icons/painted-objects-v1',
  { size: [96, 96], standIn: token(C.earth) },
  {
    farmer: { shows: '农夫: a hoe', paint: emblem(hoe) },
    deserter: {
      shows: '逃兵: a broken pennon',
      paint: emblem(broken(put(pennon(C.bone, C.ash), { turn: 1.57 }), 20, 0.18), 1.02, -1.57),
    },
    hunter: { shows: '猎户: a bow', paint: emblem(bow(), 1.2, 0.5) },
    nomad: { shows: '胡人游骑: a fur cap', paint: emblem(furHat) },
    noble: { shows: '落魄士族: a jade on its cord', paint: emblem(pendant(bi(), C.plum, 0.74), 1.2) },
    monk: { shows: '游方方士: a gourd of elixir', paint: emblem(gourd()) },
    bandit: { shows: '山贼: a notched sabre', paint: emblem(cleaver({ metal: metals.rustyIron }), 1.36, 0.74) },
    blacksmith: { shows: '铁匠: an anvil', paint: emblem(anvil()) },
    physician: { shows: '医者: a mortar', paint: emblem(mortar) },
    beggar: { shows: '乞丐: a broken bowl', paint: emblem(brokenBowl, 1.24) },
    merchant: { shows: '商贩: scales', paint: emblem(scales) },
    assassin: { shows: '刺客: a black dagger', paint: emblem(dagger({ metal: metals.black, hilt: C.cinnabar }), 1.4, 3.9) },
    laborer: { shows: '壮丁: baskets on a pole', paint: emblem(yoke) },
    fisherman: { shows: '渔夫: a fish', paint: emblem(fish()) },
    miner: { shows: '矿工: a pick', paint: emblem(pick) },
    performer: { shows: '伶人: a mask', paint: emblem(demon) },
    mohist: { shows: '墨者: square and plumb line', paint: emblem(square) },
    refugee: { shows: '流民: a bundle on a stick', paint: emblem(bundle) },
    gravedigger: { shows: '掘墓人: a shovel', paint: emblem(shovel) },
    cripple: { shows: '伤残: a crutch', paint: emblem(crutch) },
    woodcutter: { shows: '樵夫: an axe in the block', paint: emblem(choppingBlock(axe())) },
    butcher: { shows: "屠户: a butcher's knife", paint: emblem(butcherKnife) },
    herdsman: { shows: "牧民: a bull's head", paint: emblem(bullHead) },
    militiaman: { shows: '乡勇: a rattan shield', paint: emblem(rattanShield, 1.26) },
    scout: { shows: '斥候: a boot', paint: emblem(boot()) },
    swordsman: { shows: '剑客: a sword', paint: emblem(sword(), 1.4, 0.78) },
    cavalryman: { shows: '骑卒: a horse', paint: emblem(horseHead()) },
    diviner: { shows: "卜者: a tortoise's shell", paint: emblem(tortoise, 1.22) },
    'knight-errant': { shows: '游侠: a straw hat', paint: emblem(strawHat) },
    'veteran-officer': { shows: '老将: a plumed helmet', paint: emblem(helmet({ metal: metals.bronze, trim: metals.gold })) },
    swordmaster: {
      shows: '剑师: crossed swords',
      paint: emblem(
        group(put(sword({ hilt: C.azurite }), { turn: -0.8 }), put(sword({ metal: metals.gold }), { turn: 0.8 })),
        1.28,
      ),
    },
    strategist: { shows: '纵横家: a seal of state', paint: emblem(seal()) },
    scholar: { shows: '书生: bamboo slips', paint: emblem(scroll()) },
    spy: { shows: '间者: a hook on a rope', paint: emblem(grapnel) },
    gambler: { shows: '赌徒: dice', paint: emblem(dice) },
    escort: { shows: '镖师: a pennon', paint: emblem(pennon(C.cinnabar, C.gold)) },
    sailor: { shows: '舟子: a boat', paint: emblem(boat) },
    thief: { shows: '窃贼: a purse', paint: emblem(purse) },
    carpenter: { shows: '木匠: a saw', paint: emblem(saw) },
    soldier: { shows: '卒伍: a tall shield', paint: emblem(towerShield(mix(C.cinnabar, C.rust, 0.3)), 1.2) },
    herbalist: { shows: '药农: a ginseng root', paint: emblem(ginseng, 1.08) },
    acrobat: { shows: '百戏人: balls in the air', paint: emblem(juggling) },
    slave: { shows: '奴隶: a shackle', paint: emblem(shackle) },
    cook: { shows: '庖厨: a cauldron over the fire', paint: emblem(cookPot) },
    stonemason: { shows: '石匠: a chisel in the stone', paint: emblem(chisel) },
  },
);
