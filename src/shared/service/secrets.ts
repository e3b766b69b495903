/**
 * The server's own credentials, from its environment. Outside local runs nothing that stands in
 * a sample configuration or in this file is accepted.
 */
import type { Environment } from "./environment";

export const DEV_AUTH_SECRET_PLACEHOLDER = "lab-signing-value-for-local-runs-ok";
export const DEV_ENCRYPTION_KEY_PLACEHOLDER = "lab-cipher-value-x";
export const DEV_SUPERVISOR_TOKEN_PLACEHOLDER = "lab-overseer-pass-swap-later-for-local";
export const DEV_SCREEN_PROXY_SECRET_PLACEHOLDER = "lab-viewer-relay-value-swap-later-for-run";
export const EXAMPLE_SUPERVISOR_TOKEN_PLACEHOLDER =
  "zzwvzea-hqua-60-emnz-ovcjufeaf-qeafdxejff-wsbmu";
export const EXAMPLE_SCREEN_PROXY_SECRET_PLACEHOLDER =
  "oyjigas-bkue-47-utcv-lpsghagtc-edavuj-tjhft-rcausr";
const EXAMPLE_ENCRYPTION_KEY = "zljgrsh-qyvk-83-lswtcu-qsn-qvmjpnxsjo";

const MIN_LENGTH = 32;

const REFUSED_PLACEHOLDERS = [
  DEV_SUPERVISOR_TOKEN_PLACEHOLDER,
  DEV_SCREEN_PROXY_SECRET_PLACEHOLDER,
  EXAMPLE_SUPERVISOR_TOKEN_PLACEHOLDER,
  EXAMPLE_SCREEN_PROXY_SECRET_PLACEHOLDER,
];

export function isDevSecretAllowed(environment: Environment = process.env): boolean {
  const { NODE_ENV, TUVI_ALLOW_DEV_SECRETS } = environment;
  return TUVI_ALLOW_DEV_SECRETS === "1" || NODE_ENV === "development" || NODE_ENV === "test";
}

export function resolveContentEncryption(environment: Environment = process.env): boolean {
  const choice = environment.CONTENT_ENCRYPTION?.trim().toLowerCase();
  if (choice) {
    if (choice === "on" || choice === "off") return choice === "on";
    throw new Error('CONTENT_ENCRYPTION must be "on" or "off".');
  }
  return environment.NODE_ENV !== "development" && environment.TUVI_ALLOW_DEV_SECRETS !== "1";
}

export const resolveAuthSecret = (environment: Environment = process.env): string =>
  resolveBaseSecret(environment, "BETTER_AUTH_SECRET", DEV_AUTH_SECRET_PLACEHOLDER);

export const resolveEncryptionKey = (environment: Environment = process.env): string =>
  resolveBaseSecret(environment, "ENCRYPTION_KEY", DEV_ENCRYPTION_KEY_PLACEHOLDER);

/** A weak key stays in use: without it, what it has encrypted could not be read any more. */
export function encryptionKeyWarning(environment: Environment = process.env): string | undefined {
  const key = environment.ENCRYPTION_KEY?.trim() ?? "";
  const isWeak = key.length < MIN_LENGTH || key === EXAMPLE_ENCRYPTION_KEY;
  return isWeak && !isDevSecretAllowed(environment)
    ? "ENCRYPTION_KEY is shorter than 32 characters or still the example value, so stored credentials are weakly protected. It is still used because changing it makes them unreadable; new installs should use `openssl rand -hex 32` (docs/self-host-secrets.md)."
    : undefined;
}

export const resolveSupervisorToken = (environment: Environment = process.env): string =>
  resolveDedicated(environment, {
    name: "SANDBOX_SUPERVISOR_TOKEN",
    conflictsWith: ["BETTER_AUTH_SECRET", "SCREEN_PROXY_SECRET"],
    missing: "Set SANDBOX_SUPERVISOR_TOKEN to a dedicated random supervisor credential.",
    conflict:
      "SANDBOX_SUPERVISOR_TOKEN must differ from BETTER_AUTH_SECRET and SCREEN_PROXY_SECRET.",
    development: DEV_SUPERVISOR_TOKEN_PLACEHOLDER,
  });

export const resolveScreenProxySecret = (environment: Environment = process.env): string =>
  resolveDedicated(environment, {
    name: "SCREEN_PROXY_SECRET",
    conflictsWith: ["BETTER_AUTH_SECRET", "SANDBOX_SUPERVISOR_TOKEN"],
    missing: "Set SCREEN_PROXY_SECRET to a dedicated random screen proxy credential.",
    conflict:
      "SCREEN_PROXY_SECRET must differ from BETTER_AUTH_SECRET and SANDBOX_SUPERVISOR_TOKEN.",
    development: DEV_SCREEN_PROXY_SECRET_PLACEHOLDER,
  });

export const resolveUpdaterToken = (environment: Environment = process.env): string =>
  resolveDedicated(environment, {
    name: "TUVI_UPDATER_TOKEN",
    conflictsWith: ["BETTER_AUTH_SECRET", "SANDBOX_SUPERVISOR_TOKEN", "SCREEN_PROXY_SECRET"],
    missing: "Set TUVI_UPDATER_TOKEN to a dedicated random updater credential.",
    conflict:
      "TUVI_UPDATER_TOKEN must differ from BETTER_AUTH_SECRET, SANDBOX_SUPERVISOR_TOKEN, and SCREEN_PROXY_SECRET.",
  });

/** Several can be set at once, separated by commas, so that one can be replaced without a gap. */
export function parseWebhookSecrets(text: string | undefined): string[] {
  return (text ?? "")
    .split(",")
    .map((secret) => secret.trim())
    .filter((secret) => secret !== "");
}

/** As it is set, blanks included: a trimmed key would be another key. */
function resolveBaseSecret(environment: Environment, name: string, development: string): string {
  const value = environment[name] ?? "";
  const isLocal = isDevSecretAllowed(environment);
  if (!value.trim() && isLocal) return development;
  if (!value.trim() || (value.trim() === development && !isLocal)) {
    throw new Error(
      "Set BETTER_AUTH_SECRET and ENCRYPTION_KEY to long random strings before starting Tuvi outside local development or tests.",
    );
  }
  return value;
}

interface DedicatedCredential {
  name: string;
  /** Variables of which no one may hold the same value. */
  conflictsWith: readonly string[];
  missing: string;
  conflict: string;
  development?: string;
}

function resolveDedicated(environment: Environment, credential: DedicatedCredential): string {
  const { name, conflictsWith, missing, conflict, development } = credential;
  const value = environment[name]?.trim();
  const isLocal = isDevSecretAllowed(environment);
  if (!value) {
    if (development && isLocal) return development;
    throw new Error(missing);
  }
  if (!isLocal && REFUSED_PLACEHOLDERS.includes(value)) {
    throw new Error(`Replace the ${name} placeholder with a dedicated random credential.`);
  }
  if (conflictsWith.some((other) => environment[other]?.trim() === value))
    throw new Error(conflict);
  if (!isLocal && value.length < MIN_LENGTH) {
    throw new Error(`${name} must be at least ${MIN_LENGTH} characters outside local tests.`);
  }
  return value;
}
