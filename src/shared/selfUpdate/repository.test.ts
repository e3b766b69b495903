/*
 * Feeds good and bad addresses, branches and remotes to the checks that stand between a request
 * and git. Tables cover single addresses with the exact form they are turned into or the reason
 * for refusal. The last group goes through the two planners instead, to show that both of them
 * apply the checks and throw before they return any step. Nothing is executed here.
 */
import { updateSteps } from "./checkout";
import { composeUpdatePlan } from "./compose";
import {
  normalizeRepoUrl,
  normalizeUpdateBranch,
  OFFICIAL_REPO_URL,
  repoIdentity,
  validateUpdateRequest,
} from "./repository";

test.each([
  [" git@codehost:Acme/Tools.git ", "git@codehost:Acme/Tools.git"],
  ["https://CodeHost/acme//tools/", "https://codehost/acme/tools"],
  ["ssh://git@host:2222/acme/tools", "ssh://git@host:2222/acme/tools"],
  [`${OFFICIAL_REPO_URL}/`, OFFICIAL_REPO_URL],
])("takes %s", (address, url) => {
  // The short form keeps its capitals, while URL parsing lowers the host of an https address.
  // Doubled and trailing slashes disappear in the second row.
  expect(normalizeRepoUrl(address)).toEqual({ url });
});

test.each([
  ["no address", " ", "A repository URL is required."],
  ["an option", "--upload-pack=touch /tmp/x", "A repository URL cannot contain spaces"],
  ["a dash", "-https://host/a/b", "A repository URL cannot start with a dash."],
  ["a command", "ext::sh", "Only https:// and ssh:// git remotes are allowed."],
  ["plain http", "http://host/acme/tools", "Only https:// and ssh:// git remotes are allowed."],
  ["a file", "/srv/git/tools", "Enter an https:// or ssh:// git URL."],
  ["a host that ssh reads as an option", "ssh://-oProxyCommand=x/a/b", "That URL has no host."],
  ["the same in the short form", "git@-oProxyCommand:a/b", "Enter an https:// or ssh://"],
  ["a token", "https://user@codehost/acme/tools", "Do not put credentials in the repository URL."],
  ["a password", "ssh://git:pw@codehost/acme/tools", "Do not put credentials"],
  ["a query", "https://host/acme/tools?x=1", "A repository URL cannot carry a query string"],
  ["a short path", "git@codehost:tools", "That does not look like a git repository path."],
  ["a very long one", `https://host/a/${"b".repeat(400)}`, "That repository URL is too long."],
])("refuses %s", (_, address, error) => {
  // Several rows depend on the order of the checks: the option with a space is refused for the
  // space, not the dash. "ext::sh" parses as a URL with the protocol "ext:", while
  // "/srv/git/tools" doesn't parse at all. The long address has 15 + 400 characters, over the
  // limit of 400.
  expect(normalizeRepoUrl(address)).toEqual({ error: expect.stringContaining(error) });
});

test("knows a repository by each of its addresses", () => {
  const addresses = [
    "git@codehost:Acme/Tools.git",
    "ssh://git@codehost:22/acme/tools",
    "https://codehost/acme/tools",
  ];
  // User, protocol, port and capitals must all drop out for the three to become one entry.
  expect(new Set(addresses.map(repoIdentity))).toEqual(new Set(["codehost/acme/tools"]));
});

test("branches are those that git takes", () => {
  const isTaken = (branch: string) => "branch" in normalizeUpdateBranch(branch);
  expect(["feature/x", "release-1.2", " stable "].every(isTaken)).toBe(true);
  // The comma at the end adds an empty name to the list, which must be refused too.
  const refused = "-x,a..b,a@{1},@,a.,/a,a/,a//b,a/.b,a/b.lock,a b,a:b,a\\b,a\x7f,".split(",");
  expect(refused.filter(isTaken)).toEqual([]);
});

test("a request tells whether it asks for the official distribution", () => {
  const request = { repoUrl: OFFICIAL_REPO_URL, branch: "main", official: true };
  // The answer holds the normalized values: the slash and the blank are gone.
  expect(validateUpdateRequest({ repoUrl: `${OFFICIAL_REPO_URL}/`, branch: " main" })).toEqual({
    request,
  });
  expect(validateUpdateRequest({ repoUrl: OFFICIAL_REPO_URL })).toEqual({
    error: "A branch is required.",
  });
});

describe("no plan hands git", () => {
  const fork = "https://codehost/acme/tools";
  // A valid commit, so that updateSteps can't throw because of it and hide a missing check of the
  // changed field.
  const targetCommit = "a".repeat(40);
  const target = { composeFiles: ["compose.yml"] };

  test.each([
    ["a branch that is an option", { branch: "--upload-pack=COMMAND" }],
    ["a remote that is an option", { remote: "--upload-pack=COMMAND" }],
    ["a remote that is a command", { remote: "ext::COMMAND" }],
    ["an address that is an option", { repoUrl: "--COMMAND", remoteUrl: "--COMMAND" }],
  ])("%s", (_, change) => {
    // The change is spread last and wins. The address appears under two names because one planner
    // reads remoteUrl and the other repoUrl.
    const update = { repoUrl: fork, remoteUrl: fork, branch: "main", targetCommit, ...change };
    expect(() => updateSteps(update)).toThrow();
    expect(() => composeUpdatePlan({ strategy: "build", target, ...update })).toThrow();
  });

  test("half a commit", () => {
    const update = { remoteUrl: fork, branch: "main", targetCommit: "abc1234" };
    expect(() => updateSteps(update)).toThrow("An update needs a full commit digest.");
  });
});
