/** Everything that lies over the map: shades, the information panel, the small map. Reads the game with `useGame`, the view with `useMapView`. */
export function MapHud() {
  return null;
}
