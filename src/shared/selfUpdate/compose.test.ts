/*
 * Checks the planning side of a container update without starting Docker or git: the functions
 * return commands, steps or texts, and the tests compare those. One target is shared by the
 * command and plan tests, which replace single fields of it. The later tests cover the choice of
 * mode and project name, the rollback tag, image names, the newest release in git's tag listing,
 * and the rewriting of an environment file.
 */
import {
  composeUpArgv,
  composeUpdatePlan,
  resolveComposeProjectName,
  resolveExecutionMode,
  rollbackTarget,
} from "./compose";
import { upsertEnvAssignments } from "./envFile";
import {
  distributionImage,
  imageRef,
  isValidImageName,
  parseLsRemoteReleases,
  parseLsRemoteTags,
  selectLatestRelease,
  selectLatestReleaseTag,
} from "./images";

const target = { projectName: "demo", envFiles: [".env"], composeFiles: ["compose.yml"] };

test("services are recreated with the files of the deployment", () => {
  // The expected arguments are split at blanks, which works as long as none of them contains one.
  expect(composeUpArgv(target)).toEqual({
    command: "docker",
    args: "compose -p demo --env-file .env --file compose.yml up --detach --wait --wait-timeout 300 --pull never --no-build api worker web".split(
      " ",
    ),
  });
  // An empty name is refused and not replaced by the default. The next target has no name at all,
  // gets the default, and so fails at its missing files.
  expect(() => composeUpArgv({ ...target, projectName: "" })).toThrow("unusable Compose project");
  expect(() => composeUpArgv({ composeFiles: [] })).toThrow("no Compose file");
});

test("official images are downloaded, and a fork is built", () => {
  const plan = (update: object) =>
    composeUpdatePlan({ strategy: "build", target, ...update }).map(({ id }) => id);
  expect(plan({ strategy: "pull" })).toEqual(["pull", "recreate"]);
  expect(plan({ repoUrl: "https://codehost/a/b" })).toEqual([
    "fetch",
    "checkout",
    "merge",
    "recreate",
  ]);
  expect(plan({ repoUrl: "https://codehost/a/b", repointRemote: true })[0]).toBe("remote");
});

test("the deployment decides how and under which name it updates", () => {
  expect(resolveExecutionMode({ disabled: true, hasUpdater: true }).mode).toBe("unavailable");
  // With both ways open, the updater wins over the checkout.
  expect(resolveExecutionMode({ hasUpdater: true, hasCheckout: true })).toEqual({
    mode: "sidecar",
  });
  const names = { COMPOSE_PROJECT_NAME: " alpha ", TUVI_COMPOSE_PROJECT_NAME: "beta" };
  expect([names, {}].map(resolveComposeProjectName)).toEqual(["alpha", "tuvi-prod"]);
  expect(() => resolveComposeProjectName({ COMPOSE_PROJECT_NAME: "_a" })).toThrow("_a");
});

test("goes back only to another tag that was in use", () => {
  expect(rollbackTarget({ previousTag: "v1.2.0", currentTag: "v1.3.0" })).toEqual({
    tag: "v1.2.0",
  });
  // One case for each refusal: nothing recorded, a tag that starts with a dash, and the tag that
  // is already running.
  const refused = [{}, { previousTag: "-x" }, { previousTag: "v1", currentTag: "v1" }];
  expect(refused.map(rollbackTarget).every((result) => "error" in result)).toBe(true);
});

test("images have names that a registry takes", () => {
  const names = [
    "registry.internal:5000/acme/app",
    "localhost:5000/app",
    "a.b",
    "Acme/app",
    "a//b",
    "a--b",
  ];
  // "a.b" has a single component, so it is a path and no host. The last three fail for a capital
  // letter, an empty component and a doubled separator.
  expect(names.map(isValidImageName)).toEqual([true, true, true, false, false, false]);
  expect(distributionImage("app", { TUVI_IMAGE_REGISTRY: "reg.example/x" })).toBe(
    "reg.example/x/app",
  );
  expect(() => imageRef("app", "-v1")).toThrow("unusable image tag: -v1");
});

test("the newest release is found among all tags of a repository", () => {
  const [tagObject, commit, other] = ["a", "b", "c"].map((digit) => digit.repeat(40));
  const output = [
    `${tagObject}\trefs/tags/v1.10.0`,
    `${commit}\trefs/tags/v1.10.0^{}`,
    `${other}\trefs/tags/v1.9.9`,
    `${other}\trefs/tags/v2.0.0-rc.1`,
    `${other}\trefs/heads/v3.0.0`,
    `${other?.slice(1)}\trefs/tags/v4.0.0`,
  ].join("\n");
  // 1.10.0 beats 1.9.9 because numbers are compared, not text. The others drop out: a prerelease,
  // a branch, and a digest of 39 digits. The commit is the one on the line ending in ^{}, not the
  // tag object.
  expect(selectLatestRelease(parseLsRemoteReleases(output))).toEqual({ tag: "v1.10.0", commit });
  // This parser doesn't look at digests, so v4.0.0 stays in, and the two lines of v1.10.0 give one
  // entry.
  expect(parseLsRemoteTags(output)).toEqual(["v1.10.0", "v1.9.9", "v2.0.0-rc.1", "v4.0.0"]);
  expect(selectLatestReleaseTag(["v2.0.0-rc.1", "latest"])).toBeUndefined();
});

// Each row has a name, the text before, the values to set, and the exact text after. A rewritten
// line loses its export, quotes and trailing comment. An added key comes last, behind one blank
// line.
test.each([
  [
    "replaces a setting and adds another",
    "export TAG='v1.2.0' # pinned\nOTHER=1\n\n",
    { TAG: "v1.3.0", NEW_KEY: "x" },
    "TAG=v1.3.0\nOTHER=1\n\nNEW_KEY=x\n",
  ],
  ["keeps the line ends", "A=1\r\nB: 2", { B: "3" }, "A=1\r\nB=3\r\n"],
  [
    "leaves alone what only stands in a quoted value",
    'KEY="first\nTAG=no\n" # end\nTAG="a\nb"\n',
    { TAG: "v1" },
    'KEY="first\nTAG=no\n" # end\nTAG=v1\n',
  ],
  [
    "replaces every line of a setting",
    "\uFEFFA=1\n A = 'x\nA=\n",
    { A: "2" },
    "\uFEFFA=2\nA=2\nA=2\n",
  ],
  ["ends an empty file", "", {}, "\n"],
])("the environment file: %s", (_, text, values, result) => {
  expect(upsertEnvAssignments(text, values)).toBe(result);
});

test("no value can add a line to the environment file", () => {
  // The line feed would turn one value into two settings.
  expect(() => upsertEnvAssignments("", { A: "1\nB=2" })).toThrow(
    "Refusing to write the value of A.",
  );
  expect(() => upsertEnvAssignments("", { a: "1" })).toThrow("Refusing to write the env key a.");
});
