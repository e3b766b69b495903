/** The one way to call a procedure of the server. Its input and its answer are the contract's. */
import type { ProcedureInput, ProcedurePath, ProcedureReply } from "@/contract/procedures/types";
import { t } from "@/i18n/translate";
import {
  aiConsentTarget,
  aiDataUsesForProcedure,
  ensureAiDataConsent,
} from "@/shared/consent/consentGate";
import {
  ForeignAnswer,
  isServerUnreachable,
  isUnreachableStatus,
} from "@/shared/failures/failureKinds";
import { displayIdentityResult } from "@/shared/identity/displayPass";
import {
  cancelResponseBody,
  type Patience,
  requestDeadline,
  timeToLeave,
} from "@/shared/request/abort";
import { readBoundedLetters, textOf } from "@/shared/request/boundedRead";
import { isUnauthorizedError } from "@/shared/request/retry";
import { noteAnswered } from "../cache/changes";
import { readableInbox } from "../chats/readableInbox";
import { errorText } from "../errors/errorText";
import { identityLabels } from "../errors/identityLabels";
import { clientCorrelationHeaders, responseCorrelation } from "../monitoring/correlation";
import { reportMobileError } from "../monitoring/errorReporter";
import { currentApiBase } from "../server/apiBase";
import { setHostedService } from "../server/hostedService";
import { rememberSession } from "../server/place";
import {
  type ApiRequestContext,
  authHeaders,
  captureApiRequestContext,
} from "../server/requestContext";
import { spaceSelectionGeneration } from "../server/selectedSpace";
import { fetchServer } from "../server/serverHeaders";
import { currentSessionGeneration } from "../session/sessionGeneration";
import { saveVerifiedIntegrationsScope } from "../session/verifiedScope";
import { readableThread } from "../thread/readableThread";
import { promptAiConsent } from "./aiConsentPrompt";
import { isUnchanged, keepAnswer, type LastAnswer, lastAnswer, type Question } from "./lastAnswers";
import { noteServerReachable } from "./reachability";
import { httpError, type RpcError, requestError } from "./rpcError";
import { isSelectedSpace, leaveLostSpace, rejectSession } from "./unauthorized";

const TIMEOUT_MS = 8_000;
export const MAX_MOBILE_RPC_RESPONSE_BYTES = 16_777_216;

export interface RpcOptions {
  signal?: AbortSignal;
  /** How long the server may be silent once the request has left. Null waits for as long as it takes. */
  timeoutMs?: number | null;
  requestContext?: ApiRequestContext;
  skipSpaceAuthRecovery?: boolean;
}

/** A procedure without required input is called by its name alone. */
type InputOf<P extends ProcedurePath> =
  Record<string, never> extends ProcedureInput<P>
    ? [input?: ProcedureInput<P>, options?: RpcOptions]
    : [input: ProcedureInput<P>, options?: RpcOptions];

export function rpc<P extends ProcedurePath>(
  procedure: P,
  ...[input, options]: InputOf<P>
): Promise<ProcedureReply<P>> {
  return request(procedure, input ?? {}, options) as Promise<ProcedureReply<P>>;
}

/** The state of the app when a request began. An answer to an older state changes nothing. */
interface Origin {
  apiBase: string;
  session: number;
  space: number;
  isSameSession: () => boolean;
}

