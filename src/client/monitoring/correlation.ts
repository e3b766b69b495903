/** Ties a request to the server's logs and traces. */
import { random } from "@/platform/random";

export const CORRELATION_TAG_KEYS = [
  "request.id",
  "trace.id",
  "job.id",
  "run.id",
  "space.id",
  "thread.id",
  "bot.id",
  "computer.id",
  "routine.id",
  "skill.id",
  "connector.id",
] as const;

export function clientCorrelationHeaders(makeId: () => string = random.uuid) {
  // A UUID without its hyphens is 32 hex digits, the length of a trace id; the parent id takes 16
  // of another.
  const digits = () => makeId().replaceAll("-", "");
  const traceId = digits();
  const parentId = digits().slice(0, 16);
  return { "x-request-id": makeId(), traceparent: `00-${traceId}-${parentId}-01` };
}

/**
 * A header that is absent or doesn't match its whole pattern adds no key, so a malformed id never
 * becomes a tag.
 */
export function responseCorrelation(headers: Pick<Headers, "get">): Record<string, string> {
  const requestId = /^[\w-]{1,128}$/.exec(headers.get("x-request-id") ?? "")?.[0];
  const trace = /^00-([0-9a-f]{32})-[0-9a-f]{16}-[0-9a-f]{2}$/.exec(
    headers.get("traceparent") ?? "",
  );
  return {
    ...(requestId && { "request.id": requestId }),
    ...(trace?.[1] && { "trace.id": trace[1] }),
  };
}
