/*
 * Exercises the planner from the signals of a step to the ordered routes, or to the error thrown
 * when none may serve. Small policies are built from one plain route with a few members changed,
 * and plans are compared by route ids. The last test covers the way in, where a stored policy is
 * parsed before it can be planned with.
 */
import {
  classifyInferenceStep,
  InferenceRoutingError,
  inferencePolicyFromStored,
  planInferenceRoute,
} from "./routePlanner";
import type { InferenceRoute, InferenceRoutingPolicy, InferenceStepSignals } from "./routingPolicy";

// In the row with two tools web_search stands first, yet shell decides: families are searched in
// their own order, not in that of the step's tools. An unknown tool is passed over.
test.each<[string, InferenceStepSignals, string]>([
  ["its kind, when told", { kind: "triage", tools: ["shell"] }, "triage"],
  ["embedding before anything else", { embedding: true, computerUse: true }, "embeddings"],
  ["the heaviest of its tools", { tools: ["web_search", "shell"] }, "coding"],
  ["a tool for reading", { tools: ["unheard_of", "read_history"] }, "summarization"],
  ["nothing at all", {}, "triage"],
])("a step is judged by %s", (_, signals, kind) => {
  expect(classifyInferenceStep(signals)).toBe(kind);
});

/**
 * By default a route names no connection, so it fails a residency rule unless crossing the border
 * is allowed.
 */
const route = (id: string, more?: Partial<InferenceRoute>): InferenceRoute => ({
  id,
  provider: "acme",
  modelId: "m",
  tier: "economy",
  capability: "chat",
  ...more,
});
const brazil = { residency: { region: "br" } };

/**
 * Triage falls to the economy tier by default, which is also the tier of a plain route, so most
 * policies here need no tiers of their own.
 */
function plan(policy: InferenceRoutingPolicy, kind: InferenceStepSignals["kind"] = "triage") {
  const { routes, ...rest } = planInferenceRoute(policy, { kind });
  return { ...rest, routes: routes.map((one) => one.id) };
}

test("routes are tried by priority, then by name", () => {
  // Without a priority "b" counts as 0 and ties with "a", so the id decides between them; 5 puts
  // "late" at the end.
  const routes = [route("late", { priority: 5 }), route("b"), route("a", { priority: 0 })];
  expect(plan({ routes }).routes).toEqual(["a", "b", "late"]);
  expect(plan({ routes, fallback: false }).routes).toEqual(["a"]);
});

test("a step gets routes of its tier that can do it", () => {
  const routes = [
    route("cheap"),
    route("vectors", { capability: "embeddings" }),
    route("best", { tier: "frontier" }),
  ];
  expect(plan({ routes }, "embeddings").routes).toEqual(["vectors"]);
  expect(plan({ routes }, "coding")).toMatchObject({ tier: "frontier", routes: ["best"] });
  // Lowering coding to economy changes the tier alone: "vectors" is economy too, but stays out
  // because it cannot chat.
  expect(plan({ routes, tiers: { coding: "economy" } }, "coding").routes).toEqual(["cheap"]);
});

test("a pin overrules tier and ability", () => {
  const vectors = route("pin", { tier: "frontier", capability: "embeddings" });
  expect(plan({ routes: [route("a"), vectors], pins: { triage: "pin" } })).toEqual({
    step: "triage",
    tier: "frontier",
    source: "pin",
    routes: ["pin"],
  });
});

test("data stays in its region, unless it may cross the border", () => {
  const routes = [
    route("abroad", { residency: "us", credentialId: "c" }),
    route("home", { residency: "br", baseUrl: "https://a.example/v1" }),
    route("unbound", { residency: "br" }),
  ];
  // "abroad" names a connection in the wrong region, and "unbound" claims the right region without
  // a connection. Only "home" meets both conditions.
  expect(plan({ routes, ...brazil }).routes).toEqual(["home"]);
  const open = { region: "br", allowCrossBorder: true };
  expect(plan({ routes, residency: open }).routes).toHaveLength(3);
});

test.each<[string, InferenceRoutingPolicy, string, string]>([
  ["no routes", { routes: [] }, "no-route", "No economy route is available for triage."],
  [
    "none in the region",
    { routes: [route("a")], ...brazil },
    "residency-blocked",
    "No economy route for triage serves the workspace's region.",
  ],
  [
    "a pin to nowhere",
    { routes: [route("a")], pins: { triage: "gone" } },
    "unknown-pin",
    'No route named "gone" is available for this workspace.',
  ],
  [
    "a pin abroad",
    { routes: [route("a")], pins: { triage: "a" }, ...brazil },
    "residency-blocked",
    "The pinned route for triage does not serve the workspace's region.",
  ],
])("nothing is planned with %s", (_, policy, code, message) => {
  const failure = new InferenceRoutingError(code as "no-route", message, "triage", "economy");
  expect(() => plan(policy)).toThrow(failure);
  expect(() => plan(policy)).toThrow(expect.objectContaining({ code, step: "triage" }));
});

test("a stored policy counts whole or not at all", () => {
  // Capability is taken out to show that parsing fills in "chat" again.
  const { capability: _, ...stored } = route("a");
  expect(inferencePolicyFromStored({ routes: [stored], residency: "br" })).toEqual({
    routes: [route("a")],
    residency: { region: "br", allowCrossBorder: false },
  });
  // Capitals fail the pattern for regions, and the routes go with it; keeping them would leave a
  // policy without its region rule.
  expect(inferencePolicyFromStored({ routes: [stored], residency: "BR" })).toEqual({ routes: [] });
  expect(inferencePolicyFromStored()).toEqual({ routes: [] });
});
