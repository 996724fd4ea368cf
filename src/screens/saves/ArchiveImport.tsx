/*
 * Asks the player to confirm importing the picked archive, and renders nothing while none is
 * pending. Both answers go to the save transfer functions, since this component holds no state of
 * its own.
 */
import { cancelSaveArchiveImport, confirmSaveArchiveImport } from '../../game/saveTransfer';
import { useGame } from '../../game/useGame';
import { describeArchiveImport } from '../../platform/saveArchive';
import { ConfirmDialog } from '../../ui/ConfirmDialog';

export default function ArchiveImport() {
  const picked = useGame((game) => game.pendingArchiveImport);
  return (
    picked && (
      <ConfirmDialog
        open
        title="导入存档"
        message={describeArchiveImport(picked)}
        confirmText="确认导入"
        onConfirm={confirmSaveArchiveImport}
        onCancel={cancelSaveArchiveImport}
      />
    )
  );
}
