/** The native app around the page, on phones. It sets `__YL_NATIVE_SHELL__` before the game starts; in a browser that is undefined. */
export interface NativeShell {
  readonly platform: 'android' | 'ios';
  readonly plugins: {
    readonly YLSaveStorage: SaveStoragePlugin;
    readonly YLSaveTransfer: SaveTransferPlugin;
  };
}

/** Keeps texts in files of the app. Any call may fail. */
export interface SaveStoragePlugin {
  /** Any `value` but a string means that nothing is stored. */
  getItem(item: { readonly key: string }): Promise<{ readonly value?: unknown }>;
  setItem(item: { readonly key: string; readonly value: string }): Promise<unknown>;
  removeItem(item: { readonly key: string }): Promise<unknown>;
  getAppVersion(): Promise<{ readonly version?: unknown }>;
}

export interface NamedFile {
  /** The name that the player gave the file, if the platform tells it. */
  readonly displayName?: string;
}

/** The system's own file dialogs. */
export interface SaveTransferPlugin {
  exportArchive(file: { readonly suggestedFileName: string; readonly plainTextArchive: string }): Promise<NamedFile>;
  importArchive(): Promise<NamedFile & { readonly plainTextArchive: string }>;
  exportPlainTextDocument(file: {
    readonly suggestedFileName: string;
    readonly plainText: string;
    readonly mimeType: string;
  }): Promise<NamedFile>;
}

declare global {
  // eslint-disable-next-line no-var
  var __YL_NATIVE_SHELL__: NativeShell | undefined;
}

export const getNativeShell = (): NativeShell | undefined => globalThis.__YL_NATIVE_SHELL__;

/** The app's version, which saves record. Undefined in a browser. */
export async function getAppVersion(): Promise<string | undefined> {
  try {
    const answer = await getNativeShell()?.plugins.YLSaveStorage.getAppVersion();
    return typeof answer?.version === 'string' ? answer.version.trim() || undefined : undefined;
  } catch (error) {
    console.warn('读取游戏版本失败', error);
    return undefined;
  }
}
