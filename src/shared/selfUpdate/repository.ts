/**
 * From where a self-hosted server takes its updates. Address and branch become arguments of git,
 * so whatever could be read as an option, a command or a credential is refused.
 */

export const OFFICIAL_REPO_URL = "https://download.tuvi.example/server";
export const OFFICIAL_RELEASE_FEED_URL = `${OFFICIAL_REPO_URL}/releases.json`;
export const DEFAULT_UPDATE_BRANCH = "main";
/**
 * The name that git clone gives to the repository it copied from.
 */
export const DEFAULT_UPDATE_REMOTE = "origin";

const REPO_URL_MAX_LENGTH = 400;
const BRANCH_MAX_LENGTH = 200;

/** "user@host:path", as ssh takes it. */
const SHORT_ADDRESS = /^([\w.-]+)@(?!-)([\w.-]+):([^:]+)$/;
const BAD_PATH = { error: "That does not look like a git repository path." };
const BAD_BRANCH = { error: "That branch name has characters git rejects." };

/**
 * Either the value under its key or an error, never both. Callers tell them apart with "error" in
 * result, and have to do so before they read the value.
 */
export type Checked<Key extends string> = { [key in Key]: string } | { error: string };

export function normalizeRepoUrl(text: string): Checked<"url"> {
  const address = text.trim();
  if (!address) return { error: "A repository URL is required." };
  if (address.length > REPO_URL_MAX_LENGTH) return { error: "That repository URL is too long." };
  if (hasUnsafeCharacter(address)) {
    return { error: "A repository URL cannot contain spaces or control characters." };
  }
  if (address.startsWith("-")) return { error: "A repository URL cannot start with a dash." };
  // Has to come before the general checks: the official address has a single path segment, and
  // normalizePath demands two, so it would be refused further down.
  if (isOfficialRepoUrl(address)) return { url: OFFICIAL_REPO_URL };

  // Without a match there is no user, and the text is treated as a URL. An address with a protocol
  // can't match, since neither ":" nor "/" may stand before the @.
  const [, user, host, path = ""] = SHORT_ADDRESS.exec(address) ?? [];
  if (!user) return normalizeUrl(address);
  const repository = normalizePath(path);
  // Put together again from the checked parts: "git@codehost:/a//b" becomes "git@codehost:a/b".
  return repository ? { url: `${user}@${host}:${repository}` } : BAD_PATH;
}

/** The same for every address of one repository. Nothing for an address that is refused. */
export function repoIdentity(text: string): string | undefined {
  const normalized = normalizeRepoUrl(text);
  if ("error" in normalized) return undefined;
  // The short form is no URL that could be parsed, so its host and path come from the pattern.
  const [, , shortHost, shortPath] = SHORT_ADDRESS.exec(normalized.url) ?? [];
  const { hostname, pathname } = shortHost
    ? { hostname: shortHost, pathname: shortPath ?? "" }
    : new URL(normalized.url);
  return `${hostname}/${pathname.replace(/^\//, "").replace(/\.git$/, "")}`.toLowerCase();
}

/**
 * Ignores one slash at the end and is otherwise exact, capitals included.
 */
export const isOfficialRepoUrl = (text: string): boolean =>
  text.replace(/\/$/, "") === OFFICIAL_REPO_URL;

