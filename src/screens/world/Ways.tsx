interface Props {
  readonly canLeave: boolean;
  readonly leave: string;
  readonly attack: string;
  readonly onAttack: () => void;
  readonly onLeave: () => void;
}

/** The buttons of an encounter: to attack and, if that is possible, to leave. */
export const Ways = ({ canLeave, leave, attack, onAttack, onLeave }: Props) => (
  <div className="answers sudden">
    {canLeave && (
      <button type="button" className="btn" onClick={onLeave}>
        {leave}
      </button>
    )}
    <button type="button" className="btn main" onClick={onAttack}>
      {attack}
    </button>
  </div>
);
