/**
 * Stands before every request that hands data to an outside AI service: nothing is sent until the
 * user has allowed each service that the data would reach.
 */
import type { AiConsentStatus, AiRecipient } from "@/contract/account/aiConsent";
import { AI_CONSENT_REQUIRED } from "@/contract/account/aiConsentValues";
import type { SettingsScope } from "@/contract/base/records";
import { isRecord } from "../records/recordOf";

type AiDataUse = AiRecipient["use"];

const RUNS_BOTS: AiDataUse[] = ["model", "memory"];
const SPEAKS: AiDataUse[] = ["voice"];

const USES = new Map<string, AiDataUse[]>([
  ["threads/send", RUNS_BOTS],
  ["threads/followUp", RUNS_BOTS],
  ["threads/react", RUNS_BOTS],
  ["threads/answer", RUNS_BOTS],
  ["artifacts/create", RUNS_BOTS],
  ["routines/create", RUNS_BOTS],
  ["routines/update", RUNS_BOTS],
  ["routines/testRun", RUNS_BOTS],
  ["voice/prepare", SPEAKS],
  ["voice/speak", SPEAKS],
  ["voice/transcribe", SPEAKS],
]);

export function aiDataUsesForProcedure(procedure: string, input: unknown): AiDataUse[] {
  const path = procedure.replaceAll(".", "/");
  return (!isRefusal(path, input) && USES.get(path)) || [];
}

/** Whoever only forbids something hands over nothing. */
function isRefusal(path: string, input: unknown): boolean {
  if (!isRecord(input)) return false;
  if (path === "routines/update") return input.active === false;
  return path === "threads/answer" && (input.answer === "deny" || input.dismiss === true);
}

interface AiConsentTarget {
  groupId?: string;
  botId?: string;
  routineId?: string;
  settingsScope?: SettingsScope;
}

/** Whose services a request would reach. */
export function aiConsentTarget(input: unknown): AiConsentTarget {
  if (!isRecord(input)) return {};
  const { groupId, botId, routineId, scope } = input;
  return {
    ...(typeof groupId === "string" ? { groupId } : typeof botId === "string" && { botId }),
    ...(typeof routineId === "string" && { routineId }),
    ...((scope === "account" || scope === "space") && { settingsScope: scope }),
  };
}

/** The request was not sent, because the user did not allow it or could not be asked. */
export class AiConsentBlocked extends Error {
  constructor(message = AI_CONSENT_REQUIRED, cause?: unknown) {
    super(message);
    if (cause !== undefined) this.cause = cause;
  }
}

/** The user has said no, and needn't be told. */
export const isConsentRefused = (failure: unknown) =>
  failure instanceof AiConsentBlocked && failure.message === AI_CONSENT_REQUIRED;

interface ConsentRequest {
  uses: readonly AiDataUse[];
  status: () => Promise<AiConsentStatus>;
  prompt: (recipient: AiRecipient, privacyUrl: string | undefined) => Promise<boolean>;
  allow: (allowance: { scope: string; version: string; keys: string[] }) => Promise<unknown>;
  /** Requests with the same key, started together, ask the user only once. */
  coalesceKey?: string;
}

export async function ensureAiDataConsent(request: ConsentRequest): Promise<void> {
  const { uses } = request;
  if (uses.length === 0) return;
  try {
    const status = await request.status();
    for (const recipient of status.recipients) {
      if (!recipient.allowed && uses.includes(recipient.use)) {
        await askOnce(request, status, recipient);
      }
    }
  } catch (failure) {
    throw new AiConsentBlocked(failure instanceof Error ? failure.message : undefined, failure);
  }
}

const questions = new Map<string, Promise<void>>();

function askOnce(
  { coalesceKey = "", prompt, allow }: ConsentRequest,
  { scope, version, privacyUrl }: AiConsentStatus,
  recipient: AiRecipient,
): Promise<void> {
  const key = [coalesceKey, scope, version, recipient.key].join("\0");
  const asked = questions.get(key);
  if (asked) return asked;
  const ask = async () => {
    if (!(await prompt(recipient, privacyUrl))) throw new Error(AI_CONSENT_REQUIRED);
    await allow({ scope, version, keys: [recipient.key] });
  };
  const question = ask().finally(() => questions.delete(key));
  questions.set(key, question);
  return question;
}
