import { getNativeShell } from './nativeShell';

/* Exports texts as files of the player's. */

export interface TextFile {
  readonly suggestedFileName: string;
  readonly plainText: string;
  readonly mimeType?: string;
}

/** Whether the player has closed the system's file dialog. That needs no error message. */
export function isUserCancellation(error: unknown): boolean {
  const { code, message } = (error ?? {}) as { code?: unknown; message?: unknown };
  return code === 'ERR_CANCELLED' || /cancelled|canceled|取消/i.test(String(message ?? ''));
}

/** Returns the name under which the file was stored, if the platform tells it. */
export async function exportPlainText(file: TextFile): Promise<string | undefined> {
  const suggestedFileName = file.suggestedFileName.trim();
  const { plainText, mimeType = 'application/json' } = file;
  if (!suggestedFileName) throw new Error('导出文件名不能为空');
  if (!plainText) throw new Error('导出内容不能为空');
  const shell = getNativeShell();
  if (!shell) return downloadTextFile(suggestedFileName, plainText, `${mimeType};charset=utf-8`);
  const answer = await shell.plugins.YLSaveTransfer.exportPlainTextDocument({ suggestedFileName, plainText, mimeType });
  return answer?.displayName?.trim();
}

function downloadTextFile(fileName: string, text: string, type: string): string {
  if (typeof document === 'undefined' || typeof URL.createObjectURL !== 'function') throw new Error('当前环境不支持导出文件');
  const url = URL.createObjectURL(new Blob([text], { type }));
  const link = document.createElement('a');
  link.href = url;
  link.download = fileName;
  link.click();
  setTimeout(() => URL.revokeObjectURL(url));
  return fileName;
}
