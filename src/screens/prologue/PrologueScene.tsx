/*
 * Shows the prologue and enters ORIGIN_SELECT when it ends or is skipped.
 */
import { enterScene } from '../../game/gameStore';
import { Prologue } from './Prologue';

export default function PrologueScene() {
  return <Prologue onComplete={() => enterScene('ORIGIN_SELECT')} />;
}