async function request(
  procedure: string,
  input: unknown,
  options: RpcOptions = {},
): Promise<unknown> {
  const origin: Origin = {
    apiBase: options.requestContext?.apiBase ?? currentApiBase(),
    session: currentSessionGeneration(),
    space: spaceSelectionGeneration(),
    isSameSession: rememberSession(),
  };
  const context = await consentedContext(procedure, input, options.requestContext);
  const body = JSON.stringify({ json: input });
  const { timeoutMs = TIMEOUT_MS } = options;
  // The time begins after the consent.
  const deadline = requestDeadline(
    timeoutMs && timeoutMs + timeToLeave(body),
    timedOut,
    options.signal,
  );
  try {
    const headers = context?.headers ?? (await authHeaders());
    const generation = context?.sessionGeneration;
    if (generation !== undefined && generation !== currentSessionGeneration()) {
      throw new Error(t("Something went wrong. Try again."));
    }
    const apiBase = context?.apiBase ?? currentApiBase();
    const question = { procedure, body, apiBase, headers };
    const last = lastAnswer(question);
    const response = await send(question, last?.tag, deadline.signal);
    if (origin.isSameSession()) noteServerReachable(!isUnreachableStatus(response.status));
    const letters = isUnchanged(last, response)
      ? lettersAgain(last, response)
      : await readReply(procedure, response, deadline);
    if (last && letters === last.letters) {
      noteAnswered(procedure);
      return last.answer;
    }
    const json = resultIn(letters);
    if (response.ok) {
      const answer = await accept(procedure, json, headers, origin);
      keepAnswer(question, response, letters, answer);
      noteAnswered(procedure);
      return answer;
    }

    const failure = refusal(response, json);
    return await recover({ procedure, options, origin, headers, failure });
  } catch (error) {
    if (origin.isSameSession() && isServerUnreachable(error)) {
      noteServerReachable(false);
      // The server may have done it although its answer was lost.
      noteAnswered(procedure);
    }
    throw error;
  } finally {
    deadline.dispose();
  }
}

/**
 * Asks the user before data goes to an AI service. The request then goes out under the very context
 * that the user has agreed to.
 */
export async function consentedContext(
  procedure: string,
  input: unknown,
  given: ApiRequestContext | undefined,
): Promise<ApiRequestContext | undefined> {
  const uses = aiDataUsesForProcedure(procedure, input);
  if (uses.length === 0) return given;
  const requestContext = given ?? (await captureApiRequestContext());
  const { settingsScope, ...target } = aiConsentTarget(input);
  const scope = settingsScope && { settingsScope };
  await ensureAiDataConsent({
    uses,
    status: () => rpc("aiConsent/status", { uses, ...target, ...scope }, { requestContext }),
    prompt: promptAiConsent,
    allow: (allowance) => rpc("aiConsent/allow", { ...allowance, ...scope }, { requestContext }),
    coalesceKey: aiConsentCoalesceKey(requestContext),
  });
  return requestContext;
}

export const aiConsentCoalesceKey = ({ apiBase, headers }: ApiRequestContext) =>
  `${apiBase}\0${headers["x-tuvi-space-id"] ?? ""}`;

function timedOut(): Error {
  const error = new Error("Request timed out");
  error.name = "TimeoutError";
  return error;
}

async function send(
  { apiBase, procedure, body, headers }: Question,
  knownTag: string | null | undefined,
  signal: AbortSignal,
): Promise<Response> {
  const correlation = clientCorrelationHeaders();
  try {
    return await fetchServer(
      `${apiBase}/rpc/${procedure}`,
      {
        method: "POST",
        headers: {
          "content-type": "application/json",
          origin: "tuvi://",
          ...headers,
          ...correlation,
          ...(knownTag && { "if-none-match": knownTag }),
        },
        body,
        signal,
      },
      apiBase,
    );
  } catch (error) {
    if (!signal.aborted) {
      reportMobileError(error, "rpc.transport", responseCorrelation(new Headers(correlation)));
    }
    throw requestError(error, signal);
  }
}

async function readReply(
  procedure: string,
  response: Response,
  patience: Patience,
): Promise<string> {
  if (procedure === "aiConsent/status" && response.status === 404) {
    cancelResponseBody(response);
    throw new Error(t("Update your server to use AI data sharing in this mobile version."));
  }
  try {
    return await readBoundedLetters(response, MAX_MOBILE_RPC_RESPONSE_BYTES, patience);
  } catch (error) {
    throw requestError(error, patience.signal);
  }
}

function lettersAgain({ letters }: LastAnswer, response: Response): string {
  cancelResponseBody(response);
  return letters;
}

