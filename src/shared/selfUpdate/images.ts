/** The container images of a self-hosted server: their names, their tags, and the newest release. */
import type { Environment } from "../service/environment";

export const IMAGE_REGISTRY_ENV = "TUVI_IMAGE_REGISTRY";
export const IMAGE_TAG_ENV = "TUVI_IMAGE_TAG";
export const PREVIOUS_IMAGE_TAG_ENV = "TUVI_IMAGE_TAG_PREVIOUS";

/**
 * Used when the registry variable is unset or blank.
 */
export const PUBLISHED_IMAGE_REPO = "registry.tuvi.example/tuvi";
export const OFFICIAL_SERVER_IMAGE = `${PUBLISHED_IMAGE_REPO}/app`;

/** Of images that the server has built itself, alone or before a commit. */
export const LOCAL_IMAGE_TAG = "local";
export const DEFAULT_IMAGE_TAG = LOCAL_IMAGE_TAG;

const IMAGE_NAME_MAX_LENGTH = 200;
/**
 * Lower-case letters and digits, with single separators between them: "my-app" fits, "a--b" and
 * "-a" don't.
 */
const PATH_COMPONENT = /^[a-z0-9]+(?:[._-][a-z0-9]+)*$/;
/**
 * Like a path component but without underscores, and with an optional port of one to five digits.
 */
const REGISTRY_HOST = /^[a-z0-9]+(?:[.-][a-z0-9]+)*(?::\d{1,5})?$/;
/**
 * A full SHA-1 or SHA-256 digest in lower case. Abbreviated commits don't match.
 */
const COMMIT = /^(?:[0-9a-f]{40}|[0-9a-f]{64})$/;
const TAG_REFERENCE = "refs/tags/";
/** Ends the line that tells the commit behind an annotated tag. */
const PEELED = "^{}";

export interface ReleaseTag {
  tag: string;
  major: number;
  minor: number;
  patch: number;
  /**
   * The part behind the dash, such as "rc.1". The key is absent for a finished release, and the
   * comparison and selection below rely on that.
   */
  prerelease?: string;
}

export interface Release {
  tag: string;
  commit: string;
}

/**
 * At most 128 characters, and the first is no dot or dash.
 */
export const isValidImageTag = (text: string): boolean => /^\w[\w.-]{0,127}$/.test(text);

export function isValidImageName(text: string): boolean {
  if (text.length > IMAGE_NAME_MAX_LENGTH) return false;
  const components = text.split("/");
  // The first component is a host only when something follows it and it has a dot or colon. So
  // "localhost:5000/app" has a host, while "acme/app" and a lone "a.b" are plain paths.
  const hasHost = components.length > 1 && /[.:]/.test(components[0] ?? "");
  return components.every((part, at) =>
    (hasHost && at === 0 ? REGISTRY_HOST : PATH_COMPONENT).test(part),
  );
}

/** An image of the distribution, in the registry that this server uses. */
export function distributionImage(name: string, environment: Environment): string {
  // Only the namespace is checked here; the name is appended as given.
  const namespace = environment[IMAGE_REGISTRY_ENV]?.trim() || PUBLISHED_IMAGE_REPO;
  if (!isValidImageName(namespace)) {
    throw new Error(`${IMAGE_REGISTRY_ENV} is not a usable registry namespace.`);
  }
  return `${namespace}/${name}`;
}

export function imageRef(name: string, tag: string): string {
  if (!isValidImageName(name)) throw new Error(`Refusing an unusable image name: ${name}`);
  if (!isValidImageTag(tag)) throw new Error(`Refusing an unusable image tag: ${tag}`);
  return `${name}:${tag}`;
}

/**
 * Gives "local-" and the full digest, 46 characters for a SHA-1 commit, well within the limit for
 * tags. isLocalImageTag recognises it by that prefix.
 */
export function forkImageTag(commit: string): string {
  if (!COMMIT.test(commit)) throw new Error("A fork build needs a resolved commit to tag.");
  return `${LOCAL_IMAGE_TAG}-${commit}`;
}

export function commitImageTag(commit: string): string {
  if (!COMMIT.test(commit)) throw new Error("A commit tag needs a resolved commit.");
  return `sha-${commit}`;
}

/**
 * The dash matters: "localhost" starts with the same letters and isn't a local tag.
 */
