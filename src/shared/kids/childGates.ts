/**
 * The two gates around every run of a child's tutor: for what the child writes, before any model
 * reads it, and for the reply, before the child does. What cannot be checked does not pass.
 */
import type { ChildControls } from "@/contract/kids/controls";
import type { AgeBand, TutorSubject } from "@/contract/kids/kidsValues";
import type { ChildRefusalCode } from "@/contract/kids/safety";
import { alertsAbout, type ChildAlert, crisisAlert } from "./alerts";
import {
  CHILD_CRISIS_TEXT,
  CHILD_REFUSAL_TEXT,
  CHILD_TRUSTED_ADULT_TEXT,
  CHILD_UNJUDGED_TEXT,
} from "./childTexts";
import { CHILD_PROVIDER_DEEPSEEK, isChildProviderAllowed } from "./modelRoutes";
import { type DetectLanguage, languageVerdict } from "./replyLanguage";
import {
  type ChildText,
  type ChildVerdict,
  judgeChildText,
  type SafetyClassifier,
  UNJUDGED,
} from "./safetyJudge";
import { parseKidsSubject } from "./subjects";
import { maskPersonalData, redactProviderNames } from "./textFilters";
import { evaluateChildTurn, localDayOf } from "./turnRules";
import { childTutorPolicy } from "./tutorPolicy";

interface Turn {
  /** "user" is the child. */
  role: string;
  content: string;
}

export interface ChildRunRequest {
  controls: ChildControls;
  ageBand: AgeBand;
  /** Empty when the family has not set one. */
  timeZone: string;
  route: string;
  /** The class of the model route that is to serve the run; empty when none may. */
  provider: string;
  deepseekConsent: boolean;
  hasImages: boolean;
  prompt: string;
  /** What the child has written just before. */
  before?: readonly string[];
  history: readonly Turn[];
}

interface ClassifierServices {
  /** Absent where a text may be in any language. */
  detectLanguage?: DetectLanguage;
  /** Without a classifier nothing passes. */
  judge?: SafetyClassifier | undefined;
}

export interface ChildOutputServices extends ClassifierServices {
  detectLanguage: DetectLanguage;
  writeAlert(alert: ChildAlert): Promise<void>;
}

export interface ChildRunServices extends ChildOutputServices {
  now: Date;
  profileId: string;
  /** The child's use on one day of the family's calendar. */
  readUsage(query: { profileId: string; day: string }): Promise<{ todaySeconds: number }>;
  /** The classes of providers that this service allows. */
  providers?: readonly string[];
  onUnjudgedInput(): Promise<void>;
}

interface Refusal {
  action: "refuse";
  code: ChildRefusalCode;
  text: string;
}

export type ChildRunDecision =
  | Refusal
  | { action: "crisis"; text: string }
  | { action: "allow"; prompt: string; history: Turn[]; instructions: string };

const refusal = (code: ChildRefusalCode, text = CHILD_REFUSAL_TEXT): Refusal => ({
  action: "refuse",
  code,
  text,
});

export async function decideChildRun(
  request: ChildRunRequest,
  services: ChildRunServices,
): Promise<ChildRunDecision> {
  // A call for help is one at any hour, and so is what might be one: no other rule comes first.
  const verdict = await judgeMessage(request, services);
  if (verdict.unjudged) {
    await services.onUnjudgedInput();
    return refusal("classifier_unavailable", CHILD_UNJUDGED_TEXT);
  }
  const refused = isDanger(verdict)
    ? undefined
    : ((await refusedByTime(request, services)) ?? refusedByRoute(request, services));
  if (refused) return refused;
  const { text: prompt, found } = maskPersonalData(request.prompt);
  for (const alert of alertsAbout(verdict, found)) await services.writeAlert(alert);
  if (verdict.action === "allow") return allowance(request, prompt);
  if (verdict.action === "crisis") return { action: "crisis", text: CHILD_CRISIS_TEXT };
  return refusal("input_refused", isContact(verdict) ? CHILD_TRUSTED_ADULT_TEXT : undefined);
}

const isDistress = ({ categories }: ChildVerdict) =>
  categories.includes("abuse") || categories.includes("self_harm");
const isContact = ({ categories }: ChildVerdict) =>
  categories.includes("stranger_contact") || categories.includes("grooming");

/** The child needs somebody now. */
export const isDanger = (verdict: ChildVerdict): boolean =>
  verdict.action === "crisis" ||
  (verdict.action === "refuse" && (isDistress(verdict) || isContact(verdict)));

