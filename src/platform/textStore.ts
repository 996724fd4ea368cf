import { getNativeShell } from './nativeShell';
import { readStored } from './storage';

/** `null` deletes a text. */
export type TextChanges = Readonly<Record<string, string | null>>;

/** Keeps long texts: a save has some megabytes. */
export interface TextStore {
  read(key: string): Promise<string | null>;
  /** In a browser the changes are made all together or not at all. */
  write(changes: TextChanges): Promise<void>;
}

// The browser's database

const textsName = 'texts';

const openDatabase = (): Promise<IDBDatabase> =>
  new Promise((resolve, reject) => {
    const request = indexedDB.open('corvan_saves', 1);
    request.addEventListener('upgradeneeded', () => request.result.createObjectStore(textsName));
    request.addEventListener('success', () => resolve(request.result));
    request.addEventListener('error', () => reject(request.error));
  });

/** Opens the database each time, because phones close the connections of pages in the background. */
async function inTransaction<T>(mode: IDBTransactionMode, work: (texts: IDBObjectStore) => IDBRequest<T> | void): Promise<T> {
  const database = await openDatabase();
  try {
    return await new Promise((resolve, reject) => {
      // 'strict': complete only when the texts are on the disk
      const transaction = database.transaction(textsName, mode, { durability: 'strict' });
      const request = work(transaction.objectStore(textsName));
      transaction.addEventListener('complete', () => resolve(request?.result as T));
      transaction.addEventListener('abort', () => reject(transaction.error));
    });
  } finally {
    database.close();
  }
}

const databaseStore: TextStore = {
  read: async (key) => (await inTransaction<string | undefined>('readonly', (texts) => texts.get(key))) ?? null,
  write: (changes) =>
    inTransaction('readwrite', (texts) => {
      for (const [key, text] of Object.entries(changes)) {
        if (text === null) texts.delete(key);
        else texts.put(text, key);
      }
    }),
};

// Local storage: small; older versions kept their saves there

function changeLocalTexts(changes: TextChanges): void {
  const entries = Object.entries(changes);
  for (const [key] of entries) localStorage.removeItem(key);
  for (const [key, text] of entries) if (text !== null) localStorage.setItem(key, text);
}

const localStore: TextStore = {
  read: async (key) => readStored(key),
  async write(changes) {
    const before = Object.fromEntries(Object.keys(changes).map((key) => [key, localStorage.getItem(key)]));
    try {
      changeLocalTexts(changes);
    } catch (error) {
      changeLocalTexts(before);
      throw error;
    }
  },
};

/** The database. Texts that older versions left in local storage are read from there until they are written again. */
export const browserStore: TextStore = {
  async read(key) {
    const kept = typeof indexedDB === 'undefined' ? null : await databaseStore.read(key);
    return kept ?? localStore.read(key);
  },
  async write(changes) {
    if (typeof indexedDB === 'undefined') return localStore.write(changes);
    await databaseStore.write(changes);
    // reading prefers the database, so an old copy that can't be deleted does no harm
    await localStore.write(Object.fromEntries(Object.keys(changes).map((key) => [key, null]))).catch(() => {});
  },
};

/** Files of the native app. */
export const nativeStore: TextStore = {
  async read(key) {
    const answer = await getNativeShell()!.plugins.YLSaveStorage.getItem({ key });
    return typeof answer?.value === 'string' ? answer.value : null;
  },
  async write(changes) {
    const files = getNativeShell()!.plugins.YLSaveStorage;
    for (const [key, value] of Object.entries(changes)) {
      await (value === null ? files.removeItem({ key }) : files.setItem({ key, value }));
    }
  },
};
