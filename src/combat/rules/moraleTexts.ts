/*
 * Turns morale results into one line of Chinese text for the player. A single change gets a full
 * sentence, while several are grouped by the new state, worst first. If nothing changed, the
 * outcome depends on `showUnchanged` and may be null.
 */
import type { MoraleState } from '../../people/types';
import type { MoraleCheckResult } from './moraleChecks';
import { getMoraleIndex, moraleLabels, moraleLevels } from './moraleStates';

const hasChanged = ({ previousMorale, newMorale }: MoraleCheckResult): boolean => previousMorale !== newMorale;

function formatMoraleResult(result: MoraleCheckResult): string {
  const { unitName: name, previousMorale, newMorale, success } = result;
  // An unchanged morale has a text only if the check succeeded; the empty one is filtered out by
  // the caller.
  if (!hasChanged(result)) return success ? `${name} 稳住了阵脚。` : '';
  // A lower index is a better state, so WAVERING (2) to STEADY (1) reads as a rise.
  if (getMoraleIndex(newMorale) < getMoraleIndex(previousMorale)) return `${name} 士气提升至${moraleLabels[newMorale]}。`;
  return newMorale === 'FLEEING' ? `${name} 开始逃跑！` : `${name} 士气跌至${moraleLabels[newMorale]}。`;
}

const groupLabels: Readonly<Record<MoraleState, string>> = {
  FLEEING: '开始逃跑',
  BREAKING: '士气崩溃',
  WAVERING: '士气动摇',
  STEADY: '士气稳定',
  CONFIDENT: '士气振奋',
};
/**
 * Copied first, because `reverse` works in place and would turn round the shared `moraleLevels`.
 */
const worstFirst = [...moraleLevels].reverse();

/** One line for a batch of checks. Where a unit checked more than once, its last result counts. */
export function formatMoraleChanges(
  results: readonly MoraleCheckResult[],
  showUnchanged: boolean,
  showRollDetails = false,
): string | null {
  // The map keeps a unit at the place of its first result but with the values of its last.
  const kept = [...new Map(results.map((result) => [result.unitId, result])).values()];
  const changed = kept.filter(hasChanged);
  const rollOf = ({ roll, difficulty }: MoraleCheckResult, label = '') =>
    showRollDetails && difficulty > 0 ? `〔${label}${roll}/${difficulty}〕` : '';

  if (changed.length === 0) {
    const texts = showUnchanged ? kept.map(formatMoraleResult).filter((text) => text !== '') : [];
    return texts.length > 0 ? texts.join(' ') : null;
  }
  if (changed.length === 1) return formatMoraleResult(changed[0]!) + rollOf(changed[0]!, '士气骰');
  return worstFirst
    .map((morale) => ({ morale, group: changed.filter(({ newMorale }) => newMorale === morale) }))
    .filter(({ group }) => group.length > 0)
    .map(({ morale, group }) => `${groupLabels[morale]}：${group.map((result) => result.unitName + rollOf(result)).join('、')}`)
    .join('；');
}
