import type { BrowserContextOptions, Page } from 'playwright-core';
import { presser } from './hand';

/** Somebody who fights a battle by hand and knows only what the screen shows. */
export interface Fighter {
  /** Takes a step with whoever is next. */
  walk(): Promise<void>;
  /** Strikes with whoever is next, if his weapon reaches anybody; else that is the end of his turn. */
  act(): Promise<void>;
}

interface Spot {
  readonly x: number;
  readonly y: number;
}

interface Sight {
  /** The feet of the nearest enemy that no panel covers. */
  readonly enemy?: Spot;
  /** Free ground next to whoever waits for orders. */
  readonly beside: readonly Spot[];
}

/** Null while others act. */
const look = (page: Page): Promise<Sight | null> =>
  page.evaluate(async () => {
    // the turn has passed before the picture has moved
    for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame);
    const feetOf = (unit: Element | null | undefined) => {
      const box = unit?.querySelector('.pawn-figure')?.getBoundingClientRect();
      return box && { x: box.x + box.width / 2, y: box.y + box.height * 0.53, width: box.width };
    };
    const own = feetOf(document.querySelector('.unit-floats')?.closest('.unit'));
    if (!own || !document.querySelector('[role=toolbar][aria-label=技能]')) return null;
    const distance = ({ x, y }: Spot, from: Spot = own) => Math.hypot(x - from.x, (y - from.y) * 1.5);
    const isOpen = ({ x, y }: Spot) => Boolean(document.elementFromPoint(x, y)?.closest('[data-testid=combat-board]'));
    const everybody = [...document.querySelectorAll<HTMLElement>('.turn')].flatMap(({ dataset }) => {
      const feet = feetOf(document.querySelector(`[data-combat-unit-id="${dataset.testid!.slice('combat-turn-'.length)}"]`));
      return feet ? [{ ...feet, isEnemy: dataset.side === 'theirs' }] : [];
    });
    const [enemy] = everybody.filter((unit) => unit.isEnemy && isOpen(unit)).sort((a, b) => distance(a) - distance(b));
    // from one hex to those on its sides
    const [across, down] = [0.61 * own.width, 0.23 * own.width];
    const beside = [
      { x: own.x + across, y: own.y + down },
      { x: own.x + across, y: own.y - down },
      { x: own.x - across, y: own.y + down },
      { x: own.x - across, y: own.y - down },
    ].filter((spot) => isOpen(spot) && everybody.every((unit) => distance(unit, spot) > 30));
    return { enemy, beside };
  });

export function fighter(page: Page, window: BrowserContextOptions): Fighter {
  const { hasTouch } = window;
  const press = presser(page, window);
  const endTurn = page.locator('.turn-control:last-child');
  const firstWeapon = page.locator('.ability[aria-disabled=false]', { has: page.locator('kbd', { hasText: /^1$/ }) });
  const hasWalked = async () => /行动点 [0-8]\//.test(await page.locator('.action-points').innerText());
  /** A first tap shows what a second one does; a mouse only has to rest there. */
  const point = ({ x, y }: Spot) => (hasTouch ? page.touchscreen.tap(x, y) : page.mouse.move(x, y));

  return {
    async walk() {
      for (let attempt = 0; ; attempt++) {
        // the picture may still be on its way to him, and the ground too steep
        const { beside } = (await look(page)) ?? { beside: [] };
        const there = beside[attempt % beside.length];
        if (!there) continue;
        await point(there);
        if (hasTouch) await point(there);
        else await page.mouse.click(there.x, there.y, { button: 'right' });
        if (await hasWalked()) return;
      }
    },

    async act() {
      const sight = await look(page);
      if (!sight) return page.waitForTimeout(50);
      if (sight.enemy && (await firstWeapon.count()) > 0) {
        if ((await firstWeapon.getAttribute('aria-pressed')) === 'false') await press(firstWeapon);
        await point(sight.enemy);
        const isInReach = await page.locator(':is(.hit-preview, .hex-box) >> text=命中率').isVisible();
        if (isInReach) return hasTouch ? point(sight.enemy) : page.mouse.click(sight.enemy.x, sight.enemy.y);
      }
      await press(endTurn);
      await press(endTurn);
    },
  };
}
