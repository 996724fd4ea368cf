import { useEffect, useState } from 'react';
import { pickWithRng } from '../../data/random';
import { errorMessageOr } from '../../platform/errorMessage';
import { waitTwoFrames } from '../../platform/frames';
import type { Origin } from '../../world/gen/origins';
import {
  eligibleStartCities,
  generatePreviewWorld,
  pickStartCity,
  worldLayouts,
  type WorldSetupSelection,
} from '../../world/gen/worldLayouts';
import type { City, PreviewWorld, WorldLayoutId } from '../../world/types';

export interface WorldSetup {
  readonly layout: WorldLayoutId;
  readonly chooseLayout: (layout: WorldLayoutId) => void;
  readonly map: PreviewWorld | undefined;
  readonly isLoading: boolean;
  readonly error: string | undefined;
  readonly eligibleCities: readonly City[];
  readonly startCity: City | undefined;
  readonly chooseCity: (cityId: string) => void;
  readonly chooseAnyCity: () => void;
  readonly regenerate: () => void;
  /** The world that will be played, once there is one. */
  readonly selection: WorldSetupSelection | null;
}

/** What came of the wish for a world. */
interface Outcome {
  readonly wish: string;
  readonly map?: PreviewWorld;
  readonly error?: string;
  /** Draws the city where the chosen one won't do: the same each time it is asked. */
  readonly lot: number;
}

/** Another world for each layout and each wish for another one. It stays while other steps are looked at. */
export function useWorldSetup(origin: Origin | null, isActive: boolean): WorldSetup {
  const [layout, chooseLayout] = useState(worldLayouts[0]!.id);
  const [revision, setRevision] = useState(0);
  const [outcome, setOutcome] = useState<Outcome>();
  const [cityId, chooseCity] = useState<string>();
  const wish = `${layout} ${revision}`;
  const { map, error, lot = 0 }: Partial<Outcome> = outcome?.wish === wish ? outcome : {};
  const isLoading = isActive && !map && error === undefined;

  useEffect(() => {
    if (!isLoading || !origin) return undefined;
    const leaving = new AbortController();
    generateWhenPainted(layout, leaving.signal).then(
      (next) => {
        setOutcome({ wish, map: next, lot: Math.random() });
        chooseCity((before) => pickStartCity(origin, next, before)?.id);
      },
      (reason) => {
        if (!leaving.signal.aborted) setOutcome({ wish, error: errorMessageOr(reason, '地图生成失败，请重新生成。'), lot: 0 });
      },
    );
    return () => leaving.abort();
  }, [isLoading, layout, wish, origin]);

  const eligibleCities = origin && map ? eligibleStartCities(origin, map) : [];
  const startCity = (origin && map && pickStartCity(origin, map, cityId, () => lot)) ?? undefined;
  return {
    layout,
    chooseLayout,
    map,
    isLoading,
    error,
    eligibleCities,
    startCity,
    chooseCity,
    chooseAnyCity: () => {
      const others = eligibleCities.filter((city) => city !== startCity);
      if (others.length > 0) chooseCity(pickWithRng(others, Math.random)!.id);
    },
    regenerate: () => setRevision(revision + 1),
    selection: map && startCity ? { map, startCityId: startCity.id } : null,
  };
}

/** The page says first that it takes a moment: generating a world holds it up. */
async function generateWhenPainted(layout: WorldLayoutId, signal: AbortSignal): Promise<PreviewWorld> {
  await waitTwoFrames(signal);
  return generatePreviewWorld(layout);
}
