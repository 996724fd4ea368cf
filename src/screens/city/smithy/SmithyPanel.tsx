import './smithy.css';
import { Activity, useState } from 'react';
import { ForgeTab } from './ForgeTab';
import { RefineTab } from './RefineTab';
import { ReforgeTab } from './ReforgeTab';
import { SalvageTab } from './SalvageTab';

const tabs = [
  { id: 'FORGE', label: '锻造', Tab: ForgeTab },
  { id: 'REFORGE', label: '重铸', Tab: ReforgeTab },
  { id: 'REFINE', label: '熔炼', Tab: RefineTab },
  { id: 'SALVAGE', label: '分解', Tab: SalvageTab },
] as const;

interface Props {
  /** A piece that the player came here with. */
  readonly initialReforgeItemId: string | null;
}

/** Four trades under one roof. Each keeps what was chosen and made in it until the player leaves. */
export function SmithyPanel({ initialReforgeItemId }: Props) {
  const [activeId, setActiveId] = useState<string>(initialReforgeItemId ? 'REFORGE' : 'FORGE');
  return (
    <div className="panes smithy">
      <div className="tabs" role="tablist">
        {tabs.map(({ id, label }) => (
          <button
            key={id}
            type="button"
            role="tab"
            className="tab"
            aria-selected={id === activeId}
            onClick={() => setActiveId(id)}
          >
            {label}
          </button>
        ))}
      </div>
      {tabs.map(({ id, Tab }) => (
        <Activity key={id} mode={id === activeId ? 'visible' : 'hidden'}>
          <Tab initialReforgeItemId={initialReforgeItemId} />
        </Activity>
      ))}
    </div>
  );
}
