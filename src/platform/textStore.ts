import { getNativeShell } from './nativeShell';
import { readStored } from './storage';

/** `null` takes a text away. */
export type TextChanges = Readonly<Record<string, string | null>>;

/** Where texts are kept that are too long for settings: a world fills some megabytes. */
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

/** Opened for each piece of work: phones cut connections of pages that lie in the background. */
async function inTransaction<T>(mode: IDBTransactionMode, work: (texts: IDBObjectStore) => IDBRequest<T> | void): Promise<T> {
  const database = await openDatabase();
  try {
    return await new Promise((resolve, reject) => {
      // done means on the disk, not on its way there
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

// Local storage: small, and the only home of the first saves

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

/** What older versions left in local storage is found there until it is written anew. */
export const browserStore: TextStore = {
  async read(key) {
    const kept = typeof indexedDB === 'undefined' ? null : await databaseStore.read(key);
    return kept ?? localStore.read(key);
  },
  async write(changes) {
    if (typeof indexedDB === 'undefined') return localStore.write(changes);
    await databaseStore.write(changes);
    // written is written: reading prefers the database, so an old copy that can't be cleared away does no harm
    await localStore.write(Object.fromEntries(Object.keys(changes).map((key) => [key, null]))).catch(() => {});
  },
};

/** The files of the app around the page. */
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
