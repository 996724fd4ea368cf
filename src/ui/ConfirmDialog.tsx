import { Dialog } from './Dialog';

interface Props {
  readonly open: boolean;
  readonly title?: string;
  readonly message: string;
  readonly confirmText?: string;
  readonly cancelText?: string;
  readonly onConfirm: () => void;
  readonly onCancel: () => void;
}

/** The question before what costs something or can't be undone. It never closes itself: its owner does, in both answers. */
export function ConfirmDialog(props: Props) {
  const { open, title = '确认操作', message, confirmText = '确认', cancelText = '取消', onConfirm, onCancel } = props;
  if (!open) return null;
  return (
    <Dialog title={title} onDismiss={onCancel} className="question">
      <p>{message}</p>
      <div className="answers">
        <button type="button" className="btn" onClick={onCancel}>
          {cancelText}
        </button>
        <button type="button" className="btn main" onClick={onConfirm}>
          {confirmText}
        </button>
      </div>
    </Dialog>
  );
}
