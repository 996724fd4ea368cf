/*
 * Shows the group number and the account from the contact settings in a dialog; dismissing it and
 * pressing its button both call onClose, and the owner then has to remove it.
 */
import { Dialog } from '../../ui/Dialog';
import { contact } from './contact';
import { Tally } from '../../ui/Tally';

export function ContactDialog({ onClose }: { readonly onClose: () => void }) {
  return (
    <Dialog title="联系开发者" onDismiss={onClose} className="question">
      <p>烽烟列阵，共话za</p>
      <Tally
        rows={[
          ['官方交流群', contact.groupNumber],
          ['社区账号', contact.account],
        ]}
      />
      <div className="answers">
        <button type="button" className="btn" onClick={onClose}>
          返回
        </button>
      </div>
    </Dialog>
  );
}
