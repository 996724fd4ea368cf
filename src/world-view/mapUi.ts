import { createStore, type StoreApi } from 'zustand/vanilla';

export type MapStatus = 'loading' | 'ready' | 'error';

/** The state of the map that components show. What changes with every frame (the camera, the parties) is not in here. */
export interface MapUi {
  /** Whether there is a map to look at yet. */
  readonly status: MapStatus;
  readonly isMinimapVisible: boolean;
}

export const createMapUi = (status: MapStatus): StoreApi<MapUi> => createStore<MapUi>(() => ({ status, isMinimapVisible: true }));
