/** The app around the page, on phones. It puts itself on the page before the game starts; a browser has none. */
export interface NativeShell {
  readonly platform: 'android' | 'ios';
  readonly plugins: {
    readonly YLSaveStorage: SaveStoragePlugin;
    readonly YLSaveTransfer: SaveTransferPlugin;
  };
}

/** Texts in files of the app. Any call may fail. */
export interface SaveStoragePlugin {
  /** Anything but a text means that nothing is stored. */
  getItem(item: { readonly key: string }): Promise<{ readonly value?: unknown }>;
  setItem(item: { readonly key: string; readonly value: string }): Promise<unknown>;
  removeItem(item: { readonly key: string }): Promise<unknown>;
  getAppVersion(): Promise<{ readonly version?: unknown }>;
}

export interface NamedFile {
  /** What the player called the file, where the platform tells. */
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

/** For the record in a save; a browser has no version to tell. */
export async function getAppVersion(): Promise<string | undefined> {
  try {
    const answer = await getNativeShell()?.plugins.YLSaveStorage.getAppVersion();
    return typeof answer?.version === 'string' ? answer.version.trim() || undefined : undefined;
  } catch (error) {
    console.warn('读取游戏版本失败', error);
    return undefined;
  }
}
