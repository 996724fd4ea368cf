import './tutorial.css';
import { resetToMainMenu } from '../../game/gameStore';
import { tutorialConfig } from '../../game/tutorialConfig';
import { Dialog } from '../../ui/Dialog';

/** Ends the tutorial with what it has taught, and leads back to the main menu. */
export default function Summary() {
  const { summaryTitle, summaryLines } = tutorialConfig;
  return (
    <Dialog title={summaryTitle} onDismiss={null} className="question lessons">
      <small className="label">教程总结</small>
      {summaryLines.map((line) => (
        <p key={line}>{line}</p>
      ))}
      <div className="answers">
        <button type="button" className="btn main" onClick={resetToMainMenu}>
          返回主菜单
        </button>
      </div>
    </Dialog>
  );
}
