import { collectCombatAssets, preloadImages } from '../../combat/field/combatAssets';
import { prepareCombatState } from '../../combat/field/prepareCombatState';
import { getUnitAbilities } from '../../combat/rules/unitAbilities';
import type { CombatState } from '../../combat/types';
import { combatActionIcons } from '../../data/actionIcons';
import { isPackageFile } from '../../data/packageFiles';
import { remembered } from '../../data/remember';
import { statusIconPaths } from '../../data/statusIcons';
import { waitTwoFrames } from '../../platform/frames';
import { cliffFaceConfigs } from '../board/cliffFaces';
import { fenceVisuals } from '../board/fences';
import { combatLoadingConfig as config } from '../combatLoading';
import { netPictures } from '../effects/netMotion';
import { combatTextSettings } from '../effects/textGroups';
import { createGround, type Ground } from '../ground/ground';
import { loadImage, Pictures, waitForCombatImage } from '../pictures';
import { buildPawnLayers, type PawnLayer } from '../units/pawnLayers';
import { figurePainting, paintingKey, paintPawn } from '../units/pawnPaintings';

/* What must be there before a battle is shown. Each step leaves the page time to paint the loading screen. */

export interface PreparedBattle {
  readonly state: CombatState;
  readonly pictures: Pictures;
  /** The worker has already begun to paint it. */
  readonly ground: Ground;
}

export interface LoadingProgress {
  readonly completed: number;
  readonly total: number;
}

export type Stage = 'TERRAIN' | 'ASSETS' | 'PAWNS' | 'FIRST_FRAME' | 'MOUNTED_IMAGES';

export interface LoadingReport {
  readonly signal: AbortSignal;
  readonly onStage: (stage: Stage) => void;
  readonly onProgress: (progress: LoadingProgress) => void;
}

/** A second attempt at loading gets the same land. */
const prepareOnce = remembered((state: CombatState) => prepareCombatState(state));

export async function loadBattle(given: CombatState, report: LoadingReport): Promise<PreparedBattle> {
  const { signal, onStage, onProgress } = report;
  await waitTwoFrames(signal);
  const state = prepareOnce(given);
  const assets = collectCombatAssets(state, {
    cliffFaces: cliffFaceConfigs,
    statusIcons: [...statusIconPaths.values()],
    pawnLayers: (unit) => buildPawnLayers(unit).map(({ assetPath }) => assetPath),
  });
  // one that came late would have the board drawn again, and the whole ground with it
  const urls = [...new Set([...assets.urls, ...fencePictures(state), ...netPictures, combatTextSettings.inkAsset])];
  const pawns = distinctPawns(state);
  const total = urls.length + pawns.length;
  const pictures = new Pictures();
  const load = async (paths: readonly string[], before: number): Promise<void> => {
    const report = (completed: number): void => onProgress({ completed: before + completed, total });
    pictures.add(await preloadImages(paths, signal, config.concurrency, report, loadImage));
  };

  onStage('ASSETS');
  const fonts = preloadFonts(state);
  await load(assets.grounds, 0);
  const ground = beginGround(state, pictures, signal);
  const others = urls.filter((path) => !assets.grounds.includes(path));
  await Promise.all([load(others, assets.grounds.length), fonts]);

  // not awaited: these buttons show on the player's turn, and an enemy may act first
  void Promise.allSettled(orderPictures(state).map((path) => loadImage(path, signal)));

  onStage('PAWNS');
  let completed = urls.length;
  for (const layers of pawns) {
    signal.throwIfAborted();
    // the page can go on while each is encoded
    await paintPawn(layers, figurePainting(layers));
    onProgress({ completed: ++completed, total });
  }
  await waitTwoFrames(signal);
  return { state, pictures, ground };
}

/** Painting the ground takes longest: the worker begins as soon as its textures are there. */
function beginGround(state: CombatState, pictures: Pictures, signal: AbortSignal): Ground {
  const ground = createGround(pictures);
  signal.addEventListener('abort', () => ground.dispose(), { once: true });
  ground.fit(state);
  ground.beginFrame(0);
  ground.compose();
  return ground;
}

/** For after the first frame: waits until the pictures in the screen's own elements are decoded, too. */
export async function waitForMountedImages(scene: HTMLElement, signal: AbortSignal): Promise<void> {
  await waitTwoFrames(signal);
  const images = [...scene.querySelectorAll<HTMLImageElement>('img[src]')];
  const results = await Promise.allSettled(images.map((image) => waitForCombatImage(image, signal)));
  signal.throwIfAborted();
  for (const result of results) if (result.status === 'rejected') console.warn('[CombatLoading] Picture left out', result.reason);
  await waitTwoFrames(signal);
}

/** The icons on the order buttons of the player's units. */
function orderPictures({ units }: CombatState): readonly string[] {
  const abilities = units.filter(({ team }) => team === 'PLAYER').flatMap(getUnitAbilities);
  return [...new Set([...combatActionIcons.values(), ...abilities.map(({ icon }) => icon)])].filter(isPackageFile);
}

const fencePictures = ({ terrainGrid }: CombatState): readonly string[] =>
  terrainGrid ? [...fenceVisuals(terrainGrid).values()].map(({ assetPath }) => assetPath) : [];

/** One entry for all units that look the same. */
function distinctPawns({ units }: CombatState): (readonly PawnLayer[])[] {
  const byKey = new Map<string, readonly PawnLayer[]>();
  for (const unit of units) {
    const layers = buildPawnLayers(unit);
    byKey.set(paintingKey(layers, figurePainting(layers)), layers);
  }
  return [...byKey.values()];
}

/** The letters of the log and of the texts over the board. A font that takes too long comes later. */
async function preloadFonts({ units }: CombatState): Promise<void> {
  const names = units.flatMap(({ name, equipment }) => [name, ...Object.values(equipment).map((item) => item?.name ?? '')]);
  const letters = [...new Set(config.fontPreloadSampleText + names.join(''))].join('');
  const faces = config.fontDescriptors
    .split(';')
    .map((face) => face.trim())
    .filter((face) => face !== '');
  const loaded = Promise.allSettled(faces.map((face) => document.fonts.load(face, letters)));
  await Promise.race([loaded, new Promise((resolve) => setTimeout(resolve, config.fontPreloadTimeoutMs))]);
}
