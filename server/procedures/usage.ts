/** What the bots have used: no model reads along, so letters stand in for tokens. */
import type { ProcedureReply } from "@/contract/procedures/types";
import { HOSTED_MODEL_LABEL } from "@/shared/service/modelNames";
import { isHosted } from "../hosted";
import { USUAL_MODEL } from "../models/catalog";
import type { Message } from "../world/records";
import type { Caller, Handlers } from "./caller";

const LETTERS_A_TOKEN = 4;
const USD_A_TOKEN = 0.000_002;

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
  const answering = isHosted
    ? { provider: HOSTED_MODEL_LABEL, modelId: HOSTED_MODEL_LABEL }
    : USUAL_MODEL;
  const { provider, modelId: model } = answering;
  return { ...totals, runs, models: [{ ...totals, provider, model }] };
}

export const usageProcedures: Handlers = { "usage/summary": (_, caller) => summary(caller) };
