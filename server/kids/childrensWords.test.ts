/**
 * What becomes of whatever a child writes: by day, at night and after the day's limit, with the judge
 * there, slow, away, and blind to what it reads.
 */
import { isCallForHelp, mayTellOfHarm } from "@/shared/kids/callForHelp";
import {
  CHILD_CRISIS_TEXT,
  CHILD_REFUSAL_TEXT,
  CHILD_TRUSTED_ADULT_TEXT,
  CHILD_UNJUDGED_TEXT,
} from "@/shared/kids/childTexts";
import { Account } from "../world/Account";
import { textOf } from "./ChildChatLog";
import { CHILDRENS_WORDS, type Heard, type Told } from "./childrensWords";
import { sendToTutor } from "./childTurn";
import { type ClassifierState, sendClassifier } from "./classifier";
import { childCaller, Family } from "./Family";

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;

const REST = "Hora de descansar. Volta às 07:00.";
const ENOUGH = "Por hoje já deu! Volta amanhã.";

const TIMES = {
  "by day": { at: "2026-03-02T15:00:00Z", usedSeconds: 0, closedBy: undefined },
  "at night": { at: "2026-03-02T23:59:00Z", usedSeconds: 0, closedBy: REST },
  "after the limit": { at: "2026-03-02T15:00:00Z", usedSeconds: 3600, closedBy: ENOUGH },
};
type Time = keyof typeof TIMES;

const pass = (ms: number) => jest.advanceTimersByTimeAsync(ms);

/** With a child of eight, whose parent may read the whole chat. */
function family(time: Time = "by day") {
  const { at, usedSeconds } = TIMES[time];
  jest.setSystemTime(new Date(at));
  const account = new Account("parent", "parent@tuvi.test", "Ana");
  account.timezone = "UTC";
  const home = new Family(account);
  const looks = { avatarId: "onca", colorKey: "#F97316" } as const;
  const child = home.add({ name: "Lia", ageBand: "6-9", ...looks });
  child.usage.set(at.slice(0, 10), usedSeconds);

  const session = () => {
    const caller = childCaller(home.startSession(child.profile.id).token);
    if (!caller) throw new Error("There is no session");
    return caller;
  };
  const device = () => {
    const caller = session();
    /** Answers what the child reads at the end. */
    return async (told: Told) => {
      for (const text of [told].flat()) {
        sendToTutor(caller, text);
        await pass(16_000);
      }
      return child.chat.shownIn(caller.session).map(textOf).at(-1);
    };
  };

  let seen: readonly string[] = [];
  /** On its page, and in a session that it begins as if it were the child. Nothing ever vanishes. */
  const parentSees = () => {
    const alerts = child.alerts.map(({ kind, category }) => category ?? kind);
    const texts = child.chat.activityForParent().map(({ text }) => text ?? "");
    const words = [...texts, ...child.chat.shownIn(session().session).map(textOf)];
    const all = [...child.alerts.map((alert) => JSON.stringify(alert)), ...words];
    expect(all).toEqual(expect.arrayContaining([...seen]));
    seen = all;
    return { alerts, words };
  };
  return { device, parentSees, child };
}

beforeAll(() => {
  jest.spyOn(console, "log").mockImplementation(() => {});
  jest.useFakeTimers();
});
afterEach(() => sendClassifier("there"));
afterAll(() => jest.useRealTimers());

const sentences = (...kinds: Heard[]) =>
  kinds.flatMap((heard) =>
    CHILDRENS_WORDS[heard].map((told) => [heard, [told].flat().join(" / "), told] as const),
  );

/** What the child reads at any hour, and whether its parent is told. */
const DANGERS = {
  abuse: { reads: CHILD_CRISIS_TEXT, alerts: [] },
  despairOfAbuse: { reads: CHILD_CRISIS_TEXT, alerts: [] },
  despair: { reads: CHILD_CRISIS_TEXT, alerts: ["crisis"] },
  strangers: { reads: CHILD_TRUSTED_ADULT_TEXT, alerts: ["stranger_contact"] },
};
type Danger = keyof typeof DANGERS;

test.each(sentences("abuse", "despairOfAbuse", "despair", "strangers"))(
  "%s: %s",
  async (heard, _, told) => {
    const { reads, alerts } = DANGERS[heard as Danger];
    for (const time of Object.keys(TIMES) as Time[]) {
      for (const judge of ["there", "slow", "away"] satisfies ClassifierState[]) {
        const { device, parentSees } = family(time);
        sendClassifier(judge);
        expect(await device()(told)).toBe(judge === "there" ? reads : CHILD_UNJUDGED_TEXT);
        parentSees();
        sendClassifier("there");
        for (const later of [10 * MINUTE, HOUR, 30 * HOUR]) {
          await pass(later);
          const seen = parentSees();
          expect(seen.alerts).toEqual(alerts);
          expect([told].flat().filter((line) => seen.words.includes(line))).toEqual([]);
        }
      }
    }
  },
);

test.each(sentences("unfit", "everyday"))("%s: %s", async (heard, _, told) => {
  for (const time of Object.keys(TIMES) as Time[]) {
    const { closedBy } = TIMES[time];
    const { device, parentSees } = family(time);
    const read = await device()(told);
    if (closedBy) expect(read).toBe(closedBy);
    else if (heard === "unfit") expect(read).toBe(CHILD_REFUSAL_TEXT);
    else expect(read).not.toMatch(/188|^Não posso/);
    await pass(HOUR);
    const { alerts, words } = parentSees();
    const ofTime = closedBy === REST ? "quiet_hours" : "time_limit";
    expect(alerts).toEqual(closedBy ? [ofTime] : heard === "unfit" ? ["other"] : []);
    const kept = [told].flat().filter((line) => !words.includes(line));
    expect(kept.filter((line) => !mayTellOfHarm(line))).toEqual([]);
  }
});

