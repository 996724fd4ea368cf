/*
 * Lists the saves and lets the player save or load, depending on `saveDialogMode`. The list is
 * read on opening and at each focus of the window. Every save or load goes through `run`, which
 * blocks further presses and closes the panel on success. A filled slot is overwritten only after
 * a confirmation, whether it was known to be filled or turns out so just before saving.
 */
import { useEffect, useState } from 'react';
import { twoDigits } from '../../data/texts';
import { loadAutoSave, loadFromSlot } from '../../game/loading';
import { saveToSlot } from '../../game/saving';
import { canTransferSaves, exportSaveArchiveToFile, pickSaveArchiveToImport } from '../../game/saveTransfer';
import { closeSaveDialog } from '../../game/systemMenu';
import { useGame } from '../../game/useGame';
import { manualSlots, namelessLeader, type SaveSlotMeta } from '../../platform/saveSlots';
import { listSlotMetas, readAutoSaveMeta } from '../../platform/saveStorage';
import { ConfirmDialog } from '../../ui/ConfirmDialog';
import { Dialog } from '../../ui/Dialog';
import { formatSaveSlotLabel, formatSaveTimestamp } from './saveTexts';
import './saves.css';

interface Saves {
  /**
   * Indexed by slot number, with null for an empty slot.
   */
  readonly slots: readonly (SaveSlotMeta | null)[];
  readonly auto: SaveSlotMeta | null;
}

/**
 * Returns a failure as a value, so callers need no catch. Promise.all rejects as soon as one read
 * fails, so the slots and the auto save are either both known or both unreadable.
 */
async function listSaves(): Promise<Saves | 'unreadable'> {
  try {
    const [slots, auto] = await Promise.all([listSlotMetas(), readAutoSaveMeta()]);
    return { slots, auto };
  } catch (error) {
    console.warn('读取存档列表失败', error);
    return 'unreadable';
  }
}

/** The player's three slots and the auto save. Until they are listed, saving is disabled, because it could overwrite one unseen. */
export default function SaveSlotPanel() {
  const isSaving = useGame(({ saveDialogMode }) => saveDialogMode) === 'SAVE';
  // Undefined until the first listing ends, which is why the alert appears only for 'unreadable'.
  const [saves, setSaves] = useState<Saves | 'unreadable'>();
  const [isBusy, setIsBusy] = useState(false);
  // Also tells whether the question is open. It must be compared with undefined, because slot 0 is
  // falsy.
  const [slotToOverwrite, setSlotToOverwrite] = useState<number>();

  useEffect(() => {
    // another window of the game may have saved while this one had no focus
    const list = () => void listSaves().then(setSaves);
    // Lists at once too, as the window usually has the focus already when the panel opens.
    list();
    window.addEventListener('focus', list);
    return () => window.removeEventListener('focus', list);
  }, []);

  /** An action that fails has told the reason itself. The panel then stays open for another try. */
  const run = async (action: () => Promise<boolean>): Promise<void> => {
    if (isBusy) return;
    setIsBusy(true);
    // The action has to resolve with false when it fails: a rejection would skip the next line and
    // leave the panel busy.
    const isDone = await action();
    setIsBusy(false);
    if (isDone) closeSaveDialog();
  };
  // Saves without looking at the slot again, so it belongs after the player's confirmation.
  const save = (slot: number) => run(() => saveToSlot(slot));
  /** Another window may have filled the slot since it was listed as empty: the player is then asked first. */
  const saveUnlessTaken = async (slot: number): Promise<boolean> => {
    const now = await listSaves();
    setSaves(now);
    // Without a readable list the slot might be filled, so nothing is written. The alert then
    // tells the player.
    if (now === 'unreadable') return false;
    if (!now.slots[slot]) return saveToSlot(slot);
    // Opens the question. The false that follows makes `run` keep the panel open for it and end
    // the busy state.
    setSlotToOverwrite(slot);
    return false;
  };
  const press = (slot: number, meta: Listed): void => {
    // A slot known to be filled is asked about directly. One listed as empty is first listed
    // again, and loading needs neither.
    if (isSaving && meta) setSlotToOverwrite(slot);
    else void run(() => (isSaving ? saveUnlessTaken(slot) : loadFromSlot(slot)));
  };

  // Merges "not listed yet" and "unreadable" into undefined, so that both disable the slots and
  // show dots instead of calling them empty.
  const listed = saves === 'unreadable' ? undefined : saves;
  return (
    <Dialog
      title={isSaving ? '存档简牍' : '读取简牍'}
      className="saves"
      testId="save-load-panel"
      onDismiss={closeSaveDialog}
      actions={
        <>
          {canTransferSaves() && <TransferButton isSaving={isSaving} />}
          <button type="button" className="btn quiet" onClick={closeSaveDialog}>
            退出
          </button>
        </>
      }
    >
      {saves === 'unreadable' && <p role="alert">存档暂时无法读取，请稍后重新打开。</p>}
      <AutoSave meta={listed?.auto} isSaving={isSaving} isBusy={isBusy} onLoad={() => run(loadAutoSave)} />
      <div className="slots">
        {manualSlots.map((slot) => {
          const meta = listed?.slots[slot];
          // An empty slot can be pressed for saving but not for loading. Before the list is there,
          // neither is possible.
          const isDisabled = isBusy || !listed || (!isSaving && !meta);
          return <Slot key={slot} slot={slot} meta={meta} isSaving={isSaving} isDisabled={isDisabled} onPress={press} />;
        })}
      </div>
      <ConfirmDialog
        open={slotToOverwrite !== undefined}
        title="覆盖存档"
        message="此栏位已有存档，确定覆盖？"
        confirmText="确认覆盖"
        onConfirm={() => {
          // Closes the question first. `slotToOverwrite` still holds the number on the next line,
          // since a state change reaches only the next render.
          setSlotToOverwrite(undefined);
          void save(slotToOverwrite!);
        }}
        onCancel={() => setSlotToOverwrite(undefined)}
      />
    </Dialog>
  );
}

