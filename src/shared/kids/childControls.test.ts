import type { AgeBand } from "@/contract/kids/kidsValues";
import { applyChildControlsPatch, defaultChildControls } from "./childControls";

function change(ageBand: AgeBand, patch: object, expectedVersion = 0) {
  const current = defaultChildControls({ profileId: "p", ageBand });
  return applyChildControlsPatch({ current, ageBand, expectedVersion, patch });
}
const quiet = (start: string, end: string) => ({ quietHours: { start, end } });

test.each<[string, AgeBand, object, string]>([
  ["more than the parent may see", "6-9", { visibility: "summary" }, "invalid_patch"],
  ["a day that is too short", "6-9", { dailyLimitMinutes: 10 }, "invalid_patch"],
  ["a computer", "10-12", { features: { computer: true } }, "computer_not_for_band"],
  ["photos", "16-17", { features: { homeworkPhoto: true } }, "homework_not_available"],
  ["a teenager's topics", "10-12", { contentLevel: "teen" }, "content_level_not_for_band"],
  ["a day that is too long", "10-12", { dailyLimitMinutes: 200 }, "limit_out_of_range"],
  ["no night", "13-15", quiet("22:00", "22:00"), "quiet_hours_invalid"],
  ["a short night", "6-9", quiet("22:00", "05:00"), "quiet_hours_too_short"],
  ["an unknown subject", "13-15", { directAnswerSubjects: ["physics"] }, "unknown_subject"],
])("a parent cannot allow %s", (_, band, patch, code) => {
  expect(change(band, patch)).toEqual({ ok: false, code });
});

test.each<[string, AgeBand, object]>([
  ["nothing", "6-9", {}],
  ["a computer", "13-15", { features: { computer: true } }],
  ["no photos", "6-9", { features: { homeworkPhoto: false } }],
  ["the longest day", "16-17", { dailyLimitMinutes: 480 }],
  ["the shortest night", "6-9", quiet("21:00", "05:00")],
  ["a teenager's shorter night", "13-15", quiet("22:00", "05:00")],
])("a parent can set %s", (_, band, patch) => {
  expect(change(band, patch)).toMatchObject({ ok: true, controls: { ...patch, version: 1 } });
});

test("a change made from an old version is refused before it is read", () => {
  expect(change("6-9", { visibility: 1 }, 3)).toEqual({ ok: false, code: "stale_version" });
});

test("what a change doesn't name stays as it was", () => {
  const result = change("6-9", {
    features: { web: true, voice: undefined },
    contentLevel: undefined,
  });
  expect(result).toMatchObject({
    controls: { contentLevel: "kids", features: { web: true, voice: false, routines: true } },
  });
});
