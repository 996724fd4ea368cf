import type { BrowserContextOptions, Page } from 'playwright-core';
import { button, presser } from './hand';

/** Fights a battle by hand, knowing only what the screen shows. */
export interface Fighter {
  /** Moves the active fighter by one hex. */
  walk(): Promise<void>;
  /** Attacks with the active fighter if his weapon reaches an enemy, else ends his turn. Lets enemies go when all of them flee. */
  act(): Promise<void>;
}

interface Spot {
  readonly x: number;
  readonly y: number;
}

interface Sight {
  /** The feet of the nearest enemy that no panel covers. */
  readonly enemy?: Spot;
  /** Free hexes beside the active fighter. */
  readonly beside: readonly Spot[];
}

/** Null while no member of the band is active. */
const look = (page: Page): Promise<Sight | null> =>
  page.evaluate(async () => {
    // the turn passes to the next fighter before the board is drawn again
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
    // the distances to the four neighbours on the left and the right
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
  const letThemFlee = button(page, '就地收兵');
  const firstWeapon = page.locator('.ability[aria-disabled=false]', { has: page.locator('kbd', { hasText: /^1$/ }) });
  const hasWalked = async () => /行动点 [0-8]\//.test(await page.locator('.action-points').innerText());
  /** Shows the preview of an action: by a first tap, or by moving the mouse there. */
  const point = ({ x, y }: Spot) => (hasTouch ? page.touchscreen.tap(x, y) : page.mouse.move(x, y));

  return {
    async walk() {
      for (let attempt = 0; ; attempt++) {
        // the view may still be moving to him, and the ground may be too steep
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
      if (await letThemFlee.isVisible()) return press(letThemFlee);
      const sight = await look(page);
      if (!sight) return page.waitForTimeout(50);
      if (sight.enemy && (await firstWeapon.count()) > 0) {
        if ((await firstWeapon.getAttribute('aria-current')) === 'false') await press(firstWeapon);
        await point(sight.enemy);
        const isInReach = await page.locator(':is(.hit-preview, .hex-box) >> text=命中率').isVisible();
        if (isInReach) return hasTouch ? point(sight.enemy) : page.mouse.click(sight.enemy.x, sight.enemy.y);
      }
      await press(endTurn);
      await press(endTurn);
    },
  };
}
