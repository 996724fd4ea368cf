import { routeIds } from './tables';
import type { ByRoute, RouteId } from './types';

/** The share of each route in the band's whole influence, in percent. A negative influence counts as 0. */
export function routeShares(influence: ByRoute<number>): ByRoute<number> {
  const gained = (route: RouteId): number => Math.max(0, influence[route]);
  const total = routeIds.reduce((sum, route) => sum + gained(route), 0);
  const share = (route: RouteId): number => (total > 0 ? (gained(route) / total) * 100 : 100 / 3);
  return { QIN: share('QIN'), FEUDATORY: share('FEUDATORY'), SELF: share('SELF') };
}