/** Nothing where somebody else has answered, with a page of their own. */
function resultIn(letters: string): unknown {
  try {
    return JSON.parse(textOf(letters))?.json;
  } catch {
    return undefined;
  }
}

async function accept(
  procedure: string,
  result: unknown,
  headers: Record<string, string>,
  origin: Origin,
): Promise<unknown> {
  // Each procedure answers something.
  if (result === undefined) {
    throw new Error(t("Something went wrong. Try again."), { cause: new ForeignAnswer() });
  }
  if (procedure === "me") await noteAccount(result, headers["x-tuvi-space-id"], origin);
  const readable = READABLE.get(procedure)?.(result) ?? result;
  return displayIdentityResult(procedure.split("/"), readable, identityLabels());
}

/** The answers in which one bad record would cost the most. */
const READABLE = new Map([
  ["spaces/list", readableInbox],
  ["threads/get", readableThread],
  ["threads/messages", readableThread],
]);

async function noteAccount(result: unknown, selected: string | undefined, origin: Origin) {
  const { userId, spaceId, hosted } = result as Record<string, unknown>;
  if (typeof userId === "string" && typeof spaceId === "string") {
    await saveVerifiedIntegrationsScope(origin.session, {
      apiBase: origin.apiBase,
      userId,
      spaceId: selected || spaceId,
      selectionId: selected ?? null,
    });
  }
  if (origin.isSameSession()) setHostedService(hosted);
}

/** The contract's own words for an input that breaks one of its rules. Limits have none. */
function brokenRule(data: unknown): string | undefined {
  const { issues } = (data ?? {}) as { issues?: { code: string; message: string }[] };
  return Array.isArray(issues) ? issues.find(({ code }) => code === "custom")?.message : undefined;
}

function refusal(response: Response, json: unknown): RpcError {
  const { message, code, data } = (json ?? {}) as Record<string, unknown>;
  const error = httpError(
    errorText(brokenRule(data) ?? (typeof message === "string" ? message : "")),
    response,
    typeof code === "string" ? code : undefined,
  );
  error.data = data;
  // What is broken or too much for its gateway is told by pages of their own, too.
  const isOfService = response.status >= 500 || response.status === 413;
  if (!isOfService && message === undefined && code === undefined)
    error.cause = new ForeignAnswer();
  return error;
}

interface Refused {
  procedure: string;
  options: RpcOptions;
  origin: Origin;
  headers: Record<string, string>;
  failure: RpcError;
}

/** Fails with the refusal, unless it only meant a space that is gone. */
async function recover(refused: Refused): Promise<unknown> {
  const { procedure, options, origin, headers, failure } = refused;
  // Without a session there is none to lose, and whoever signs in meanwhile must not begin anew.
  if (!isUnauthorizedError(failure) || !headers.authorization) throw failure;
  // A flow under a captured context ends by itself and decides nothing for the whole app.
  if (options.requestContext) throw failure;

  const spaceId = headers["x-tuvi-space-id"];
  if (spaceId === undefined) {
    await rejectSession(origin.session);
    throw failure;
  }
  if (options.skipSpaceAuthRecovery || !isSelectedSpace(spaceId, origin.space)) throw failure;

  // The user stays where they are until an answer no longer names the space.
  const { signal } = options;
  const requestContext = await captureApiRequestContext("");
  const again = { ...(signal && { signal }), requestContext };
  const answer = await rpc("spaces/list", {}, again).catch(async (error: unknown) => {
    if (isUnauthorizedError(error)) await rejectSession(origin.session);
    throw error;
  });
  if (!answer.spaces.some(({ id }) => id === spaceId)) {
    if (isSelectedSpace(spaceId, origin.space)) await leaveLostSpace(spaceId);
    if (procedure === "spaces/list") return answer;
    if (procedure === "me") return rpc("me", {}, again);
  }
  // The session lives, so the error carries no status that would end it.
  throw new Error(failure.message);
}
