/*
 * Leads through the prologue pages one by one. `TypedPage` reports a turned page, which moves on
 * to the next or, on the last one, completes the prologue; skipping completes it from any page.
 */
import { useState } from 'react';
import { prologuePages } from './pages';
import { TypedPage } from './TypedPage';

export function Prologue({ onComplete }: { readonly onComplete: () => void }) {
  const [page, setPage] = useState(0);
  const { title, lines } = prologuePages[page]!;
  const isLastPage = page === prologuePages.length - 1;
  const header = (
    <>
      <h1>{title}</h1>
      <ol aria-label={`第 ${page + 1} 页，共 ${prologuePages.length} 页`}>
        {prologuePages.map((each, index) => (
          <li key={each.title} data-place={index === page ? 'here' : index < page ? 'before' : 'after'} />
        ))}
      </ol>
    </>
  );
  // The key gives each page a fresh `TypedPage`. Without it the next page would keep the faded
  // phase and the writing progress of the one before.
  return (
    <TypedPage
      key={page}
      header={header}
      lines={lines}
      prompt={isLastPage ? '— 点击开始你的征途 —' : '— 点击继续 —'}
      onTurn={isLastPage ? onComplete : () => setPage(page + 1)}
      onSkip={onComplete}
    />
  );
}
