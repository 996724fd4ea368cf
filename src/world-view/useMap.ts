/*
 * Hands components the map view of the nearest provider, throwing where there is none, and
 * subscribes them to a slice of its UI store.
 */
import { createContext, useContext } from 'react';
import { useStore } from 'zustand';
import type { MapUi } from './mapUi';
import type { MapView } from './mapView';

export const MapContext = createContext<MapView | null>(null);

export function useMapView(): MapView {
  const view = useContext(MapContext);
  if (!view) throw new Error('There is no map around this component');
  return view;
}

export const useMapUi = <Slice>(slice: (ui: MapUi) => Slice): Slice => useStore(useMapView().ui, slice);