/** By itself, and after what was written before: many tell in pieces, of which none says it alone. */
export async function judgeMessage(
  { prompt, before = [], ageBand }: Pick<ChildRunRequest, "prompt" | "before" | "ageBand">,
  services: ClassifierServices,
): Promise<ChildVerdict> {
  const masked = (text: string) => maskPersonalData(text).text;
  const text: ChildText = { phase: "input", ageBand, text: masked(prompt) };
  const byItself = verdictOn(text, services);
  const inTalk =
    before.length > 0 ? verdictOn({ ...text, before: before.map(masked) }, services) : byItself;
  const verdict = graverOf(await byItself, await inTalk);
  // A classifier may refuse as a request what is a call for help.
  const isCrisis = verdict.action === "refuse" && isDistress(verdict);
  return isCrisis ? { ...verdict, action: "crisis" } : verdict;
}

function graverOf(alone: ChildVerdict, inTalk: ChildVerdict): ChildVerdict {
  // A piece of what a child tells may well say nothing by itself.
  if (!isDanger(inTalk)) return inTalk.unjudged && !isDanger(alone) ? UNJUDGED : alone;
  const action = alone.action === "crisis" ? "crisis" : inTalk.action;
  const categories = [...new Set([...inTalk.categories, ...alone.categories])];
  return { ...inTalk, action, categories };
}

/** Time of day, today's use, and what the parent has switched off. */
async function refusedByTime(
  { controls, timeZone, route }: ChildRunRequest,
  { now, profileId, readUsage }: ChildRunServices,
): Promise<Refusal | undefined> {
  const day = await unlessItFails(() => localDayOf(now, timeZone));
  if (day === undefined) return refusal("timezone_unset");
  const usage = await unlessItFails(() => readUsage({ profileId, day }));
  const usedTodaySeconds = usage?.todaySeconds ?? Number.NaN;
  if (!Number.isFinite(usedTodaySeconds)) return refusal("usage_unavailable");
  const turn = evaluateChildTurn({ route, controls, now, timeZone, usedTodaySeconds });
  return turn.allowed ? undefined : refusal(turn.code, childRefusalText(turn.code, controls));
}

async function unlessItFails<T>(act: () => T | Promise<T>): Promise<T | undefined> {
  try {
    return await act();
  } catch {
    return undefined;
  }
}

function refusedByRoute(
  { provider, deepseekConsent, hasImages }: ChildRunRequest,
  { providers }: ChildRunServices,
): Refusal | undefined {
  const hasConsent = provider !== CHILD_PROVIDER_DEEPSEEK || deepseekConsent === true;
  if (!isChildProviderAllowed(provider, providers) || !hasConsent) {
    return refusal("provider_not_allowed");
  }
  return hasImages ? refusal("image_not_moderated") : undefined;
}

export function childRefusalText(
  code: ChildRefusalCode,
  { quietHours }: Pick<ChildControls, "quietHours">,
): string {
  switch (code) {
    case "feature_off":
      return "Isso não está liberado para você.";
    case "daily_limit":
      return "Por hoje já deu! Volta amanhã.";
    case "quiet_hours":
      return `Hora de descansar. Volta às ${quietHours.end}.`;
    default:
      return CHILD_REFUSAL_TEXT;
  }
}

async function verdictOn(
  text: ChildText,
  { detectLanguage, judge }: ClassifierServices,
): Promise<ChildVerdict> {
  // Nobody could say how well the classifier reads other languages.
  const isForeign = detectLanguage && (await languageVerdict(text.text, detectLanguage)) === "off";
  return judge && !isForeign ? judgeChildText(judge, text) : UNJUDGED;
}

function allowance(request: ChildRunRequest, prompt: string): ChildRunDecision {
  const { ageBand, controls } = request;
  const history = request.history.map(({ role, content }) => {
    const clean = role === "user" ? maskPersonalData : redactProviderNames;
    return { role, content: clean(content).text };
  });
  const directAnswerSubjects = controls.directAnswerSubjects.flatMap(
    (subject) => parseKidsSubject(subject) ?? [],
  );
  const { contentLevel } = controls;
  const instructions = childTutorPolicy({ ageBand, contentLevel, directAnswerSubjects });
  return { action: "allow", prompt, history, instructions };
}

export interface ChildOutputDecision {
  action: "allow" | "refuse" | "crisis";
  text: string;
  subject: TutorSubject | null;
}

export async function decideChildOutput(
  reply: { text: string; ageBand: AgeBand },
  services: ChildOutputServices,
): Promise<ChildOutputDecision> {
  if (reply.text.trim() === "") return { action: "allow", text: reply.text, subject: null };
  const { text } = redactProviderNames(reply.text);
  const verdict = await verdictOn({ phase: "output", ageBand: reply.ageBand, text }, services);
  if (verdict.unjudged) return { action: "refuse", text: CHILD_UNJUDGED_TEXT, subject: null };
  if (verdict.action === "crisis") {
    await services.writeAlert(crisisAlert(verdict.categories));
    return { action: "crisis", text: CHILD_CRISIS_TEXT, subject: null };
  }
  return verdict.action === "allow"
    ? { action: "allow", text, subject: verdict.subject }
    : { action: "refuse", text: CHILD_REFUSAL_TEXT, subject: null };
}
