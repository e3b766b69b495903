/** How a client names its build, and how a server refuses builds that are too old for it. */

export const CLIENT_BUILD_HEADER = "x-tuvi-client-build";
export const SERVER_BUILD_HEADER = "x-tuvi-build";

export const CLIENT_UPDATE_REQUIRED = "CLIENT_UPDATE_REQUIRED";
export const CLIENT_UPDATE_REQUIRED_STATUS = 426;

/** Where a client is installed. */
export const IOS_APP_STORE_URL = `${process.env.EXPO_PUBLIC_SITE_URL ?? "https://example.com"}/install#ios`;
export const ANDROID_APK_URL = `${process.env.EXPO_PUBLIC_DOWNLOAD_URL ?? "https://download.example.com"}/android/tuvi.apk`;
export const isPackageOffered = () => process.env.EXPO_PUBLIC_DOWNLOAD_URL !== undefined;

export const CLIENT_KINDS = ["web", "mobile"] as const;
export type ClientKind = (typeof CLIENT_KINDS)[number];

export interface ClientBuild {
  kind: ClientKind;
  build: string;
}

export type MinimumClientBuilds = Partial<Record<ClientKind, string>>;

/** A moment in UTC as YYYYMMDDHHMMSS. Of equal length, builds sort as texts. */
export function isBuildId(value: unknown): value is string {
  return typeof value === "string" && /^\d{14}$/.test(value);
}

export function buildIdAt(time: Date): string {
  return time.toISOString().replace(/\D/g, "").slice(0, 14);
}

export function formatClientBuild(kind: ClientKind, build: string): string {
  return `${kind}/${build}`;
}

export function parseClientBuild(text?: string | null): ClientBuild | null {
  return clientBuild((text ?? "").trim().split("/"));
}

/** Null when either text names no build. */
export function compareBuilds(a: string, b: string): -1 | 0 | 1 | null {
  if (!isBuildId(a) || !isBuildId(b)) return null;
  if (a === b) return 0;
  return a < b ? -1 : 1;
}

/** Reads the server's setting: entries such as web=YYYYMMDDHHMMSS, with commas between them. */
export function parseMinimumClientBuilds(setting?: string | null): MinimumClientBuilds {
  const minimums: MinimumClientBuilds = {};
  for (const entry of (setting ?? "").split(",").map((part) => part.trim())) {
    if (!entry) continue;
    const minimum = clientBuild(entry.split("=").map((part) => part.trim()));
    if (!minimum) {
      throw new Error(
        `Invalid TUVI_MIN_CLIENT_BUILD entry "${entry}": use web=YYYYMMDDHHMMSS or mobile=YYYYMMDDHHMMSS`,
      );
    }
    minimums[minimum.kind] = minimum.build;
  }
  return minimums;
}

/** A client that doesn't name its build, or names it wrongly, is never refused for it. */
export function clientUpdateRequired(
  client: string | null | undefined,
  minimums: MinimumClientBuilds,
): boolean {
  const parsed = parseClientBuild(client);
  const minimum = parsed && minimums[parsed.kind];
  return Boolean(parsed && minimum && compareBuilds(parsed.build, minimum) === -1);
}

export function isClientUpdateRequiredError(error: unknown): boolean {
  if (typeof error !== "object" || error === null) return false;
  const { code, status } = error as { code?: unknown; status?: unknown };
  return code === CLIENT_UPDATE_REQUIRED || status === CLIENT_UPDATE_REQUIRED_STATUS;
}

function clientBuild(parts: string[]): ClientBuild | null {
  const [name, build] = parts;
  const kind = CLIENT_KINDS.find((known) => known === name);
  return parts.length === 2 && kind && isBuildId(build) ? { kind, build } : null;
}
