import './smithy.css';
import { Activity, useState } from 'react';
import { Tabs } from '../../../ui/Tabs';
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
  /** The item for which the player has come here. */
  readonly initialReforgeItemId: string | null;
}

/** The smithy's four tabs. Each keeps its choices and results until the player leaves. */
export function SmithyPanel({ initialReforgeItemId }: Props) {
  const [activeId, setActiveId] = useState<(typeof tabs)[number]['id']>(initialReforgeItemId ? 'REFORGE' : 'FORGE');
  return (
    <div className="panes smithy">
      <Tabs tabs={tabs} chosen={activeId} onChoose={setActiveId} />
      {tabs.map(({ id, Tab }) => (
        <Activity key={id} mode={id === activeId ? 'visible' : 'hidden'}>
          <Tab initialReforgeItemId={initialReforgeItemId} />
        </Activity>
      ))}
    </div>
  );
}
