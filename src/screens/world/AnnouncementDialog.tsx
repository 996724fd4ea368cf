import { closeAnnouncement } from '../../game/worldNews';
import { useGame } from '../../game/useGame';
import { Dialog } from '../../ui/Dialog';
import './world.css';

/** Important news. Time stands still until the player has closed it. */
export default function AnnouncementDialog() {
  const announcement = useGame(({ announcements }) => announcements[0]);
  if (!announcement) return null;
  const { title, description, effectSummary, hint } = announcement;
  const crisis = 'crisisType' in announcement ? announcement.crisisType : undefined;
  // the key makes each one a new dialog, so that a press that closes one can't close the next as well
  return (
    <Dialog
      key={title}
      title={title}
      onDismiss={null}
      className="announcement"
      testId={crisis ? 'crisis-announcement' : 'campaign-announcement'}
    >
      <div className="tidings" data-crisis={crisis}>
        <p>{description}</p>
        {effectSummary && <p className="effect">影响：{effectSummary}</p>}
        {hint && <p className="label">提示：{hint}</p>}
      </div>
      <div className="answers sudden">
        <button type="button" className="btn main" onClick={closeAnnouncement}>
          知道了
        </button>
      </div>
    </Dialog>
  );
}
