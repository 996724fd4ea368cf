import { Dialog } from '../../ui/Dialog';
import { contact } from './contact';

export function ContactDialog({ onClose }: { readonly onClose: () => void }) {
  return (
    <Dialog title="联系开发者" onDismiss={onClose} className="question">
      <p>烽烟列阵，共话za</p>
      <dl className="tally">
        <div>
          <dt>官方交流群</dt>
          <dd>{contact.groupNumber}</dd>
        </div>
        <div>
          <dt>社区账号</dt>
          <dd>{contact.account}</dd>
        </div>
      </dl>
      <div className="answers">
        <button type="button" className="btn" onClick={onClose}>
          返回
        </button>
      </div>
    </Dialog>
  );
}
