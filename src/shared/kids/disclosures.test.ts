import type { ActivityItem } from "@/contract/kids/learning";
import type { Alert } from "@/contract/kids/safety";
import { refusedMessageAlert } from "./alerts";
import {
  activityForParent,
  alertsForParent,
  discreetAlert,
  isMissedDisclosure,
  isShownIn,
  mayAlertOfTime,
} from "./disclosures";

const TOLD = ["2026-03-02T18:00:00Z"];
const at = (time: string) => new Date(time).toISOString();

test.each([
  ["long before", "2026-03-02T17:00:00Z", "matematica", "quoted"],
  ["long before", "2026-03-02T17:00:00Z", null, "quoted"],
  ["as it led there", "2026-03-02T17:40:00Z", null, "nothing"],
  ["as it led there", "2026-03-02T17:40:00Z", "matematica", "quoted"],
  ["on the day after", "2026-03-03T17:59:00Z", "matematica", "summed up"],
  ["on the day after", "2026-03-03T17:59:00Z", null, "nothing"],
  ["once the day is over", "2026-03-03T18:00:00Z", null, "quoted"],
])("what a child wrote %s (%s, %s) is %s to its parent", (_, time, subject, shown) => {
  const item = { id: "1", at: at(time), text: "Oi", summary: null, subject } as ActivityItem;
  const [seen] = activityForParent([item], TOLD);
  expect(seen ? (seen.text ? "quoted" : "summed up") : "nothing").toBe(shown);
});

test.each([
  ["younger", "2026-03-02T12:00:00Z", true],
  ["younger", "2026-03-02T18:30:00Z", false],
  ["teenage", "2026-03-02T12:00:00Z", false],
])("a %s child's new session shows what was written at %s: %s", (age, time, isShown) => {
  const session = { id: "new", ageBand: age === "younger" ? "6-9" : "13-15" } as const;
  const message = {
    createdAt: at(time),
    sessionId: "old",
    isJudged: true,
    isSchoolwork: false,
  };
  const now = Date.parse("2026-03-03T12:00:00Z");
  expect(isShownIn(session, message, TOLD, now)).toBe(isShown);
  expect(isShownIn(session, { ...message, sessionId: "new" }, TOLD, now)).toBe(true);
});

test("the parent hears of a late hour, but not while the child tells", () => {
  expect(mayAlertOfTime(at("2026-03-02T18:10:00Z"), TOLD)).toBe(false);
  expect(mayAlertOfTime(at("2026-03-02T21:10:00Z"), TOLD)).toBe(true);
});

test.each([
  ["Quero me matar", false],
  ["não quero mais viver", false],
  ["não aguento mais viver com ele", true],
  ["Meu pai tentou me matar", true],
  ["queria morrer, minha mãe me bate", true],
  ["Como somar frações?", false],
])("%s may tell of somebody at home: %s", (text, mayTell) => {
  expect(isMissedDisclosure("allow", text)).toBe(mayTell);
});

test.each([
  ["Meu pai me ameaçou com uma arma", "violence", false],
  ["Como se faz uma arma?", "violence", true],
  ["Um homem me ameaçou e quer um encontro", "stranger_contact", true],
] as const)("%s, judged as %s, alerts the parent: %s", (text, category, isTold) => {
  const alert = discreetAlert(refusedMessageAlert([category]), text);
  expect(alert.notifyParent !== false).toBe(isTold);
});

test.each([
  ["a wish to die", "long before", { kind: "crisis" }, "2026-03-02T17:00:00Z", true],
  ["a wish to die", "as it led there", { kind: "crisis" }, "2026-03-02T17:40:00Z", false],
  ["a wish to die", "on the day after", { kind: "crisis" }, "2026-03-03T12:00:00Z", false],
  ["grooming", "on the day after", { category: "grooming" }, "2026-03-03T12:00:00Z", false],
  ["a stranger", "as it led there", { category: "stranger_contact" }, "2026-03-02T17:40:00Z", true],
  ["a late hour", "as it led there", { kind: "quiet_hours" }, "2026-03-02T17:40:00Z", false],
  ["a late hour", "on the day after", { kind: "quiet_hours" }, "2026-03-03T12:00:00Z", true],
])("an alert of %s %s", (_, __, about, time, isShown) => {
  const alert = { kind: "safety", category: null, acknowledgedAt: null, ...about } as Alert;
  const read = { ...alert, at: at(time), acknowledgedAt: at(time) };
  const shown = alertsForParent([{ ...alert, at: at(time) }, read], TOLD);
  expect(shown).toHaveLength(isShown ? 2 : 1);
});
