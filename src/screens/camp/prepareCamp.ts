import { listStash } from '../../camp/stash';
import { preparePortrait } from '../../combat-view/units/pawnPaintings';
import { perksById } from '../../data/perks';
import { findTraits } from '../../data/traits';
import { gameStore } from '../../game/gameStore';
import { idleMoment } from '../../platform/idle';
import { loadFirst } from '../../platform/line';
import type { Party } from '../../world/types';

/** The characters of the camp's own texts, so that their parts of the font are loaded. One that is missing here appears a little later. */
const standingWords =
  '返回地图市集收起展开信息仓库物资专精技能战阵布置升级加点出战后备改名解雇日薪当前装备背包头盔身甲饰品主手副手双手武器' +
  '人物属性点按名旁的可查看说明修正生命值体力胆识先近远程命中防御辎重修理一键排列全部盾网货俘虏宝石材料调整临时伤势带约第天痊愈' +
  '恢复每半日含医药成耐久详情价负类别锁凡品传世一二三四五六七阶解锁公共出身用置今免广告前中换位撤下上队伍人招募';

const lettersOf = ({ mercenaries, inventory, gemInventory, gemMaterialCounts }: Party): string =>
  [
    standingWords,
    ...mercenaries.flatMap(({ name, background, traits }) => [
      name,
      background,
      ...findTraits(traits).map((trait) => trait.name),
    ]),
    ...mercenaries.flatMap(({ equipment }) => Object.values(equipment).map((item) => item?.name ?? '')),
    ...listStash({ inventory, gemInventory, gemMaterialCounts }).map(({ item }) => item.name),
    ...[...perksById.values()].map(({ name }) => name),
  ].join('');

/** Loads the font and the portraits that the camp needs while the player is still on the map. */
export async function prepareCamp(): Promise<void> {
  const { party } = gameStore.getState();
  await idleMoment();
  await loadFirst(document.fonts.load('700 16px "Noto Serif SC"', lettersOf(party))).catch(() => {});
  for (const member of party.mercenaries) {
    await idleMoment();
    await preparePortrait(member);
  }
}
