import { clamp } from '../data/numbers';
import { settingsTable } from '../data/table/settings';
import { readStored } from './storage';

/* A small profiler for the loops that run every frame: how long their work takes, and how long they wait for the next frame. */

const settings = settingsTable('perf_monitor_settings');
const whole = (key: string, fallback: number, min: number, max: number) =>
  clamp(Math.round(settings.readConfigNumber(key, fallback)), min, max);

export const perfMonitorSettings = Object.freeze({
  enabled: settings.readConfigBoolean('enabled', false),
  urlOverrideEnabled: settings.readConfigBoolean('urlOverrideEnabled', true),
  consoleLogEnabled: settings.readConfigBoolean('consoleLogEnabled', true),
  summaryIntervalMs: whole('summaryIntervalMs', 5000, 1000, 60000),
  longFrameMs: whole('longFrameMs', 50, 16, 250),
  longTaskMs: whole('longTaskMs', 16, 1, 250),
  maxRecentSamples: whole('maxRecentSamples', 120, 10, 2000),
  topMetricCount: whole('topMetricCount', 8, 1, 32),
});

export interface PerfSample {
  readonly metric: string;
  readonly durationMs: number;
  readonly detail?: unknown;
}

interface PerfMetricAccumulator {
  count: number;
  totalMs: number;
  maxMs: number;
  longCount: number;
  readonly recent: number[];
  lastDetail: unknown;
}

export interface PerfSummaryRow {
  readonly metric: string;
  readonly count: number;
  readonly averageMs: number;
  readonly maxMs: number;
  readonly longCount: number;
  readonly lastDetail: unknown;
}

const perfMetrics = new Map<string, PerfMetricAccumulator>();
let lastSummaryMs = 0;
let isEnabled: boolean | undefined;

export const isPerfDiagnosticsEnabled = (): boolean => (isEnabled ??= perfMonitorSettings.enabled || isAskedFor());

function isAskedFor(): boolean {
  if (!perfMonitorSettings.urlOverrideEnabled) return false;
  const asked = new URLSearchParams(globalThis.location?.search).get('ylPerf');
  return asked === '1' || asked === 'true' || readStored('ylPerfDiagnostics') === '1';
}

export const recordPerfSample = (sample: PerfSample): void => record(sample, perfMonitorSettings.longTaskMs);

export const recordFrameSample = (metric: string, durationMs: number, detail?: unknown): void =>
  record({ metric, durationMs, detail }, perfMonitorSettings.longFrameMs);

function record({ metric, durationMs, detail }: PerfSample, longMs: number): void {
  if (metric === '' || !isPerfDiagnosticsEnabled()) return;
  const duration = Number.isFinite(durationMs) ? Math.max(0, durationMs) : 0;
  let sum = perfMetrics.get(metric);
  if (!sum) {
    sum = { count: 0, totalMs: 0, maxMs: 0, longCount: 0, recent: [], lastDetail: undefined };
    perfMetrics.set(metric, sum);
  }
  sum.count += 1;
  sum.totalMs += duration;
  sum.maxMs = Math.max(sum.maxMs, duration);
  if (duration >= longMs) sum.longCount += 1;
  sum.recent.push(duration);
  if (sum.recent.length > perfMonitorSettings.maxRecentSamples) sum.recent.shift();
  sum.lastDetail = detail;
  exposePerfGlobal();
  logPerfSummary(performance.now());
}

/** Every metric, the slowest average first. */
export const getPerfSummary = (): PerfSummaryRow[] =>
  [...perfMetrics]
    .map(([metric, { count, totalMs, maxMs, longCount, lastDetail }]) => ({
      metric,
      count,
      averageMs: count > 0 ? totalMs / count : 0,
      maxMs,
      longCount,
      lastDetail,
    }))
    .sort((a, b) => b.averageMs - a.averageMs);

export function resetPerfMetrics(): void {
  perfMetrics.clear();
  lastSummaryMs = 0;
}

const perfGlobal = { enabled: true, record: recordPerfSample, getSummary: getPerfSummary, reset: resetPerfMetrics };

function exposePerfGlobal(): void {
  (globalThis as { __YL_PERF__?: typeof perfGlobal }).__YL_PERF__ = perfGlobal;
}

const twoDecimals = (value: number) => Math.round(value * 100) / 100;

export function logPerfSummary(nowMs: number): void {
  if (!perfMonitorSettings.consoleLogEnabled || nowMs - lastSummaryMs < perfMonitorSettings.summaryIntervalMs) return;
  lastSummaryMs = nowMs;
  const rows = getPerfSummary()
    .slice(0, perfMonitorSettings.topMetricCount)
    .map(({ metric, count, averageMs, maxMs, longCount, lastDetail }) => ({
      metric,
      count,
      avgMs: twoDecimals(averageMs),
      maxMs: twoDecimals(maxMs),
      longCount,
      detail: JSON.stringify(lastDetail) ?? '',
    }));
  if (rows.length === 0) return;
  console.info(`[YL_PERF_SUMMARY] ${JSON.stringify(rows)}`);
  console.table(rows);
}
