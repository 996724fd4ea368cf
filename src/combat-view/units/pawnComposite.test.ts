/*
 * Checks that loadCombatPawnLayer forgets a failed load and shares a successful one, using a fake
 * Image whose success the test switches.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { loadCombatPawnLayer } from './pawnComposite';

afterEach(() => vi.unstubAllGlobals());

test('a picture that failed once is fetched again; one that came is shared', async () => {
  let isOnline = false;
  vi.stubGlobal('fetch', async () => new Response());
  vi.stubGlobal(
    'Image',
    class {
      src = '';
      naturalWidth = 0;
      naturalHeight = 0;
      getAttribute = () => this.src;
      removeAttribute = () => {};
      /**
       * Decoding never rejects here; while offline the picture just keeps its size of 0.
       */
      async decode() {
        if (isOnline) this.naturalWidth = this.naturalHeight = 512;
      }
    },
  );
  await expect(loadCombatPawnLayer('/head.png')).rejects.toThrow('Failed to load combat pawn layer: /head.png');
  isOnline = true;
  const loaded = loadCombatPawnLayer('/head.png');
  await expect(loaded).resolves.toMatchObject({ naturalWidth: 512 });
  // toBe compares the promises themselves, so a second load would fail here.
  expect(loadCombatPawnLayer('/head.png')).toBe(loaded);
});
