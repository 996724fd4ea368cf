/*
 * Paints sheets of dressed pawns and writes them as PNG files to the workshop's tmp folder.
 * `writeCrowd` rolls outfits from the picture table, while `dress` looks up the names it is given.
 * Both send the paths through `dressed` and paint each outfit twice with `drawPawn`, once large
 * and once at a side of 144. Pawns are painted one after another, so a later one lies over an
 * earlier one where they overlap.
 */
import { mkdirSync, writeFileSync } from 'node:fs';
import { canvasWith, drawPawn, dressed } from './composite';
import { workshop } from './files';
import { rng } from './kit';
import type { PictureTable } from './pictures';
import { rolledFaces } from './pawns/faces';
import { hairstyles } from './pawns/hairstyles';

const COLUMNS = 12;
const folder = 'assets/combat-pawns/three-kingdoms-v1';

/** Random fighters as they come in play: can each be told from the others? Large, then at 72 px. */
export async function writeCrowd(pictures: PictureTable): Promise<void> {
  const random = rng('crowd');
  // All choices draw on the one generator, so an added or moved pick shifts the numbers that every
  // later pick receives.
  const pick = <T>(list: readonly T[]): T => list[Math.floor(random() * list.length)];
  const worn = (part: string) => Object.keys(pictures).filter((path) => path.startsWith(`${folder}/${part}/`));
  const [weapons, armour, helmets, shields] = ['weapons', 'armor', 'helmets', 'shields'].map(worn);
  // These paths are built from names and not looked up. One that has no fit in the table is
  // dropped by `dressed`, and the model keeps his own head.
  const heads = Object.keys(rolledFaces).map((name) => `${folder}/head_neck/tk_head_neck_${name}.png`);
  const hair = Object.keys(hairstyles)
    .slice(0, 12)
    .map((name) => `${folder}/tk_hair_${name}.png`);

  const { canvas, g } = canvasWith(COLUMNS * 150, 2 * 370 + 10);
  for (let i = 0; i < COLUMNS * 2; i++) {
    // The first twelve go unarmoured in the upper row, the next twelve are armed in the lower one.
    const isArmed = i >= COLUMNS;
    const paths = [pick(heads), pick(hair)];
    if (isArmed)
      paths.push(
        pick(armour),
        pick(weapons),
        ...(random() < 0.5 ? [pick(helmets)] : []),
        ...(random() < 0.5 ? [pick(shields)] : []),
      );
    const layers = dressed(paths, pictures);
    const x = (i % COLUMNS) * 150 + 75;
    const y = isArmed ? 370 : 0;
    await drawPawn(g, layers, x, y + 150, 420);
    await drawPawn(g, layers, x, y + 330, 144);
  }
  mkdirSync(`${workshop}/tmp`, { recursive: true });
  writeFileSync(`${workshop}/tmp/crowd.png`, canvas.toBuffer('image/png'));
  console.log('workshop/tmp/crowd.png');
}

/** Fighters who wear exactly what is named: 'a_leather+h_bronze+w_sword_1'. */
export async function dress(outfits: string[], pictures: PictureTable): Promise<void> {
  const { canvas, g } = canvasWith(outfits.length * 420, 560);
  for (const [i, outfit] of outfits.entries()) {
    // A name is matched against the end of the path, so it needs no folder. A name that matches
    // nothing adds no layer and raises no error; one found in several folders adds them all.
    const paths = outfit
      .split('+')
      .flatMap((name) => Object.keys(pictures).filter((path) => path.endsWith(`/${name}.png`) && pictures[path].sprite));
    await drawPawn(g, dressed(paths, pictures), i * 420 + 170, 340, 900);
    await drawPawn(g, dressed(paths, pictures), i * 420 + 370, 480, 144);
  }
  mkdirSync(`${workshop}/tmp`, { recursive: true });
  writeFileSync(`${workshop}/tmp/dressed.png`, canvas.toBuffer('image/png'));
  console.log('workshop/tmp/dressed.png');
}
