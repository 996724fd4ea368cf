import { beforeEach, expect, test, vi } from 'vitest';
import { getPerfSummary, logPerfSummary, recordFrameSample, recordPerfSample, resetPerfMetrics } from './performance';

beforeEach(() => {
  resetPerfMetrics();
  vi.spyOn(console, 'table');
});

test('work counts as long sooner than a wait for the next frame', () => {
  for (const durationMs of [10, 20, 60]) {
    recordPerfSample({ metric: 'work', durationMs });
    recordFrameSample('gap', durationMs);
  }
  expect(getPerfSummary()).toMatchObject([
    { metric: 'work', count: 3, averageMs: 30, maxMs: 60, longCount: 2 },
    { metric: 'gap', longCount: 1 },
  ]);
});

test('invalid durations count as 0, samples without a metric’s name not at all', () => {
  recordPerfSample({ metric: 'work', durationMs: -5 });
  recordPerfSample({ metric: 'work', durationMs: Number.NaN });
  recordPerfSample({ metric: '', durationMs: 5 });
  expect(getPerfSummary()).toMatchObject([{ count: 2, averageMs: 0 }]);
});

test('the eight slowest metrics are logged, at most every five seconds', () => {
  for (let i = 1; i <= 9; i++) recordPerfSample({ metric: `m${i}`, durationMs: i });
  vi.mocked(console.table).mockClear();
  const later = performance.now() + 10_000;
  logPerfSummary(later);
  logPerfSummary(later + 4999);
  expect(console.table).toHaveBeenCalledOnce();
  const rows = vi.mocked(console.table).mock.calls[0]![0] as { metric: string }[];
  expect(rows.map(({ metric }) => metric)).toEqual(['m9', 'm8', 'm7', 'm6', 'm5', 'm4', 'm3', 'm2']);
});
