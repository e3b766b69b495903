/**
 * Each kind of block in words: one entry says what those get who can't see it drawn. A new card needs
 * one here, and its looks in `messages/cards`.
 */
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import { localizeStepLabel } from "../live/toolLabels";
import { messagingProviderLabel } from "../messaging/providers";
import { isSecretAskBlock } from "./asks";

type BlockOf<Kind extends MessageBlock["kind"]> = Extract<MessageBlock, { kind: Kind }>;

/** Into the language of the app. */
type Translate = (text: string) => string;

interface Words<Block> {
  /** To whoever selects or copies it: what somebody said. */
  copied: (block: Block) => string;
  /** Where the whole message stands as plain text. */
  described: (block: Block, translate: Translate) => string;
  /** In calls, and after them. Like all spoken inserts in English. */
  spoken: (block: Block) => string;
  /** In the one line that stands for the message. */
  previewed: (block: Block) => string;
  /** In a reply to it. */
  quoted: (block: Block) => string;
  /** To the model, as a part of its conversation so far. Names stay as they are stored. */
  told: (block: Block) => string;
}

const text = (block: { text: string }) => block.text;
const title = (block: { title: string }) => block.title;
const name = (block: { name: string }) => block.name;
const nothing = () => "";

const SILENT: Words<unknown> = {
  copied: nothing,
  described: nothing,
  spoken: nothing,
  previewed: nothing,
  quoted: nothing,
  told: nothing,
};
const NAMED = { ...SILENT, quoted: name };
/** A line beside what is said. */
const NOTE = { ...SILENT, described: text, quoted: text, told: text };

const WORDS: { [Kind in MessageBlock["kind"]]: Words<BlockOf<Kind>> } = {
  text: { ...NOTE, copied: text, spoken: text, previewed: text },
  progress: { ...NOTE, copied: text, spoken: text },
  ask: { ...NOTE, copied: text, spoken: text, told: askWithAnswer },
  meta: { ...NOTE, spoken: text },
  computer: { ...NOTE, spoken: text },
  channel_message: { ...NOTE, copied: relayed, described: relayed, previewed: text },
  handoff: {
    ...NOTE,
    told: (block) => `[handoff ${block.fromBotId} -> ${block.toBotId}] ${block.text}`,
  },
  bot_message_sent: { ...NOTE, told: (block) => `[to ${block.toBotName}] ${block.text}` },
  bot_message_received: { ...NOTE, told: (block) => `[from ${block.fromBotName}] ${block.text}` },
  card: {
    ...SILENT,
    spoken: ({ lines }) => lines.map(({ k, v }) => `${k}: ${v}`).join(". "),
    quoted: ({ lines }) => lines.map(({ k, v }) => `${k}: ${v}`).join(", "),
  },
  choice: { ...SILENT, quoted: ({ question }) => question },
  steps: {
    ...SILENT,
    described: ({ steps }, translate) =>
      steps
        .map(({ label, count }) => {
          const step = translate(localizeStepLabel(label, "en"));
          return count > 1 ? `${step} ×${count}` : step;
        })
        .join(", "),
    quoted: ({ steps }) => steps.map(({ label }) => label).join(", "),
  },
  voice_call: { ...SILENT, quoted: title },
  call_request: { ...SILENT, quoted: ({ reason }) => reason, told: callWithOutcome },
  cloud_agent: { ...SILENT, described: agentAtWork, spoken: agentAtWork, quoted: title },
  subagent: {
    ...SILENT,
    described: (block) =>
      `${block.name ?? "subagent"}: ${block.result || block.progress || block.task || ""}`,
    spoken: ({ name, task, status, result }) => {
      if (status === "running") return `${name} is working on ${task}`;
      return status === "failed" ? `${name} failed` : result || `${name} finished`;
    },
    quoted: (block) => block.name || block.task,
  },
  child_bot: {
    ...NAMED,
    described: (block) => `${GONE[block.status] ?? "Bot"} ${block.name ?? ""}`,
  },
  skill_draft: NAMED,
  connect: NAMED,
  app_connect: NAMED,
  mcp_approval: NAMED,
  import_setup: {
    ...SILENT,
    quoted: ({ undone, items }) =>
      undone
        ? ""
        : items.map((item) => (item.kind === "model" ? item.title : item.name)).join(", "),
  },
  chart: {
    ...NAMED,
    described: (block) => `[chart: ${block.name ?? "chart"}]`,
    told: (block) => `[chart: ${block.name}]`,
  },
  image: {
    ...SILENT,
    described: (block) => `[image: ${block.name ?? "attachment"}]`,
    quoted: (block) => block.name || "[image: ]",
    told: (block) => `[image: ${block.name}]`,
  },
  file: {
    ...SILENT,
    described: ({ name, size }) =>
      `[file: ${name ?? "attachment"}${size ? ` (${size} bytes)` : ""}]`,
    quoted: (block) => block.name || sizedFile(block),
    told: sizedFile,
  },
};

/** A newer service may send kinds that are unknown here. Some carry a line of text, others a state. */
const UNKNOWN: Words<{ text?: unknown; state?: unknown }> = {
  ...SILENT,
  described: ({ text, state }) => String(text ?? state ?? ""),
  quoted: ({ text }) => String(text ?? ""),
  told: ({ text }) => (typeof text === "string" ? text : ""),
};

export const wordsOf = (block: MessageBlock) =>
  ((WORDS as Partial<typeof WORDS>)[block.kind] ?? UNKNOWN) as Words<MessageBlock>;

/** One line for each block that has any words. */
export const inWords = (
  blocks: readonly MessageBlock[],
  wordsFor: (block: MessageBlock) => string,
) => blocks.map(wordsFor).filter(Boolean).join("\n");

const GONE: Record<string, string | undefined> = { archived: "Archived", deleted: "Deleted" };

function relayed({ fromLabel, provider, transport, text }: BlockOf<"channel_message">) {
  return `${fromLabel} (${messagingProviderLabel(provider, transport)}): ${text}`;
}

function agentAtWork({ title, status, prUrl }: BlockOf<"cloud_agent">) {
  return `${title}: ${status}${prUrl ? ` ${prUrl}` : ""}`;
}

function sizedFile({ name, mimeType, size }: BlockOf<"file">) {
  return `[file: ${name} (${mimeType}, ${size} bytes)]`;
}

function askWithAnswer(ask: BlockOf<"ask">): string {
  const { text, status, answer, actions } = ask;
  // A secret is for the service to use, and never for the model to read.
  if (status !== "answered" || !answer || isSecretAskBlock(ask)) return text;
  return `${text}\nAnswer: ${actions?.find(({ id }) => id === answer)?.label ?? answer}`;
}

const CALL_OUTCOMES = {
  ringing: "still ringing",
  answered: "the user answered",
  declined: "the user declined it",
  missed: "the user did not answer",
};

function callWithOutcome({ reason, status, opening }: BlockOf<"call_request">): string {
  const call = `[you called the user about: ${reason}; ${CALL_OUTCOMES[status]}]`;
  return status === "answered" ? `${call}\n${opening}` : call;
}
