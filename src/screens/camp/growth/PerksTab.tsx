/*
 * Shows perks on two pages, one for the public tiers and one for the member's background, and
 * opens a dialog for the perk that is pressed. The page is kept in the camp state, while the
 * opened perk is local to the tab and is dropped when the page turns or the perks are reset.
 * Buttons and dialog ask getPerkQuote on each render instead of passing a quote along, so they
 * follow the member as he is now. Learning goes through attempt, the two resets through calls that
 * answer with a text for a toast.
 */
import { useState, type CSSProperties } from 'react';
import {
  getPerkQuote,
  learnPerk,
  listBackgroundPerks,
  publicPerkTiers,
  type BackgroundPerk,
  type BackgroundPerkSection,
} from '../../../camp/levelUps';
import type { Perk } from '../../../data/perks';
import { uiConfig } from '../../../data/uiConfig';
import { onUseFreePerkReset, onUsePerkResetAd } from '../../../game/placements';
import { askPlayer } from '../../../game/questions';
import { useAdStatus } from '../../../game/useAdStatus';
import type { Mercenary } from '../../../people/types';
import { Dialog } from '../../../ui/Dialog';
import { IconGlyph } from '../../../ui/IconGlyph';
import { attempt, show, useCamp, useMember } from '../campState';
import { leftToday, tell } from './favours';
import { GrowthChoice } from './GrowthChoice';
import { MealPreparation } from './MealPreparation';

const ui = uiConfig;
/**
 * The configured sizes are handed to the stylesheet as custom properties, which CSSProperties does
 * not list, hence the cast. The label size takes the larger of two lengths: a setting of 12
 * becomes max(12px, 0.75rem), so it grows with the root font size but does not fall below 12px.
 */
const look = {
  '--columns-split': ui.squadPerkColumnsSplit,
  '--columns-expanded': ui.squadPerkColumnsExpanded,
  '--background-columns': ui.squadPerkBackgroundColumns,
  '--cell-min': `${ui.squadPerkCellMinWidthPx}px`,
  '--touch-min': `${ui.squadPerkTouchMinPx}px`,
  // grows with all other letters
  '--label-size': `max(${ui.squadPerkLabelFontSizePx}px, ${ui.squadPerkLabelFontSizePx / 16}rem)`,
  '--gap-x': `${ui.squadPerkGridGapXPx}px`,
  '--gap-y': `${ui.squadPerkGridGapYPx}px`,
  '--tier-gap': `${ui.squadPerkTierGapPx}px`,
  '--background-gap': `${ui.squadPerkBackgroundIconGapPx}px`,
  '--padding': `${ui.squadPerkPanelPaddingPx}px`,
} as CSSProperties;

interface Opened {
  readonly perk: Perk;
  /** Only for perks of a background. */
  readonly place?: BackgroundPerk;
}

/** The perks that a member has learned or can learn. */
export function PerksTab() {
  const member = useMember();
  const page = useCamp((camp) => camp.perkPage);
  const [opened, setOpened] = useState<Opened | null>(null);
  // The dialog is closed as well, since its perk would otherwise stay open over a page that does
  // not contain it.
  const turnTo = (perkPage: typeof page) => {
    setOpened(null);
    show({ perkPage });
  };
  return (
    <div className="perks" style={look}>
      <header className="tools">
        <span className="chips">
          <button type="button" className="chip" aria-pressed={page === 'PUBLIC'} onClick={() => turnTo('PUBLIC')}>
            公共
          </button>
          <button type="button" className="chip" aria-pressed={page === 'BACKGROUND'} onClick={() => turnTo('BACKGROUND')}>
            出身
          </button>
        </span>
        {member && (
          <>
            <span className="points">
              可用 <b className="num">{member.perkPoints}</b>
            </span>
            <Resets member={member} onReset={() => setOpened(null)} />
          </>
        )}
      </header>
      {/* the key makes each page begin at its top */}
      <div className="perk-list scroll" key={page}>
        {page === 'PUBLIC' && <PublicPerks member={member} onOpen={setOpened} />}
        {page === 'BACKGROUND' && member && (
          <>
            {listBackgroundPerks(member).map((section) => (
              <BackgroundLine key={section.id} section={section} member={member} onOpen={setOpened} />
            ))}
            <GrowthChoice member={member} />
            <MealPreparation member={member} />
          </>
        )}
      </div>
      <Footer member={member} />
      {opened && <PerkDetail {...opened} member={member} onClose={() => setOpened(null)} />}
    </div>
  );
}

/** Names the member while his sheet is closed. */
function Footer({ member }: { readonly member: Mercenary | undefined }) {
  const isSheetOpen = useCamp((camp) => camp.isSheetOpen);
  if (isSheetOpen || !member) return null;
  return (
    <footer className="label">
      <span>
        {member.name} · {member.background} · Lv.{member.level}
      </span>
      <span className="end">点击技能查看详情</span>
    </footer>
  );
}

interface ListProps {
  readonly member: Mercenary | undefined;
  readonly onOpen: (opened: Opened) => void;
}

/**
 * A missing member counts as level 0, so a tier above 0 carries the lock. The comparison is
 * strict: at level 4 the tier for level 5 is locked, at level 5 it is not. The seal only marks the
 * tier; its perks can still be pressed and read.
 */
