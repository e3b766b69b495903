import {
  ambientValue,
  listenMode,
  roomAutomatedSenders,
  type SenderPolicies,
  senderPolicy,
  withRollupHours,
  withSenderMode,
  withTypedHours,
} from "./senderPolicy";

const ci = { id: "ci", name: "Build" };

test.each([null, true, false])("listening %s comes back from its mode", (ambient) => {
  expect(ambientValue(listenMode(ambient))).toBe(ambient);
});

test("a sender with a policy that also posted is listed once, under its newer name", () => {
  const policies: SenderPolicies = {
    ci: { name: "Old", mode: "user" },
    gone: { name: "Alarm", mode: "ignore" },
  };
  expect(roomAutomatedSenders(policies, [ci])).toEqual([{ id: "gone", name: "Alarm" }, ci]);
});

test("of two senders with one name, the one that is changed keeps its place", () => {
  const twins = ["first", "second"].map((id) => ({ id, name: "Build" }));
  const policies = twins.reduce<SenderPolicies>(
    (held, twin) => withSenderMode(held, twin, "user"),
    {},
  );
  const changed = withSenderMode(policies, { id: "first", name: "Build" }, "action");
  expect(roomAutomatedSenders(changed, [])).toEqual(twins);
});

test("a sender called like an object's own property has no policy until it gets one", () => {
  for (const id of ["constructor", "__proto__"]) {
    const odd = { id, name: "Odd" };
    expect(senderPolicy({}, odd)).toEqual({ name: "Odd", mode: "ignore" });
    expect(senderPolicy(withSenderMode({}, odd, "user"), odd).mode).toBe("user");
  }
});

test("hours go with the mode that needs them", () => {
  const grouped = withSenderMode({}, ci, "rollup");
  expect(grouped).toEqual({ ci: { name: "Build", mode: "rollup", rollupHours: 6 } });
  expect(withSenderMode(grouped, ci, "action")).toEqual({ ci: { name: "Build", mode: "action" } });
});

test.each([
  ["0", 1],
  ["", 1],
  ["12.5", 13],
  ["1000", 720],
  ["often", 6],
])("the typed hours %j are saved as %d", (typed, rollupHours) => {
  const hours = new Map([["ci", typed]]);
  const grouped = withRollupHours({}, ci, 2);
  expect(withTypedHours(grouped, [ci], hours)).toMatchObject({ ci: { rollupHours } });
  const acting = withSenderMode(grouped, ci, "action");
  expect(withTypedHours(acting, [ci], hours)).toBe(acting);
});
