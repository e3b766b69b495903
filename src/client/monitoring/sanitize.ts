/** Safe copies of errors and reports. Whatever is not named here stays on the device. */
import type { CrashEvent } from "@/platform/crashReporting";
import { redactSensitiveText } from "./redaction";

export const scrubMonitoringText = redactSensitiveText;

export const stripMonitoringUrl = (url: string) =>
  redactSensitiveText(url.split(/[?#]/, 1)[0] ?? "");

/** The server's own name for a user, from which nobody can tell who it is. */
export const isMonitoringUserId = (value: unknown): value is string =>
  typeof value === "string" && /^[0-9a-f]{64}$/.test(value);

const LONGEST_CHAIN = 5;
const DEEPEST_META = 5;

export function sanitizedError(
  value: unknown,
  scrub: (text: string) => string = scrubMonitoringText,
  met: Set<Error> = new Set(),
): Error {
  if (!(value instanceof Error)) {
    return new Error(scrub(typeof value === "string" ? value : "Unknown failure"));
  }
  if (met.has(value) || met.size >= LONGEST_CHAIN) return new Error("[Truncated cause]");
  met.add(value);
  const { code, meta, cause } = value as Error & { code?: unknown; meta?: unknown };
  const copy = new Error(scrub(value.message));
  copy.name = scrub(value.name);
  if (value.stack) copy.stack = scrub(value.stack);
  return Object.assign(copy, {
    ...(typeof code === "string" && { code: scrub(code) }),
    ...(isNested(meta) && { meta: scrubbedMeta(meta, scrub, 1) }),
    ...(cause !== undefined && cause !== null && { cause: sanitizedError(cause, scrub, met) }),
  });
}

const isNested = (value: unknown): value is object => typeof value === "object" && value !== null;

function scrubbedMeta(value: unknown, scrub: (text: string) => string, level: number): unknown {
  if (typeof value === "string") return scrub(value);
  if (!isNested(value)) return value;
  if (level > DEEPEST_META) return "[Truncated]";
  const inner = (member: unknown) => scrubbedMeta(member, scrub, level + 1);
  if (Array.isArray(value)) return value.map(inner);
  return Object.fromEntries(Object.entries(value).map(([key, member]) => [key, inner(member)]));
}

interface StackFrame {
  filename?: string;
  abs_path?: string;
  vars?: unknown;
}
interface ReportedException {
  value?: string;
  stacktrace?: { frames?: StackFrame[] };
}

/** Changes the report in place, as the library hands it over right before sending. */
export function sanitizeMonitoringEvent<E extends CrashEvent>(event: E, userId?: string): E {
  const report = event as CrashEvent & {
    request?: Record<string, unknown> & { url?: string };
    message?: string;
    exception?: { values?: ReportedException[] };
  };
  if (report.request) {
    const { url } = report.request;
    report.request = url ? { url: stripMonitoringUrl(url) } : {};
  }
  report.user = { ...(isMonitoringUserId(userId) && { id: userId }), ip_address: "" };
  for (const name of ["extra", "breadcrumbs", "server_name"]) delete report[name];
  if (report.message) report.message = scrubMonitoringText(report.message);
  for (const exception of report.exception?.values ?? []) {
    if (exception.value) exception.value = scrubMonitoringText(exception.value);
    for (const frame of exception.stacktrace?.frames ?? []) scrubFrame(frame);
  }
  return event;
}

function scrubFrame(frame: StackFrame) {
  if (frame.filename) frame.filename = stripMonitoringUrl(frame.filename);
  if (frame.abs_path) frame.abs_path = stripMonitoringUrl(frame.abs_path);
  delete frame.vars;
}

const KEYLESS_MONITORING_KEY = "keyless";

/** Reports go to the app's own server, under a path that the crash library can work with. */
export function nativeMonitoringDsn(
  apiBase: string,
  dsn: string | null | undefined,
  surface: string,
): string {
  return monitoringDsn(apiBase, dsn, `/api/monitoring/native/${surface}/0`);
}

export function monitoringDsn(apiBase: string, dsn: string | null | undefined, path: string) {
  const { protocol, host, pathname } = new URL(apiBase);
  const key = dsn ? new URL(dsn).username : KEYLESS_MONITORING_KEY;
  const folder = pathname.replace(/\/$/, "");
  return `${protocol}//${key && `${key}@`}${host}${folder}${path}`;
}
