/*
 * Leads through the end of a battle in one or two steps and owns the state both share: the list of
 * loot, the step shown and the selection. The selection is held here and not in the loot view,
 * because `finish` has to read it when it passes the chosen items to `onComplete`.
 */
import { useState } from 'react';
import type { BattleResult } from '../../combat/result/types';
import type { ItemInstance } from '../../data/items/types';
import { onTutorialEvent } from '../../game/tutorialEvents';
import { mergeMaterialStacks } from '../../people/inventory';
import { posters } from '../../ui/posters';
import type { City, Party } from '../../world/types';
import { BattleReport } from './BattleReport';
import { LootChoice } from './LootChoice';
import type { ReviveOffer } from './RevivePanel';
import { useLootChoice } from './useLootChoice';
import './battleResult.css';

interface Props {
  readonly result: BattleResult;
  readonly party: Party;
  readonly cities: readonly City[];
  /** What else follows from this battle. */
  readonly notice?: string;
  readonly finalActionLabel: string;
  readonly skipsLoot: boolean;
  /** Absent when nobody can be rescued. */
  readonly revive?: ReviveOffer;
  /** Absent when the battle can't be repeated. */
  readonly onRetry?: () => void;
  /**
   * Gets an empty list when the battle was not won, the loot is skipped or there was none.
   */
  readonly onComplete: (loot: readonly ItemInstance[]) => void;
}

/** First the report, then the choice of loot. There is no way back from the loot to the report. */
export function BattleResultScreen({ skipsLoot, onComplete, ...props }: Props) {
  const { result, party } = props;
  // Merged once and then kept. The selection refers to items by their index, so a list rebuilt in
  // another order would select the wrong ones.
  const [loot] = useState(() => mergeMaterialStacks(result.lootItems));
  // A result already marked as reported opens directly at the loot.
  const [isLooting, setIsLooting] = useState(result.isReported === true);
  const choice = useLootChoice(loot, party, result);
  const hasSpoils = result.victory && !skipsLoot;
  const lootFollows = hasSpoils && loot.length > 0;
  const finish = () => {
    // Tells the tutorial that the loot step is over. Closing from the report sends no such event.
    if (isLooting) onTutorialEvent('BATTLE_LOOT_COMPLETE');
    onComplete(lootFollows ? choice.chosen : []);
  };
  const showLoot = () => {
    setIsLooting(true);
    onTutorialEvent('BATTLE_RESULT_CONTINUE');
  };
  return (
    <main className="battle-result poster" style={posters}>
      {isLooting ? (
        <LootChoice loot={loot} choice={choice} result={result} onFinish={finish} />
      ) : (
        <BattleReport
          {...props}
          lootFollows={lootFollows}
          tellsSpoils={hasSpoils && !lootFollows}
          onContinue={lootFollows ? showLoot : finish}
        />
      )}
    </main>
  );
}