export const isLocalImageTag = (tag: string): boolean =>
  tag === LOCAL_IMAGE_TAG || tag.startsWith(`${LOCAL_IMAGE_TAG}-`);

export function parseReleaseTag(text: string): ReleaseTag | undefined {
  // The "v" and all three numbers are required, so "latest", "v1.2" and "1.2.0" give undefined.
  const match = /^v(\d+)\.(\d+)\.(\d+)(?:-([A-Za-z0-9.-]+))?$/.exec(text);
  if (!match) return undefined;
  const [tag, major, minor, patch, prerelease] = match;
  const numbers = { major: Number(major), minor: Number(minor), patch: Number(patch) };
  return { tag, ...numbers, ...(prerelease !== undefined && { prerelease }) };
}

/** A release comes after all that led to it. */
export function compareReleaseTags(a: ReleaseTag, b: ReleaseTag): number {
  // A difference of zero is falsy and hands over to the next number. For v1.10.0 and v1.9.9 major
  // gives 0, minor gives 10 - 9 = 1, and patch isn't looked at.
  const difference = a.major - b.major || a.minor - b.minor || a.patch - b.patch;
  // Done when the numbers decide, or when both have the same prerelease or none, which gives 0.
  if (difference || a.prerelease === b.prerelease) return difference;
  if (a.prerelease === undefined) return 1;
  if (b.prerelease === undefined) return -1;
  return a.prerelease < b.prerelease ? -1 : 1;
}

/** From the output of `git ls-remote`. */
export function parseLsRemoteTags(output: string): string[] {
  // A line without a tab, such as the empty one at the end, becomes "" and is dropped by tagOf.
  const references = output.split("\n").map((line) => line.split("\t")[1]?.trim() ?? "");
  // An annotated tag is listed twice, as itself and with the ^{} ending. Both reduce to one name,
  // which the set keeps once.
  return [...new Set(references.map((reference) => tagOf(reference)))].filter(
    (tag) => tag !== undefined,
  );
}

/** From the output of `git ls-remote`. */
export function parseLsRemoteReleases(output: string): Release[] {
  // Collects up to two digests for each tag. A map keeps the order of insertion, so the releases
  // come out in the order of the listing.
  const commits = new Map<string, { plain?: string; peeled?: string }>();
  for (const line of output.split("\n")) {
    const [digest = "", reference = ""] = line.trim().split(/\s+/);
    const tag = tagOf(reference);
    if (tag === undefined || !COMMIT.test(digest)) continue;
    const kind = reference.endsWith(PEELED) ? "peeled" : "plain";
    // Merged with what is already known of the tag, so it doesn't matter which of its two lines
    // comes first.
    commits.set(tag, { ...commits.get(tag), [kind]: digest });
  }
  // For an annotated tag the plain digest names the tag object, so the peeled one is the commit. A
  // lightweight tag has just the plain line, which is the commit already.
  return [...commits].map(([tag, { plain = "", peeled }]) => ({ tag, commit: peeled ?? plain }));
}

export const selectLatestReleaseTag = (tags: readonly string[]): string | undefined =>
  selectLatestRelease(tags.map((tag) => ({ tag })))?.tag;

/** Versions that only lead to a release don't count. */
export function selectLatestRelease<Tagged extends { tag: string }>(
  releases: readonly Tagged[],
): Tagged | undefined {
  let latest: { release: Tagged; version: ReleaseTag } | undefined;
  for (const release of releases) {
    const version = parseReleaseTag(release.tag);
    // Tags that are no version, such as "latest", are passed over. If nothing is left, the result
    // is undefined.
    if (!version || version.prerelease !== undefined) continue;
    // Strictly greater, so the earlier of two equal versions stays.
    if (!latest || compareReleaseTags(version, latest.version) > 0) latest = { release, version };
  }
  return latest?.release;
}

function tagOf(reference: string): string | undefined {
  if (!reference.startsWith(TAG_REFERENCE)) return undefined;
  const name = reference.slice(TAG_REFERENCE.length);
  // "v1.0.0^{}" becomes "v1.0.0". The ending has to go before the check, which allows neither ^
  // nor braces.
  const tag = name.endsWith(PEELED) ? name.slice(0, -PEELED.length) : name;
  return isValidImageTag(tag) ? tag : undefined;
}
