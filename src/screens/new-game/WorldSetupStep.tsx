/*
 * Sets the layout, the start city and the map itself beside a preview. It keeps no state: the
 * preview and the controls read the same `world` and change it through its functions. Going on
 * needs `world.selection` and calls `gather`, whereas the way back is a plain `goTo`.
 */
import { nationDisplayName } from '../../world/sim/nationTable';
import { worldLayouts } from '../../world/gen/worldLayouts';
import type { StepProps } from './useNewGame';
import type { WorldSetup } from './useWorldSetup';
import { Way, Ways } from './Ways';
import { WorldSetupPreview } from './WorldSetupPreview';

/** The player chooses the world's layout, and the city where the band begins. */
export function WorldSetupStep({ choices: { world, goTo, gather } }: StepProps) {
  const { layout, chooseLayout, isLoading, regenerate } = world;
  return (
    <>
      <section className="step world-setup" data-testid="world-setup-screen" aria-label="地图设置">
        <WorldSetupPreview {...world} />
        <div className="panel scroll controls">
          <h2 className="label">地图方位</h2>
          <div className="pair">
            {worldLayouts.map(({ id, label }) => (
              <button
                key={id}
                type="button"
                className="chip"
                data-testid={`world-setup-layout-${id}`}
                aria-pressed={id === layout}
                onClick={() => chooseLayout(id)}
              >
                {label}
              </button>
            ))}
          </div>
          <p className="label">{worldLayouts.find(({ id }) => id === layout)?.description}</p>
          <StartCity world={world} />
          <button type="button" className="btn" data-testid="world-setup-regenerate" disabled={isLoading} onClick={regenerate}>
            换一张
          </button>
        </div>
      </section>
      <Ways>
        <Way testId="world-setup-back" onClick={() => goTo('DIFFICULTY')}>
          返回难度
        </Way>
        <Way isOn testId="world-setup-continue" disabled={!world.selection} onClick={gather}>
          继续：确认开局阵容
        </Way>
      </Ways>
    </>
  );
}

function StartCity({ world }: { readonly world: WorldSetup }) {
  // While there is no start city, the select shows a disabled placeholder. That option is left out
  // once a city is chosen, so the player can change the city but not return to none. The notice
  // about a map without cities needs a map and no error, so it stays away after a failure.
  const { map, isLoading, error, eligibleCities, startCity, chooseCity, chooseAnyCity } = world;
  // Closes both ways to choose a city, the list and the random button. The button for another map
  // is closed only by `isLoading`, so the player can still get out of an error or a map without
  // eligible cities.
  const isClosed = isLoading || error !== undefined || eligibleCities.length === 0;
  // The placeholder's text. Loading is tested first, so it wins even if `eligibleCities` still has
  // entries; after that, three cities give the request to choose one, and none gives the last
  // text.
  const missing = isLoading ? '生成地图中…' : eligibleCities.length > 0 ? '请选择落脚城邑' : '暂无可落脚城邑';
  return (
    <>
      <label>
        <span className="label">落脚城邑</span>
        <select
          data-testid="world-setup-start-city"
          value={startCity?.id ?? ''}
          disabled={isClosed}
          onChange={(event) => chooseCity(event.target.value)}
        >
          {!startCity && (
            <option value="" disabled>
              {missing}
            </option>
          )}
          {eligibleCities.map(({ id, faction, name }) => (
            <option key={id} value={id}>
              {nationDisplayName(faction)} · {name}
            </option>
          ))}
        </select>
      </label>
      {map && !error && eligibleCities.length === 0 && <p role="status">这张地图暂无可落脚城邑，请换一张。</p>}
      <button type="button" className="btn" data-testid="world-setup-random-start" disabled={isClosed} onClick={chooseAnyCity}>
        随机落脚
      </button>
    </>
  );
}
