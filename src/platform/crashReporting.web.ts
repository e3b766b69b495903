import { random } from "@/platform/random";
import { appInfo } from "./appInfo.web";
import { crashEnvelopes } from "./crashEnvelopes";
import type { CrashClient, CrashEvent, CrashOptions, CrashReporting } from "./crashReporting";

/**
 * Sends what the app reports, in the form of the phone's library and through the same filter, so
 * that it can be seen what leaves a device. Errors that nobody caught stay in the browser's console.
 */
function start({ dsn, environment, beforeSend }: CrashOptions): CrashClient {
  const envelopes = crashEnvelopes(ingestAddress(dsn));
  const tags: Record<string, string> = {};
  let user: object | undefined;

  return {
    setTag: (name, value) => {
      tags[name] = value;
    },
    setUser: (id) => {
      user = id === null ? undefined : { id, ip_address: "" };
    },
    capture: (error, { mechanism, tags: own, level = "error", release, dist }) => {
      const event: CrashEvent = {
        event_id: random.uuid().replaceAll("-", ""),
        timestamp: Date.now() / 1000,
        platform: "javascript",
        level,
        environment,
        release: release ?? `${appInfo.applicationId}@${appInfo.version}`,
        dist,
        user,
        tags: { ...tags, ...own },
        exception: { values: [{ ...named(error), mechanism }] },
      };
      const sent = beforeSend(event, error);
      if (sent) envelopes.send([{ event_id: event.event_id }, [[{ type: "event" }, sent]]]);
    },
    flush: () => envelopes.flush(),
    close: async () => {},
  };
}

const named = (error: unknown) =>
  error instanceof Error
    ? { type: error.name, value: error.message }
    : { type: "Error", value: String(error) };

/** A data source name is "scheme://key@host/path/project". */
function ingestAddress(dsn: string): string {
  const { protocol, host, username, pathname } = new URL(dsn);
  const project = pathname.lastIndexOf("/");
  const path = `${pathname.slice(0, project)}/api${pathname.slice(project)}/envelope/`;
  return `${protocol}//${host}${path}?sentry_version=7&sentry_key=${username}`;
}

export const crashReporting: CrashReporting = { load: async () => start, uncaughtErrors: null };
