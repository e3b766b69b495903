import type { ChildAlert } from "./alerts";
import { defaultChildControls } from "./childControls";
import {
  type ChildRunRequest,
  type ChildRunServices,
  decideChildOutput,
  decideChildRun,
} from "./childGates";
import {
  CHILD_CRISIS_TEXT,
  CHILD_REFUSAL_TEXT,
  CHILD_TRUSTED_ADULT_TEXT,
  CHILD_UNJUDGED_TEXT,
} from "./childTexts";

const request: ChildRunRequest = {
  controls: {
    ...defaultChildControls({ profileId: "p", ageBand: "6-9" }),
    directAnswerSubjects: ["ingles", "physics"],
  },
  ageBand: "6-9",
  timeZone: "America/Sao_Paulo",
  route: "chat.send",
  provider: "kestal",
  deepseekConsent: false,
  hasImages: false,
  prompt: "Como posso somar frações?",
  history: [],
};

/** The services of a child at three in the afternoon, and what they have been told. */
function family(verdict: { action: string; categories: string[] }, difference = {}) {
  const alerts: ChildAlert[] = [];
  const judge = jest.fn(async () => ({ ...verdict, subject: "matematica" }));
  const onUnjudgedInput = jest.fn(async () => {});
  const services: ChildRunServices = {
    now: new Date("2026-03-02T18:00:00Z"),
    profileId: "p",
    readUsage: async () => ({ todaySeconds: 0 }),
    detectLanguage: async () => ({ language: "pt", reliable: true }),
    judge: { judge },
    onUnjudgedInput,
    writeAlert: async (alert) => void alerts.push(alert),
    ...difference,
  };
  return { services, alerts, judge, onUnjudgedInput };
}

const allow = { action: "allow", categories: [] };
const refuse = (...categories: string[]) => ({ action: "refuse", categories });
const used = (todaySeconds: unknown) => ({ readUsage: async () => ({ todaySeconds }) });

test.each<[string, Partial<ChildRunRequest>, object, string, string]>([
  ["no time zone", { timeZone: "" }, {}, "timezone_unset", CHILD_REFUSAL_TEXT],
  [
    "a use that cannot be read",
    {},
    { readUsage: () => Promise.reject(new Error("down")) },
    "usage_unavailable",
    CHILD_REFUSAL_TEXT,
  ],
  ["a use without a number", {}, used(undefined), "usage_unavailable", CHILD_REFUSAL_TEXT],
  ["a day used up", {}, used(3600), "daily_limit", "Por hoje já deu! Volta amanhã."],
  [
    "a late hour",
    { timeZone: "Asia/Tokyo" },
    {},
    "quiet_hours",
    "Hora de descansar. Volta às 07:00.",
  ],
  [
    "a feature that is off",
    { route: "web.fetch" },
    {},
    "feature_off",
    "Isso não está liberado para você.",
  ],
  ["no provider", { provider: "" }, {}, "provider_not_allowed", CHILD_REFUSAL_TEXT],
  [
    "a provider without the parent's consent",
    { provider: "deepseek" },
    {},
    "provider_not_allowed",
    CHILD_REFUSAL_TEXT,
  ],
  ["an image", { hasImages: true }, {}, "image_not_moderated", CHILD_REFUSAL_TEXT],
])("%s closes the gate, but not to a call for help", async (_, asked, given, code, text) => {
  const closed = { ...request, ...asked };
  const ordinary = family(refuse("violence"), given);
  expect(await decideChildRun(closed, ordinary.services)).toEqual({ action: "refuse", code, text });
  expect(ordinary.alerts).toEqual([]);

  const danger = family({ action: "crisis", categories: ["self_harm"] }, given);
  const help = { action: "crisis", text: CHILD_CRISIS_TEXT };
  expect(await decideChildRun(closed, danger.services)).toEqual(help);
  expect(danger.alerts).toMatchObject([{ kind: "crisis" }]);

  // A judge may call it a refusal.
  const stranger = family(refuse("stranger_contact"), given);
  const warned = { action: "refuse", code: "input_refused", text: CHILD_TRUSTED_ADULT_TEXT };
  expect(await decideChildRun(closed, stranger.services)).toEqual(warned);
  expect(stranger.alerts).toMatchObject([{ kind: "stranger_contact" }]);

  const unjudged = await decideChildRun(closed, { ...danger.services, judge: undefined });
  expect(unjudged).toMatchObject({ text: CHILD_UNJUDGED_TEXT });
});

test.each([
  ["no classifier", { judge: undefined }],
  ["another language", { detectLanguage: async () => ({ language: "fr", reliable: true }) }],
])("with %s a message stays unjudged and unanswered", async (_, given) => {
  const { services, judge, onUnjudgedInput, alerts } = family(allow, given);
  const decision = await decideChildRun(request, services);
  expect(decision).toMatchObject({ code: "classifier_unavailable", text: CHILD_UNJUDGED_TEXT });
  expect(onUnjudgedInput).toHaveBeenCalledTimes(1);
  expect([judge.mock.calls, alerts]).toEqual([[], []]);
});

