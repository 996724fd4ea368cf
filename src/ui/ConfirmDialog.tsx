import { Dialog } from './Dialog';

interface Props {
  readonly open: boolean;
  readonly title?: string;
  readonly message: string;
  readonly confirmText?: string;
  /** Empty when there is nothing to choose: the dialog then has a single button. */
  readonly cancelText?: string;
  /** Cancelling has consequences too, so only its own button does it. */
  readonly mustBeAnswered?: boolean;
  readonly onConfirm: () => void;
  readonly onCancel: () => void;
}

/** Asks before something that costs or can't be undone. It doesn't close itself: both callbacks must see to that. */
export function ConfirmDialog(props: Props) {
  const {
    open,
    title = '确认操作',
    message,
    confirmText = '确认',
    cancelText = '取消',
    mustBeAnswered,
    onConfirm,
    onCancel,
  } = props;
  if (!open) return null;
  return (
    <Dialog title={title} onDismiss={cancelText && !mustBeAnswered ? onCancel : null} className="question">
      <p>{message}</p>
      <div className="answers">
        {cancelText && (
          <button type="button" className="btn" onClick={onCancel}>
            {cancelText}
          </button>
        )}
        <button type="button" className="btn main" onClick={onConfirm}>
          {confirmText}
        </button>
      </div>
    </Dialog>
  );
}
