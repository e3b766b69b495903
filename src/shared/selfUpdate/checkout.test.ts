/*
 * Runs real git in a throwaway folder that holds a source repository and a clone of it, since the
 * update steps and the change detection depend on what git does with their arguments. The first
 * test moves the source ahead and carries out the git steps in the clone. The second edits files
 * in the clone and feeds the output of the listing commands through the parsers. The tests after
 * that need no repository: they pass plain values to the availability decision and to the restart
 * advice.
 */
import { execFileSync } from "node:child_process";
import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { decideUpdateAvailability, parseGitStatusPorcelain, updateSteps } from "./checkout";
import {
  gitIndexContentDiffArgv,
  gitStatusArgv,
  gitUntrackedFilesArgv,
  gitWorktreeContentDiffArgv,
  parseGitNameOnly,
  resolveTrackedDirtyPaths,
} from "./localChanges";
import { detectRestartSupervisor, restartSupervisorAdvice } from "./restartSupervisor";

describe("in a real repository", () => {
  let folder: string;
  // Name and email go along with each call, so a commit works on a machine where git has no
  // identity set. A git command that fails throws here, and with it the test fails.
  const git = (place: string, args: string[]) =>
    execFileSync("git", ["-c", "user.name=a", "-c", "user.email=a@a.example", ...args], {
      cwd: join(folder, place),
      encoding: "utf8",
      stdio: ["ignore", "pipe", "ignore"],
    });
  const commit = (text: string) => {
    writeFileSync(join(folder, "source", "a.txt"), text);
    git("source", ["add", "."]);
    git("source", ["commit", "-qm", "Change"]);
    return git("source", ["rev-parse", "HEAD"]).trim();
  };

  // The clone is made after the first commit, so whatever a test commits later is unknown to it
  // until a fetch step runs.
  beforeEach(() => {
    folder = mkdtempSync(join(tmpdir(), "self-update-"));
    git(".", ["init", "-q", "-b", "main", "source"]);
    commit("one\ntwo\n");
    git(".", ["clone", "-q", "source", "checkout"]);
  });
  afterEach(() => rmSync(folder, { recursive: true }));

  test("the checkout moves to the commit that was examined, not to a newer one", () => {
    const targetCommit = commit("one\ntwo\nthree\n");
    // By the time of the fetch, main points at this commit. A merge of the branch instead of the
    // examined commit would end here.
    commit("newer\n");
    const remoteUrl = "https://codehost/acme/tools";
    // The address is just checked: without repointRemote the fetch goes to origin, which the clone
    // has set to the local source. The blanks around the commit must be trimmed before git gets
    // it.
    const steps = updateSteps({ remoteUrl, targetCommit: ` ${targetCommit}\n`, branch: "main" });
    for (const { args } of steps.filter(({ command }) => command === "git")) git("checkout", args);
    expect(git("checkout", ["rev-parse", "HEAD"]).trim()).toBe(targetCommit);
  });

  test("only real changes make a checkout dirty", () => {
    const run = (args: string[]) => git("checkout", args);
    const dirtyPaths = () =>
      resolveTrackedDirtyPaths({
        contentDiffOk: true,
        contentChanged: [gitWorktreeContentDiffArgv(), gitIndexContentDiffArgv()].flatMap((args) =>
          parseGitNameOnly(run(args)),
        ),
        porcelainChanged: parseGitStatusPorcelain(run(gitStatusArgv())).changed,
        untrackedPaths: parseGitNameOnly(run(gitUntrackedFilesArgv())),
      }).dirtyPaths;

    // Same words with other line ends: both content diffs stay empty.
    writeFileSync(join(folder, "checkout", "a.txt"), "one\r\ntwo\r\n");
    expect(dirtyPaths()).toEqual([]);
    writeFileSync(join(folder, "checkout", "a.txt"), "one\r\nthree\r\n");
    writeFileSync(join(folder, "checkout", "new.txt"), "");
    expect(dirtyPaths()).toEqual(["a.txt", "new.txt"]);
    // Status is asked without untracked files, so new.txt is missing here although the list above
    // has it.
    expect(parseGitStatusPorcelain(run(gitStatusArgv()))).toEqual({
      clean: false,
      changed: ["a.txt"],
    });
  });
});

test.each([
  [
    "a reason against it",
    { checkoutReason: "No git." },
    { status: "unavailable", reason: "No git." },
  ],
  [
    "no commit",
    { commit: "a" },
    { status: "unavailable", reason: "Could not read the current commit." },
  ],
  [
    "local changes at the newest commit",
    { commit: "a", targetCommit: "a", status: { clean: false, changed: ["x"] } },
    { status: "dirty", changed: ["x"] },
  ],
  ["the newest commit", { commit: "a", targetCommit: "a" }, { status: "up-to-date", commit: "a" }],
  [
    "a newer commit",
    { commit: "a", targetCommit: "b" },
    { status: "available", commit: "a", targetCommit: "b", behindBy: 0 },
  ],
])("with %s", (_, input, availability) => {
  expect(decideUpdateAvailability(input)).toEqual(availability);
});

test("the operator learns who starts the server again", () => {
  const advice = (environment: Record<string, string>) =>
    restartSupervisorAdvice(detectRestartSupervisor(environment));
  // With the signs of both supervisors present, the advice for systemd is expected.
  expect(advice({ INVOCATION_ID: "1", pm_id: "0" })).toContain("systemd will start it");
  expect(advice({ pm_id: " 0 " })).toContain("pm2 will start it");
  expect(advice({})).toContain('(for example "docker" with restart: unless-stopped');
});
