import { useBattleLog } from '../useBattle';

export function LogPanel() {
  const log = useBattleLog();
  return (
    <div className="panel" style={{ fontSize: 11 }}>
      {log.slice(0, 6).map(({ id, text }) => (
        <div key={id}>{text}</div>
      ))}
    </div>
  );
}
