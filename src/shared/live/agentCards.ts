/** The cards that events change in place: helper agents, cloud agents and the computer's state. */
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { preserveIdentitySource } from "../identity/identitySource";

type Payload = Readonly<Record<string, unknown>>;
type SubagentBlock = Extract<MessageBlock, { kind: "subagent" }>;
type CloudAgentBlock = Extract<MessageBlock, { kind: "cloud_agent" }>;
type ChildBotBlock = Extract<MessageBlock, { kind: "child_bot" }>;

export const TAKEOVER_COMPUTER_PENDING_STATE = "Needs you";
export const TAKEOVER_COMPUTER_DONE_STATE = "Done";
export const TAKEOVER_COMPUTER_SKIPPED_STATE = "Skipped";

const text = (value: unknown) => (value === undefined || value === null ? "" : String(value));

function oneOf<T extends string>(value: unknown, known: readonly T[], otherwise: T): T {
  return known.find((each) => each === value) ?? otherwise;
}

export function subagentBlockFromPayload(payload: Payload): SubagentBlock {
  const block: SubagentBlock = {
    kind: "subagent",
    agentId: text(payload.agentId),
    name: text(payload.name),
    task: text(payload.task),
    status: oneOf(payload.status, ["completed", "failed"], "running"),
    ...(payload.progress ? { progress: text(payload.progress) } : {}),
    ...(payload.result ? { result: text(payload.result) } : {}),
  };
  return preserveIdentitySource(payload, block, ["name"]);
}

export function cloudAgentBlockFromPayload(payload: Payload): CloudAgentBlock {
  const prUrl = cloudAgentHttpsUrl(text(payload.prUrl));
  return {
    kind: "cloud_agent",
    agentId: text(payload.agentId),
    title:
      payload.title === undefined || payload.title === null ? "Cloud agent" : text(payload.title),
    status: oneOf(payload.status, ["finished", "failed", "cancelled", "expired"], "running"),
    url: cloudAgentHttpsUrl(text(payload.url)) ?? "",
    ...(payload.branch ? { branch: text(payload.branch) } : {}),
    ...(prUrl ? { prUrl } : {}),
    ...(payload.latestRunId ? { latestRunId: text(payload.latestRunId) } : {}),
  };
}

/** The link itself when it is safe to open: HTTPS, without a user name or a password. */
export function cloudAgentHttpsUrl(value: string | undefined): string | undefined {
  if (!value || !URL.canParse(value)) return undefined;
  const { protocol, username, password } = new URL(value);
  return protocol === "https:" && !username && !password ? value : undefined;
}

/** Renews a cloud agent's card wherever it stands. A message without one gains none. */
export function updateCloudAgentMessages<M extends Pick<ThreadMessage, "id" | "blocks">>(
  messages: M[],
  payload: Payload,
): M[] {
  const card = cloudAgentBlockFromPayload(payload);
  const shows = (block: MessageBlock) =>
    block.kind === "cloud_agent" && block.agentId === card.agentId;
  if (!messages.some(({ blocks }) => blocks.some(shows))) return messages;
  return messages.map((message) =>
    message.blocks.some(shows)
      ? { ...message, blocks: message.blocks.map((block) => (shows(block) ? card : block)) }
      : message,
  );
}

export function takeoverComputerSettledState(outcome: string): string {
  return ["skipped", "expired", "takeover-skipped"].includes(outcome)
    ? TAKEOVER_COMPUTER_SKIPPED_STATE
    : TAKEOVER_COMPUTER_DONE_STATE;
}

/** Settles the cards that asked the user to take over, or gives null where none did. */
export function releasedTakeoverComputerBlocks(
  blocks: readonly MessageBlock[],
  outcome: string,
): MessageBlock[] | null {
  const waits = (block: MessageBlock) =>
    block.kind === "computer" && block.state === TAKEOVER_COMPUTER_PENDING_STATE;
  if (!blocks.some(waits)) return null;
  const state = takeoverComputerSettledState(outcome);
  return blocks.map((block) =>
    block.kind === "computer" && waits(block) ? { ...block, state } : block,
  );
}

export function isRetiredImportSetup(block: MessageBlock): boolean {
  return block.kind === "import_setup" && (block.undone === true || block.items.length === 0);
}

/**
 * Folds "created a bot" notices into the next thing that the creating bot says, where the new
 * bot's name becomes a link.
 */
export function projectBotMentions<
  M extends Pick<ThreadMessage, "id" | "role" | "botId" | "blocks">,
>(messages: M[]) {
  const mentions = new Map<string, ChildBotBlock[]>();
  const foldedInto = new Map<string, string>();
  // Walked backwards, so that each message knows the next thing its bot says.
  let next: M | undefined;
  for (const message of [...messages].reverse()) {
    if (message.role !== "bot" || message.botId !== next?.botId) next = undefined;
    if (message.role !== "bot") continue;
    const created = createdBots(message);
    if (created && next) {
      mentions.set(next.id, [...created, ...(mentions.get(next.id) ?? [])]);
      foldedInto.set(message.id, next.id);
    } else if (message.blocks.some(isProse)) {
      next = message;
    }
  }
  const visibleMessages =
    foldedInto.size > 0 ? messages.filter(({ id }) => !foldedInto.has(id)) : messages;
  return { visibleMessages, mentions, foldedInto };
}

function createdBots({ blocks }: Pick<ThreadMessage, "blocks">): ChildBotBlock[] | undefined {
  const created = blocks.filter(
    (block) => block.kind === "child_bot" && block.status === "created",
  );
  return blocks.length > 0 && created.length === blocks.length
    ? (created as ChildBotBlock[])
    : undefined;
}

const isProse = (block: MessageBlock) =>
  block.kind === "text" || (block.kind === "progress" && !block.activity);
