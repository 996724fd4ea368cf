import { combatLogFileName, type CombatDiagnosticPackage } from '../combat/engine/diagnostics';
import { errorMessageOr } from '../platform/errorMessage';
import { exportPlainText, isUserCancellation } from '../platform/textFile';
import { showToast } from './toast';

/* Exports the record of the running battle as a file, so that a fault in it can be found. */

type Provider = () => CombatDiagnosticPackage;

let provider: Provider | undefined;

/** Set by the battle screen while it is open; undefined otherwise. */
export const registerCombatDiagnosticsProvider = (next: Provider | undefined): void => {
  provider = next;
};

export const hasCombatDiagnostics = (): boolean => provider !== undefined;

export async function exportCombatDiagnostics(): Promise<void> {
  if (!provider) return showToast('当前没有可导出的战斗诊断日志');
  try {
    const plainText = JSON.stringify(provider(), null, 2);
    const name = await exportPlainText({ suggestedFileName: combatLogFileName(), plainText, mimeType: 'application/json' });
    showToast(name ? `战斗诊断日志已导出：${name}` : '战斗诊断日志已导出');
  } catch (error) {
    if (!isUserCancellation(error)) showToast(errorMessageOr(error, '战斗诊断日志导出失败'));
  }
}
