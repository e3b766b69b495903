/*
 * Covers the life of a build id: made from a time, read from a client's header, set as a minimum
 * by the server, and compared to decide whether a client must update. A malformed header is read
 * as null, while a malformed setting throws.
 */
import {
  buildIdAt,
  clientUpdateRequired,
  compareBuilds,
  isClientUpdateRequiredError,
  parseClientBuild,
  parseMinimumClientBuilds,
} from "./clientBuild";

const build = "20250102030405";

test("a build is named after its second in UTC", () => {
  // The milliseconds are cut off, not rounded: 678 of them leave the second at 05.
  expect(buildIdAt(new Date("2025-01-02T03:04:05.678Z"))).toBe(build);
});

// Only the outer blanks are trimmed, so "mobile " before the slash matches no known kind.
test.each([
  ["blanks around the whole", ` mobile/${build} `, { kind: "mobile", build }],
  ["a blank beside the slash", `mobile /${build}`, null],
  ["an unknown kind", `desktop/${build}`, null],
  ["a digit too few", `mobile/${build.slice(1)}`, null],
  ["a third piece", `mobile/${build}/x`, null],
  ["no header at all", undefined, null],
])("reading a client's build: %s", (_, header, parsed) => {
  expect(parseClientBuild(header)).toEqual(parsed);
});

test("the setting names a minimum for each kind, and the later entry wins", () => {
  const later = "20260102030405";
  // The empty entry between the two commas is skipped, and blanks around the equals sign are
  // dropped.
  expect(parseMinimumClientBuilds(`web=${build}, mobile = ${build},, web=${later}`)).toEqual({
    web: later,
    mobile: build,
  });
  expect(parseMinimumClientBuilds(undefined)).toEqual({});
});

// A valid entry stands in front, which shows that the message quotes the faulty entry and not the
// whole setting.
test.each([`desktop=${build}`, "web=2025", `web=${build}=x`])("the setting refuses %s", (entry) => {
  expect(() => parseMinimumClientBuilds(`mobile=${build}, ${entry}`)).toThrow(
    `Invalid TUVI_MIN_CLIENT_BUILD entry "${entry}": use web=YYYYMMDDHHMMSS or mobile=YYYYMMDDHHMMSS`,
  );
});

// A build equal to the minimum is accepted; only a strictly older one needs the update.
test.each([
  ["a second too old", "mobile/20250102030404", { mobile: build }, true],
  ["just new enough", `mobile/${build}`, { mobile: build }, false],
  ["no minimum for its kind", "mobile/20000101000000", { web: build }, false],
  ["a client that doesn't say", null, { mobile: build }, false],
])("update required: %s", (_, client, minimums, required) => {
  expect(clientUpdateRequired(client, minimums)).toBe(required);
});

test("builds of another form can't be compared", () => {
  expect(compareBuilds(build, build)).toBe(0);
  expect(compareBuilds(build, "2025")).toBeNull();
});

// Either the code or the status is enough, but it must sit on an object.
test.each([
  ["its code", { code: "CLIENT_UPDATE_REQUIRED" }, true],
  ["its status", { status: 426 }, true],
  ["another failure", { code: "CONFLICT", status: 409 }, false],
  ["nothing", null, false],
  ["a text", "CLIENT_UPDATE_REQUIRED", false],
])("a refused client is known by %s", (_, error, expected) => {
  expect(isClientUpdateRequiredError(error)).toBe(expected);
});