export function normalizeUpdateBranch(text: string): Checked<"branch"> {
  const branch = text.trim();
  if (!branch) return { error: "A branch name is required." };
  if (branch.length > BRANCH_MAX_LENGTH) return { error: "That branch name is too long." };
  // The pattern adds what git forbids in names, and \s also covers blanks beyond ASCII that
  // hasUnsafeCharacter lets through.
  if (hasUnsafeCharacter(branch) || /[\s~^:?*[\\]/.test(branch)) return BAD_BRANCH;
  if (branch.startsWith("-")) return { error: "A branch name cannot start with a dash." };
  const segments = branch.split("/");
  // Git reads "@" as HEAD, ".." as a range and "@{" as a reflog entry. Splitting "/a", "a/" or
  // "a//b" leaves an empty segment, so one test refuses all three.
  const isRefused =
    branch === "@" ||
    branch.includes("..") ||
    branch.includes("@{") ||
    branch.endsWith(".") ||
    segments.some((part) => part === "" || part.startsWith(".") || part.endsWith(".lock"));
  return isRefused ? BAD_BRANCH : { branch };
}

export function validateUpdateRequest({
  repoUrl,
  branch,
}: {
  /**
   * Typed unknown because the values are tested at run time: anything but a string ends in an
   * error, not in an exception from trim.
   */
  repoUrl?: unknown;
  branch?: unknown;
}) {
  if (typeof repoUrl !== "string") return { error: "A repository URL is required." };
  if (typeof branch !== "string") return { error: "A branch is required." };
  const address = normalizeRepoUrl(repoUrl);
  if ("error" in address) return address;
  const target = normalizeUpdateBranch(branch);
  if ("error" in target) return target;
  // Asked of the normalized address, so a blank or a slash at the end doesn't make the official
  // repository look like a fork.
  const official = isOfficialRepoUrl(address.url);
  return { request: { repoUrl: address.url, branch: target.branch, official } };
}

/** What a plan hands to git. Throws with the sentence that says what is wrong. */
export function checkedGitSource(source: { repoUrl?: string; branch?: string; remote?: string }) {
  // No address is fine and means that the remote stays as it is configured. An empty string is an
  // address, and is refused.
  const address = source.repoUrl === undefined ? undefined : normalizeRepoUrl(source.repoUrl);
  if (address && "error" in address) throw new Error(address.error);
  const target = normalizeUpdateBranch(source.branch ?? DEFAULT_UPDATE_BRANCH);
  if ("error" in target) throw new Error(target.error);
  // Only a missing remote gets the default. An empty one reaches the test below and throws.
  const remote = source.remote ?? DEFAULT_UPDATE_REMOTE;
  // With a colon it would be an address of its own, and some of those run commands.
  if (/^$|^-|[\s:]/.test(remote)) throw new Error(`Refusing an unusable git remote: ${remote}`);
  return { repoUrl: address?.url, branch: target.branch, remote };
}

function normalizeUrl(text: string): Checked<"url"> {
  const url = URL.canParse(text) ? new URL(text) : undefined;
  if (!url) return { error: "Enter an https:// or ssh:// git URL." };
  // host includes the port and hostname doesn't. The dash test needs the bare name, while the
  // rebuilt address keeps the port.
  const { protocol, username, host, hostname } = url;
  if (protocol !== "https:" && protocol !== "ssh:") {
    return { error: "Only https:// and ssh:// git remotes are allowed." };
  }
  // A host that begins with a dash would reach ssh as an option.
  if (!hostname || hostname.startsWith("-")) return { error: "That URL has no host." };
  // Over ssh a user name is normal, as in "git@". Over https it may be a token, so it is refused
  // even without a password.
  if (url.password || (username && protocol === "https:")) {
    return { error: "Do not put credentials in the repository URL." };
  }
  // An empty name passes. URL parsing percent-encodes special characters, and the % then fails
  // here.
  if (!/^[\w.-]*$/.test(username))
    return { error: "That SSH username has unsupported characters." };
  if (url.search || url.hash) {
    return { error: "A repository URL cannot carry a query string or fragment." };
  }
  const path = normalizePath(url.pathname);
  // Built from the checked parts instead of returning the input, so nothing that was not looked at
  // gets through. Without a user the middle part is an empty string.
  return path ? { url: `${protocol}//${username && `${username}@`}${host}/${path}` } : BAD_PATH;
}

function normalizePath(path: string): string | undefined {
  const segments = path.split("/").filter((segment) => segment !== "");
  // The % is not allowed, so an encoded slash or dot can't slip by. "." and ".." match the pattern
  // and need their own test.
  const isFine = segments.every((part) => /^[\w.-]+$/.test(part) && part !== "." && part !== "..");
  // "acme/tools" is the shortest shape that passes; "tools" alone gives undefined, and so does an
  // empty path.
  return isFine && segments.length >= 2 ? segments.join("/") : undefined;
}

function hasUnsafeCharacter(text: string): boolean {
  // Space and everything below it, which includes tab and line ends, plus the delete character.
  return [...text].some((letter) => letter <= " " || letter === "\x7f");
}
