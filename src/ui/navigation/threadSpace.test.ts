/*
 * Checks the pure functions that decide, from a route's parameters and the selected space, whether
 * a chat is shown, needs a switch or can't be reached. None of them keeps state.
 */
import { threadRouteId, threadRouteSpaceOnFocus, threadSpaceRequest } from "./threadSpace";

test.each([
  ["no space", undefined, { action: "show" }],
  ["the space on screen", "s1", { action: "show" }],
  ["another space", " s2 ", { action: "switch", spaceId: "s2" }],
  ["another space in a list", [["s2"]], { action: "switch", spaceId: "s2" }],
  ["a blank", " ", { action: "unavailable" }],
  ["two spaces", ["s1", "s2"], { action: "unavailable" }],
])("a route that names %s", (_, param, request) => {
  expect(threadSpaceRequest(param, "s1")).toEqual(request);
});

test("a chat that comes back to the front takes the selected space and forgets its failure", () => {
  const away = { focused: false, appliedFocus: false, activeSpaceId: "s1", liveSpaceId: "s2" };
  // `focused` differs from `appliedFocus`, which marks a focus not yet acted on.
  const back = { ...away, focused: true, switchFailed: true };
  expect(threadRouteSpaceOnFocus(back)).toEqual({
    ...back,
    appliedFocus: true,
    activeSpaceId: "s2",
    switchFailed: false,
  });
  const still = { ...away, switchFailed: false };
  // Identity matters here: with nothing to apply, the same object comes back and not a copy.
  expect(threadRouteSpaceOnFocus(still)).toBe(still);
});

test("each chat stands in the stack once", () => {
  // An empty id gives no route id.
  expect(threadRouteId("thread", { botId: "b1" })).toBe('["thread","b1"]');
  expect(threadRouteId("thread", { botId: "" })).toBeUndefined();
});