const PublicPerks = ({ member, onOpen }: ListProps) =>
  publicPerkTiers.map(({ tier, label, perks }) => (
    <section key={tier} className="tier">
      <h3>
        {label}
        {(member?.level ?? 0) < tier && <span className="seal">锁</span>}
        <small className="label">Lv.{tier} 解锁</small>
      </h3>
      <div className="cells">
        {perks.map((perk) => (
          <PerkButton
            key={perk.id}
            perk={perk}
            member={member}
            iconSize={ui.squadPerkIconSizePx}
            onPress={() => onOpen({ perk })}
          />
        ))}
      </div>
    </section>
  ));

interface LineProps {
  readonly section: BackgroundPerkSection;
  readonly member: Mercenary;
  readonly onOpen: (opened: Opened) => void;
}

function BackgroundLine({ section: { name, purpose, perks }, member, onOpen }: LineProps) {
  // Two perks are expected, in this order: the arrow between the buttons leads from the first to
  // the second.
  const [base, advanced] = perks;
  // The place travels with the perk, so that the dialog can show its label and the perk required
  // before it; public perks are opened without one.
  const button = (place: BackgroundPerk) => (
    <PerkButton
      perk={place.perk}
      member={member}
      note={place.label}
      iconSize={ui.squadPerkBackgroundIconSizePx}
      onPress={() => onOpen({ perk: place.perk, place })}
    />
  );
  return (
    <section className="background-line">
      <h3>
        {name}：<small className="label">{purpose}</small>
      </h3>
      {button(base)}
      <span aria-hidden="true">↓</span>
      {button(advanced)}
    </section>
  );
}

interface ButtonProps {
  readonly perk: Perk;
  readonly member: Mercenary | undefined;
  readonly note?: string;
  readonly iconSize: number;
  readonly onPress: () => void;
}

function PerkButton({ perk, member, note, iconSize, onPress }: ButtonProps) {
  const quote = member && getPerkQuote(member, perk.id);
  // The first match wins: a learned perk is shown as learned whatever else its quote says, and a
  // locked one is not shown as open. If nothing matches, for example because there is no member,
  // the state is undefined and React leaves the data-state attribute out.
  const state = quote?.isLearned ? 'learned' : quote?.isLocked ? 'locked' : quote?.canLearn ? 'open' : undefined;
  return (
    <button type="button" className="perk" data-state={state} onClick={onPress}>
      <IconGlyph icon={perk.icon} size={iconSize} />
      <span>{perk.name}</span>
      {note && <small className="label">{note}</small>}
    </button>
  );
}

interface DetailProps extends Opened {
  readonly member: Mercenary | undefined;
  readonly onClose: () => void;
}

function PerkDetail({ perk, place, member, onClose }: DetailProps) {
  // Without a member there is no quote, so the dialog shows the description but neither a status
  // nor a button to learn. The learn button therefore exists only with a member, which is why
  // member!.id holds in its handler.
  const quote = member && getPerkQuote(member, perk.id);
  return (
    <Dialog
      title={perk.name}
      className="perk-detail"
      onDismiss={onClose}
      actions={
        <button type="button" className="btn quiet sign" aria-label="关闭" autoFocus onClick={onClose}>
          <i className="i i-close" />
        </button>
      }
    >
      <div className="what" style={{ '--most': `${ui.squadPerkDetailMaxHeightPercent}%` } as CSSProperties}>
        <IconGlyph icon={perk.icon} size={ui.squadPerkBackgroundIconSizePx} />
        <div>
          <p className="label">
            {place && `${place.label} · `}Lv.{perk.tier} 解锁
          </p>
          {place?.basePerk && <p className="label">前置：{place.basePerk.name}</p>}
          <p>{perk.description}</p>
          {quote && <p className={quote.isLearned || quote.canLearn ? 'good' : 'warn'}>{quote.status}</p>}
        </div>
      </div>
      {quote?.canLearn && (
        <button type="button" className="btn main" onClick={() => attempt((party) => learnPerk(party, member!.id, perk.id))}>
          学习 · {quote.cost}点
        </button>
      )}
    </Dialog>
  );
}

function Resets({ member, onReset }: { readonly member: Mercenary; readonly onReset: () => void }) {
  const status = useAdStatus('PERK_RESET');
  // Where paidPerkIds exists, only its perks count; otherwise all learned perks do. With five
  // perks, three of them in paidPerkIds, the question speaks of 3, and an empty paidPerkIds
  // disables the reset although perks are known.
  const count = (member.paidPerkIds ?? member.perks).length;
  // The free reset runs at once, without a question, and its button does not depend on the daily
  // count.
  const resetForFree = () => {
    tell(onUseFreePerkReset(member.id));
    onReset();
  };
  const reset = async () => {
    const question = `将重置 ${member.name} 已学习的 ${count} 个专精，并返还对应专精点。`;
    // A declined question ends here, before onUsePerkResetAd is called, and the opened perk stays
    // open.
    if (!(await askPlayer(question, { title: '确认重置专精', confirmText: '重置专精' }))) return;
    tell(onUsePerkResetAd(member.id));
    onReset();
  };
  return (
    <>
      {member.backgroundFreeRespecAvailable && count > 0 && (
        <button type="button" className="btn" onClick={resetForFree}>
          免费重配
        </button>
      )}
      <button
        type="button"
        className="btn"
        disabled={count === 0 || status.remainingToday <= 0}
        title={count === 0 ? '当前没有可重置的付费专精' : undefined}
        onClick={reset}
      >
        重置(今日免广告) {leftToday(status)}
      </button>
    </>
  );
}
