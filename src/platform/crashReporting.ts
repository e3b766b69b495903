import { appInfo } from "./appInfo";
import { crashEnvelopes } from "./crashEnvelopes";

/** Reports crashes and errors to the address that it is started with, and only there. */
export type CrashReporting = {
  /** Loads the library, which most starts never need. */
  load: () => Promise<(options: CrashOptions) => CrashClient>;
  /** The system's last handler of errors that nobody caught. */
  uncaughtErrors: UncaughtErrors | null;
};

export type CrashOptions = {
  dsn: string;
  environment?: string;
  /** Sees each report last, with what was thrown; without a result nothing is sent. */
  beforeSend: (event: CrashEvent, cause: unknown) => CrashEvent | null;
};

export type CrashEvent = {
  level?: string;
  tags?: Record<string, unknown>;
  [member: string]: unknown;
};

export type CrashClient = {
  setTag: (name: string, value: string) => void;
  setUser: (id: string | null) => void;
  capture: (error: unknown, report: CrashReport) => void;
  /** Whether the server has received everything. */
  flush: () => Promise<boolean>;
  close: () => Promise<void>;
};

export type CrashReport = {
  tags: Record<string, string>;
  level?: "fatal";
  mechanism?: { handled: boolean; type: string };
  /** Of the launch that crashed, when it was another one. */
  release?: string;
  dist?: string;
};

export type UncaughtErrors = {
  handler: () => UncaughtErrorHandler | undefined;
  setHandler: (handler: UncaughtErrorHandler) => void;
};
export type UncaughtErrorHandler = (error: unknown, isFatal?: boolean) => void;

/** The library's additions to a report that stay on; the others tell too much about the user. */
const KEPT_INTEGRATIONS = new Set([
  "ReactNativeErrorHandlers",
  "LinkedErrors",
  "Dedupe",
  "NativeLinkedErrors",
  "EventFilters",
  "Release",
  "ReactNativeInfo",
  "RewriteFrames",
  "DebugSymbolicator",
  "SdkInfo",
  "EventOrigin",
]);

async function load() {
  const library = await import("@sentry/react-native");
  return ({ dsn, environment, beforeSend }: CrashOptions): CrashClient => {
    library.init({
      dsn,
      environment,
      ...installedRelease(),
      beforeSend: (event, { originalException }) =>
        beforeSend({ ...event }, originalException) as typeof event | null,
      transport: ({ url }) => crashEnvelopes(url),
      integrations: (all) => all.filter(({ name }) => KEPT_INTEGRATIONS.has(name)),
      // The native part would report by itself what no `beforeSend` has seen.
      enableNative: false,
      enableNativeNagger: false,
      sendDefaultPii: false,
      sendClientReports: false,
      enableLogs: false,
      enableAutoSessionTracking: false,
      enableAutoPerformanceTracing: false,
      maxBreadcrumbs: 0,
      beforeBreadcrumb: () => null,
      attachScreenshot: false,
      attachViewHierarchy: false,
    });
    return {
      setTag: library.setTag,
      setUser: (id) => library.setUser(id === null ? null : { id, ip_address: "" }),
      capture: (error, { tags, level, mechanism, release, dist }) =>
        library.captureException(error, {
          mechanism,
          captureContext: (scope) => {
            scope.setTags(tags);
            if (level) scope.setLevel(level);
            if (release) scope.addEventProcessor((event) => ({ ...event, release, dist }));
            return scope;
          },
        }),
      flush: library.flush,
      close: library.close,
    };
  };
}

function installedRelease() {
  const { applicationId, version, build } = appInfo;
  if (!applicationId || !version || !build) return {};
  return { release: `${applicationId}@${version}+${build}`, dist: build };
}

export const crashReporting: CrashReporting = {
  load,
  uncaughtErrors: ErrorUtils
    ? { handler: () => ErrorUtils.getGlobalHandler(), setHandler: ErrorUtils.setGlobalHandler }
    : null,
};
