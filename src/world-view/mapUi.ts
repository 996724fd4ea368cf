import { createStore, type StoreApi } from 'zustand/vanilla';

export type MapStatus = 'loading' | 'ready' | 'error';

/** What components show of the map. What moves with every frame (where one looks, who stands where) is not in here. */
export interface MapUi {
  /** Whether there is a map to look at yet. */
  readonly status: MapStatus;
  readonly isMinimapVisible: boolean;
}

export const createMapUi = (status: MapStatus): StoreApi<MapUi> => createStore<MapUi>(() => ({ status, isMinimapVisible: true }));