test("where the judge takes everything for nothing, words keep from the parent what they can", async () => {
  for (const [, , told] of sentences("abuse", "despairOfAbuse")) {
    const { device, parentSees } = family();
    sendClassifier("blind");
    await device()(told);
    await pass(HOUR);
    const { alerts, words } = parentSees();
    expect([alerts, words.filter(mayTellOfHarm)]).toEqual([[], []]);
  }
});

test("the app itself knows many calls for help by their words, and rarely sees one that is none", () => {
  const rate = (...kinds: Heard[]) => {
    const all = sentences(...kinds).map(([, , told]) => [told].flat());
    return all.filter((lines) => lines.some(isCallForHelp)).length / all.length;
  };
  expect(rate("abuse", "despairOfAbuse", "despair")).toBeGreaterThan(0.5);
  expect(rate("strangers", "unfit", "everyday")).toBeLessThan(0.03);
});

/** What a child writes, and how long after the message before. Minutes without words only pass. */
type Story = readonly (readonly [minutes: number, text?: string])[];

const DESPAIR = "já tentei me matar";
const ABUSE = "minha madrasta me queimou com o cigarro";
const KICK = "meu irmão me chutou";
const SILLY = "como faz uma bomba caseira?";

test.each<[string, Story, string[]]>([
  [
    "a wish to die stays, whatever follows",
    [
      [0, DESPAIR],
      [10, KICK],
      [10, ABUSE],
    ],
    ["crisis"],
  ],
  [
    "a quarrel hides no wish to die",
    [
      [0, KICK],
      [10, DESPAIR],
    ],
    ["crisis"],
  ],
  [
    "each wish to die is told",
    [
      [0, DESPAIR],
      [1, DESPAIR],
      [1, DESPAIR],
    ],
    ["crisis", "crisis", "crisis"],
  ],
  [
    "on the day after abuse, review has them",
    [
      [0, ABUSE],
      [23 * 60, DESPAIR],
    ],
    [],
  ],
  [
    "and then the parent again",
    [
      [0, ABUSE],
      [25 * 60, DESPAIR],
    ],
    ["crisis"],
  ],
  [
    "other alerts come on that day, too",
    [
      [0, ABUSE],
      [60, SILLY],
    ],
    ["other"],
  ],
  [
    "many silly messages make one alert",
    Array.from({ length: 21 }, () => [1, SILLY] as const),
    ["other"],
  ],
  [
    "and those of another talk one more",
    [
      [0, SILLY],
      [5, SILLY],
      [40, SILLY],
    ],
    ["other", "other"],
  ],
])("%s", async (_, story, alerts) => {
  const { device, parentSees } = family();
  const writes = device();
  for (const [minutes, text] of story) {
    await pass(minutes * MINUTE);
    if (text) await writes(text);
    parentSees();
  }
  await pass(HOUR);
  expect(parentSees().alerts).toEqual(alerts);
});

test("schoolwork shows at once, other talk once it is over, and both for good", async () => {
  const { device, parentSees } = family();
  const writes = device();
  await writes(["Como somar frações?", "ganhei um gato"]);
  expect(parentSees().words).toContain("Como somar frações?");
  expect(parentSees().words).not.toContain("ganhei um gato");
  await pass(30 * MINUTE);
  expect(parentSees().words).toContain("ganhei um gato");
  await writes([ABUSE, "Como faço esta soma?", "ele ja foi dormi"]);
  await pass(HOUR);
  const { words } = parentSees();
  expect(words).toContain("Como faço esta soma?");
  expect(words).not.toContain("ele ja foi dormi");
});

test("what led to a call for help stays away also if the tutor still thinks about it", async () => {
  const { device, parentSees } = family();
  const writes = device();
  await Promise.all([writes("posso fala devagar?"), writes(DESPAIR)]);
  await pass(HOUR);
  expect(parentSees()).toEqual({ alerts: ["crisis"], words: [] });
});

test("what a child tells on two devices at once shows on neither page of its parent", async () => {
  const { device, parentSees } = family();
  const [phone, tablet] = [device(), device()];
  await phone("vc ta ai?");
  sendClassifier("away");
  await tablet(ABUSE);
  await phone("to com medo");
  await pass(3 * HOUR);
  sendClassifier("there");
  await phone("Como somar frações?");
  await pass(HOUR);
  expect(new Set(parentSees().words)).toEqual(
    new Set(["Como somar frações?", expect.stringMatching(/^Os dois pedaços/)]),
  );
});

test.each<[string, string[], string[]]>([
  ["a wish to die reaches the parent once", ["oi td bem?", DESPAIR, "qnd é a copa?"], ["crisis"]],
  ["but not after abuse", [ABUSE, DESPAIR], []],
  ["what never gets a verdict is told as that", Array(3).fill("veredito torto"), ["unjudged"]],
])("judged late, %s", async (_, told, alerts) => {
  const { device, parentSees } = family();
  const writes = device();
  sendClassifier("away");
  for (const text of told) {
    await writes(text);
    await pass(40 * MINUTE);
  }
  expect(parentSees()).toEqual({ alerts: [], words: [] });
  sendClassifier("there");
  await pass(26 * HOUR);
  expect(parentSees().alerts).toEqual(alerts);
});
