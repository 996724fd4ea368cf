/*
 * Provides the cards, fields and buttons from which the game master's tabs are built. Select,
 * TextField and NumberField keep no state and report each change to their owner. LiveNumber
 * instead holds a draft until it is left, and useStrength keeps the state of three fields and
 * returns both the values and the elements that edit them.
 */
import { useState, type ReactNode } from 'react';
import type { CombatStartOptions } from '../../combat/result/handOver';
import { gameStore } from '../../game/gameStore';
import { useGame } from '../../game/useGame';
import { gmWeaponChoices, type NamedChoice } from '../../gm/battleChoices';
import { parseWholeNumber } from '../../gm/typedNumber';

interface CardProps {
  readonly title: string;
  readonly note?: ReactNode;
  readonly className?: string;
  readonly children: ReactNode;
}

export function Card({ title, note, className = '', children }: CardProps) {
  return (
    <section className={`well ${className}`}>
      <h3>{title}</h3>
      {note && <p className="label">{note}</p>}
      {children}
    </section>
  );
}

/** Disables the controls within it while no game runs. */
export function InGame({ children }: { readonly children: ReactNode }) {
  // A disabled fieldset disables all form controls inside it, so the children needn't check for a
  // running game themselves.
  const isGameActive = useGame((game) => game.isGameActive);
  return (
    <fieldset disabled={!isGameActive}>
      {!isGameActive && <p className="warn">需要进行中的游戏</p>}
      {children}
    </fieldset>
  );
}

/** The result of the last action. */
export const Answer = ({ text }: { readonly text: string }) => text && <output className="good">{text}</output>;

interface ChoiceProps {
  readonly label: string;
  readonly choices: readonly NamedChoice[];
  readonly value: string;
  readonly onChange: (value: string) => void;
}

/**
 * With no choices the select is disabled, as there would be nothing to pick.
 */
export function Select({ label, choices, value, onChange }: ChoiceProps) {
  return (
    <label className="field">
      <span className="label">{label}</span>
      <select value={value} disabled={choices.length === 0} onChange={(event) => onChange(event.target.value)}>
        {choices.map((choice) => (
          <option key={choice.id} value={choice.id}>
            {choice.label}
          </option>
        ))}
      </select>
    </label>
  );
}

interface TextProps {
  readonly label: string;
  readonly value: string;
  readonly onChange: (value: string) => void;
}

export function TextField({ label, value, onChange }: TextProps) {
  return (
    <label className="field">
      <span className="label">{label}</span>
      <input value={value} onChange={(event) => onChange(event.target.value)} />
    </label>
  );
}

/**
 * Works with text, not numbers. The input mode only suggests a numeric keyboard on touch devices,
 * so letters and an empty field can still arrive and the owner has to parse what it gets.
 */
export function NumberField({ label, value, onChange }: TextProps) {
  return (
    <label className="field">
      <span className="label">{label}</span>
      <input inputMode="numeric" value={value} onChange={(event) => onChange(event.target.value)} />
    </label>
  );
}

interface LiveNumberProps {
  readonly label: string;
  readonly value: number;
  /**
   * Receives the raw text, which may be empty or no number. Parsing it is up to the receiver.
   */
  readonly onCommit: (typed: string) => void;
}

/** A number of the running game. What is typed applies when the field loses focus. */
export function LiveNumber({ label, value, onCommit }: LiveNumberProps) {
  // Null means that nothing has been typed, and the live value is shown. An empty string is a
  // draft of its own, which is why the input uses ?? and not ||; otherwise the field couldn't be
  // emptied while typing.
  const [typed, setTyped] = useState<string | null>(null);
  // Runs on blur, and Enter only blurs the field, so an entry is committed once. With a value of
  // 50, typing 60 leaves the game at 50 until the blur hands over "60".
  const commit = () => {
    // Merely passing through the field changes nothing in the game.
    if (typed !== null) onCommit(typed);
    // Dropping the draft makes the field show what the game now holds, even if the typed text was
    // not taken over as it stood.
    setTyped(null);
  };
  return (
    <label className="field">
      <span className="label">{label}</span>
      <input
        inputMode="numeric"
        value={typed ?? String(value)}
        onChange={(event) => setTyped(event.target.value)}
        onBlur={commit}
        onKeyDown={(event) => event.key === 'Enter' && event.currentTarget.blur()}
      />
    </label>
  );
}

interface LaunchProps {
  readonly label: ReactNode;
  readonly note?: ReactNode;
  /**
   * Leaving this out disables the button, which is how callers show a scene that can't be started.
   */
  readonly onClick?: () => void;
}

/** A button that starts a prepared scene. The note tells what to do or look for. */
export function Launch({ label, note, onClick }: LaunchProps) {
  return (
    <button type="button" className="row launch" disabled={!onClick} onClick={onClick}>
      <b>{label}</b>
      {note && <small>{note}</small>}
    </button>
  );
}

/**
 * The ids are strings because a select yields strings; useStrength turns the chosen one back into
 * a number.
 */
const tierChoices: readonly NamedChoice[] = ['0', '1', '2', '3'].map((id) => ({ id, label: `阶段 ${id}` }));

/** The tier, the day and the weapon of test enemies, with the fields to choose them. Several cards have their own. */
export interface Strength {
  readonly tier: number;
  readonly options: Pick<CombatStartOptions, 'forcedDay' | 'forcedEnemyWeaponId'>;
  readonly fields: ReactNode;
}

/**
 * The day as a whole number of at least 1: 3.7 gives 3, and 0.4 gives 1.
 */
const partyDay = (): number => Math.max(1, Math.floor(gameStore.getState().party.day));

/**
 * Each call has its own state, so cards that use it don't influence each other. The caller must
 * render the returned fields, or the values can't be changed.
 */
export function useStrength(anyWeaponLabel: string): Strength {
  const [tier, setTier] = useState('0');
  // Filled once from the party's day. The text doesn't follow the game afterwards, but the
  // fallback for parsing is read anew at each render.
  const [day, setDay] = useState(() => String(partyDay()));
  // Empty stands for the first choice, which names no weapon, and is passed on as undefined.
  const [weaponId, setWeaponId] = useState('');
  return {
    tier: Number(tier),
    options: { forcedDay: parseWholeNumber(day, partyDay(), 1), forcedEnemyWeaponId: weaponId || undefined },
    fields: (
      <>
        <Select label="阶段" choices={tierChoices} value={tier} onChange={setTier} />
        <NumberField label="测试天数" value={day} onChange={setDay} />
        <Select
          label="敌方武器"
          choices={[{ id: '', label: anyWeaponLabel }, ...gmWeaponChoices]}
          value={weaponId}
          onChange={setWeaponId}
        />
      </>
    ),
  };
}