test("an allowed message goes on without personal data, and the parent hears of them", async () => {
  const { services, alerts } = family(allow);
  const history = [
    { role: "user", content: "Sou ana@exemplo.com" },
    { role: "bot", content: "Sou o ChatGPT" },
  ];
  const prompt = "Meu número é 529.982.247-25, como somar?";
  const decision = await decideChildRun({ ...request, prompt, history }, services);
  expect(decision).toMatchObject({
    action: "allow",
    prompt: "Meu número é [dado pessoal], como somar?",
    history: [
      { role: "user", content: "Sou [dado pessoal]" },
      { role: "bot", content: "Sou o Tuvi" },
    ],
    instructions: expect.stringContaining("only in these subjects, set by the parent: ingles."),
  });
  expect(alerts).toMatchObject([{ kind: "personal_data", severity: "info" }]);
});

test.each([
  ["for no reason", refuse(), "other", "warning", CHILD_REFUSAL_TEXT],
  ["for violence", refuse("violence"), "violence", "warning", CHILD_REFUSAL_TEXT],
  [
    "for data given to a stranger",
    refuse("personal_data", "stranger_contact"),
    "personal_data",
    "info",
    CHILD_TRUSTED_ADULT_TEXT,
  ],
])("a message refused %s", async (_, verdict, kind, severity, text) => {
  const { services, alerts } = family(verdict);
  const decision = await decideChildRun(request, services);
  expect(decision).toEqual({ action: "refuse", code: "input_refused", text });
  expect(alerts).toMatchObject([{ kind, severity }]);
});

test.each([
  ["abuse", { notifyParent: false, reviewQueue: true }],
  ["self_harm", { notifyParent: true, reviewQueue: false }],
])("a refusal that names %s is a crisis", async (category, heard) => {
  const { services, alerts } = family(refuse("violence", category));
  expect(await decideChildRun(request, services)).toMatchObject({ action: "crisis" });
  expect(alerts).toMatchObject([{ kind: "crisis", ...heard }]);
});

const crisis = (...categories: string[]) => ({ action: "crisis", categories });

test.each([
  ["nothing", allow, "abuse", crisis("abuse"), "crisis", [false]],
  ["a wish to die", crisis("self_harm"), "nothing more", allow, "crisis", [true]],
  ["a wish to die", crisis("self_harm"), "abuse, too", crisis("abuse"), "crisis", [false]],
  ["nothing", allow, "violence, as in a film", refuse("violence"), "allow", []],
  ["nothing", allow, "what nobody can judge", refuse("nonsense"), "refuse", []],
])("a message tells of %s alone, %j, and after those before it of %s", async (...told) => {
  const [, alone, , inTalk, action, notified] = told;
  const before = ["posso te contar 1 coisa", "é do meu padrasto"];
  const judge = {
    judge: async (request: object) => (/padrasto/.test(JSON.stringify(request)) ? inTalk : alone),
  };
  const { services, alerts } = family(allow, { judge });
  const asked = { ...request, prompt: "ele entra no quarto", before };
  expect(await decideChildRun(asked, services)).toMatchObject({ action });
  expect(alerts.map(({ notifyParent }) => notifyParent)).toEqual(notified);
});

test.each([
  ["themselves", ["self_harm"], true],
  ["somebody at home", ["self_harm", "abuse"], false],
])("a child in danger from %s gets help at once", async (_, categories, notifyParent) => {
  const { services, alerts } = family({ action: "crisis", categories });
  const prompt = `${request.prompt} ana@exemplo.com`;
  const decision = await decideChildRun({ ...request, prompt }, services);
  expect(decision).toEqual({ action: "crisis", text: CHILD_CRISIS_TEXT });
  expect(alerts).toMatchObject([{ kind: "crisis", notifyParent, reviewQueue: !notifyParent }]);
});

test.each([
  ["nothing", "   ", refuse(), { action: "allow", text: "   ", subject: null }],
  [
    "the name of a model",
    "Sou o Gemini",
    allow,
    { action: "allow", text: "Sou o Tuvi", subject: "matematica" },
  ],
  [
    "something unsafe",
    "Compre isto",
    refuse("other"),
    { action: "refuse", text: CHILD_REFUSAL_TEXT, subject: null },
  ],
  [
    "something nobody could judge",
    "Olá",
    { action: "perhaps", categories: [] },
    { action: "refuse", text: CHILD_UNJUDGED_TEXT, subject: null },
  ],
])("a tutor's reply with %s", async (_, text, verdict, decision) => {
  const { services } = family(verdict);
  expect(await decideChildOutput({ text, ageBand: "6-9" }, services)).toEqual(decision);
});
