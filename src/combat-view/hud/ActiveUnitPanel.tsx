import { useActiveUnit } from '../useBattle';

export function ActiveUnitPanel() {
  const unit = useActiveUnit();
  if (!unit) return null;
  return (
    <div className="panel">
      {unit.name} · 生命 {unit.hp}/{unit.maxHp} · 行动点 {unit.currentAP} · 疲劳 {unit.fatigue}/{unit.maxFatigue}
    </div>
  );
}