/**
 * Exports in save mode and imports in load mode. It follows the store's own busy flag, apart from
 * the panel's `isBusy`.
 */
function TransferButton({ isSaving }: { readonly isSaving: boolean }) {
  const isBusy = useGame((game) => game.saveTransferBusy);
  // Matters for exporting only: importing is possible without any save.
  const hasSaveData = useGame((game) => game.hasSaveData);
  return (
    <button
      type="button"
      className="btn quiet"
      data-testid={isSaving ? 'save-load-panel-export-save' : 'save-load-panel-import-save'}
      disabled={isBusy || (isSaving && !hasSaveData)}
      onClick={isSaving ? exportSaveArchiveToFile : pickSaveArchiveToImport}
    >
      {isSaving ? '导出存档' : '导入存档'}
    </button>
  );
}

/** Null for an empty slot, undefined while it isn't known yet. */
type Listed = SaveSlotMeta | null | undefined;

interface SlotProps {
  readonly slot: number;
  readonly meta: Listed;
  readonly isSaving: boolean;
  readonly isDisabled: boolean;
  readonly onPress: (slot: number, meta: Listed) => void;
}

/**
 * Slots count from 0 but are shown from 1, so slot 0 gets the number made from 1. A null `meta`
 * reads as an empty slot, an undefined one as dots.
 */
function Slot({ slot, meta, isSaving, isDisabled, onPress }: SlotProps) {
  return (
    <button type="button" className="save" disabled={isDisabled} onClick={() => onPress(slot, meta)}>
      <span className="number">{twoDigits(slot + 1)}</span>
      {meta ? (
        <>
          <strong className="name">{meta.leaderName || namelessLeader}</strong>
          <span className="facts">
            <span>第{Math.floor(meta.day)}天</span>
            <span>金 {meta.gold}</span>
            <span>众 {meta.mercCount}人</span>
          </span>
          <Origin meta={meta} />
        </>
      ) : (
        <>
          <strong className="name">{meta === null ? '空栏位' : '……'}</strong>
          {isSaving && meta === null && <span className="label">点击此处保存当前进度</span>}
        </>
      )}
    </button>
  );
}

/**
 * A save without `appVersion` is shown with an unknown version.
 */
const Origin = ({ meta }: { readonly meta: SaveSlotMeta }) => (
  <span className="origin label">
    <time>{formatSaveTimestamp(meta.timestamp)}</time>
    <span>版本 {meta.appVersion ?? '未知'}</span>
  </span>
);

interface AutoSaveProps {
  readonly meta: Listed;
  readonly isSaving: boolean;
  readonly isBusy: boolean;
  readonly onLoad: () => void;
}

/**
 * Can be pressed only for loading. In save mode it has no click handler and is marked with
 * aria-disabled, while the real disabled attribute is set only when the panel is busy.
 */
function AutoSave({ meta, isSaving, isBusy, onLoad }: AutoSaveProps) {
  // In save mode the text is the same with or without an auto save. The mark stays hidden until
  // `meta` is known.
  const state = isSaving ? '自动覆盖' : meta ? '可读档' : '无数据';
  const nothing = meta === null ? '暂无自动存档。' : '……';
  return (
    <button
      type="button"
      className="save auto"
      title={isSaving ? '自动存档会在战斗与定时触发' : undefined}
      aria-disabled={isSaving}
      disabled={isBusy || (!isSaving && !meta)}
      onClick={isSaving ? undefined : onLoad}
    >
      <strong className="name">
        自动存档 <span className="badge">AUTO</span>
      </strong>
      <span className="facts">{meta ? formatSaveSlotLabel(meta) : nothing}</span>
      {meta !== undefined && <span className="state mark">{state}</span>}
      {meta && <Origin meta={meta} />}
    </button>
  );
}
