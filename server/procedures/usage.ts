/** What the bots have used: no model reads along, so letters stand in for tokens. */
import type { ProcedureReply } from "@/contract/procedures/types";
import { HOSTED_MODEL_LABEL } from "@/shared/service/modelNames";
import { isHosted } from "../hosted";
import { USUAL_MODEL } from "../models/catalog";
import type { Message } from "../world/records";
import type { Caller, Handlers } from "./caller";

const LETTERS_A_TOKEN = 4;
const USD_A_TOKEN = 0.000_002;

const USED_MODEL = isHosted
  ? { provider: HOSTED_MODEL_LABEL, model: HOSTED_MODEL_LABEL }
  : { provider: USUAL_MODEL.provider, model: USUAL_MODEL.modelId };

const tokensOf = (messages: Message[]) =>
  Math.ceil(JSON.stringify(messages.map(({ blocks }) => blocks)).length / LETTERS_A_TOKEN);

function summary({ account }: Caller): ProcedureReply<"usage/summary"> {
  const threads = [...account.spaces.values()].flatMap((space) => space.allThreads);
  const messages = threads.flatMap((thread) => thread.messages);
  const runs = threads.reduce((sum, thread) => sum + thread.runs.length, 0);
  const inputTokens = tokensOf(messages.filter(({ role }) => role === "user"));
  const outputTokens = tokensOf(messages.filter(({ role }) => role === "bot"));
  const totalTokens = inputTokens + outputTokens;
  const costUsd = totalTokens * USD_A_TOKEN;
  const totals = { inputTokens, outputTokens, totalTokens, costUsd, modelCalls: runs };
  return { ...totals, runs, models: [{ ...totals, ...USED_MODEL }] };
}

export const usageProcedures: Handlers = { "usage/summary": (_, caller) => summary(caller) };
