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

/** The generated world, or the reason why that failed. */
interface Outcome {
  /** The layout and the revision for which it was made. */
  readonly wish: string;
  readonly map?: PreviewWorld;
  readonly error?: string;
  /** A random number for picking a city when the chosen one doesn't suit the origin. It is kept, so that the pick stays the same. */
  readonly lot: number;
}

/** Generates a world for each layout, and another one when the player asks for it. It is kept while he visits other steps. */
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

/** Waits until the page shows that the world is being generated, because that blocks the page. */
async function generateWhenPainted(layout: WorldLayoutId, signal: AbortSignal): Promise<PreviewWorld> {
  await waitTwoFrames(signal);
  return generatePreviewWorld(layout);
}
