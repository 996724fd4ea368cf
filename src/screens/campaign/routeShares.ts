import { routeIds } from '../../world/campaign/tables';
import type { ByRoute, RouteId } from '../../world/campaign/types';

/** Of what the band has done for all causes; a cause that it only harmed has none. */
export function routeShares(influence: ByRoute<number>): ByRoute<number> {
  const gained = (route: RouteId): number => Math.max(0, influence[route]);
  const total = routeIds.reduce((sum, route) => sum + gained(route), 0);
  const share = (route: RouteId): number => (total > 0 ? (gained(route) / total) * 100 : 100 / 3);
  return { QIN: share('QIN'), FEUDATORY: share('FEUDATORY'), SELF: share('SELF') };
}
