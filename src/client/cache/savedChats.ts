/**
 * What the user last saw, kept on the device: the inbox and the latest messages of each chat. They
 * are on screen before the server answers, and without a network. No secret is ever written.
 */
import type { ProcedureReply } from "@/contract/procedures/types";
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import { displayIdentityResult } from "@/shared/identity/displayPass";
import { identitySource } from "@/shared/identity/identitySource";
import { isRecord } from "@/shared/records/recordOf";
import { identityLabels } from "../errors/identityLabels";
import { currentApiBase } from "../server/apiBase";
import { selectedSpaceId } from "../server/selectedSpace";
import { artifactCacheSession } from "../session/artifactSession";
import { currentSessionGeneration } from "../session/sessionGeneration";
import { loadSessionToken } from "../session/sessionToken";
import {
  loadVerifiedIntegrationsScope,
  saveVerifiedIntegrationsScope,
} from "../session/verifiedScope";
import {
  type IntegrationsScope,
  integrationsCacheScope,
  isIntegrationsScopeCurrent,
} from "./integrationsScope";
import {
  readSavedFile,
  removeOldLayout,
  type SavedChatsScope,
  writeSavedFile,
} from "./savedChatFiles";

export const SAVED_CHAT_MESSAGES = 100;
const SAVED_ROWS = 200;
const SAVED_SPACES = 40;

type Navigation = ProcedureReply<"spaces/list">;
type Account = ProcedureReply<"me">;

export function savedChatTarget({ botId, groupId }: { botId?: string; groupId?: string }): string {
  return groupId ? `group:${groupId}` : `bot:${botId}`;
}

/**
 * The newest scope. In a space that was selected by name, it changes only with the session, the
 * server or the space. Each chat that opens waits for it, and the secure storage takes its time.
 */
let latest: SavedChatsScope | undefined;

/** The scope that was confirmed before, without asking the server. */
export async function savedChatsScope(): Promise<SavedChatsScope | null> {
  if (latest?.selectionId && isIntegrationsScopeCurrent(latest)) return latest;
  removeOldLayout();
  const sessionGeneration = currentSessionGeneration();
  const apiBase = currentApiBase();
  const selectionId = selectedSpaceId();
  const verified = await loadVerifiedIntegrationsScope();
  if (verified?.apiBase !== apiBase) return null;
  const spaceId = selectionId ?? (verified.selectionId === null ? verified.spaceId : null);
  if (!spaceId) return null;
  const { userId } = verified;
  return withSessionNamespace({ apiBase, userId, spaceId, sessionGeneration, selectionId });
}

export async function liveSavedChatsScope(): Promise<SavedChatsScope | null> {
  const saved = await savedChatsScope();
  if (saved) return saved;
  const scope = await integrationsCacheScope().catch(() => null);
  return scope && withSessionNamespace(scope);
}

async function withSessionNamespace(scope: IntegrationsScope): Promise<SavedChatsScope | null> {
  try {
    const namespace = await artifactCacheSession(await loadSessionToken());
    if (!isIntegrationsScopeCurrent(scope)) return null;
    latest = { ...scope, namespace };
    return latest;
  } catch {
    return null;
  }
}

const pick = <T extends object, K extends keyof T>(record: T, ...names: K[]) =>
  Object.fromEntries(names.map((name) => [name, record[name]])) as Pick<T, K>;

function savedInbox(navigation: Navigation, account: Account) {
  const { current, spaces } = identitySource(navigation);
  const rows = <T>(list: readonly T[]) => list.slice(0, SAVED_ROWS);
  return {
    bots: rows(current.bots).map((bot) =>
      pick(
        bot,
        "id",
        "name",
        "color",
        "avatarSet",
        "preview",
        "unread",
        "pinned",
        "spaceId",
        "status",
        "sectionId",
        "parentBotId",
        "notifyOnFinish",
        "threadId",
        "updatedAt",
      ),
    ),
    groups: rows(current.groups).map((group) =>
      pick(
        group,
        "id",
        "name",
        "members",
        "sectionId",
        "preview",
        "unread",
        "pinned",
        "spaceId",
        "updatedAt",
      ),
    ),
    botSections: rows(current.botSections),
    spaces: spaces.slice(0, SAVED_SPACES).map((space) => ({
      ...space,
      bots: rows(space.bots),
      groups: rows(space.groups),
      externalConversations: [],
    })),
    me: pick(account, "userId", "spaceId", "name", "hosted"),
  };
}

export type SavedInbox = ReturnType<typeof savedInbox>;

export async function loadSavedInbox(): Promise<SavedInbox | null> {
  const scope = await savedChatsScope();
  return scope && readSavedInbox(scope);
}

const isList = (value: unknown, isRow: (row: Record<string, unknown>) => boolean) =>
  Array.isArray(value) && value.every((row) => isRecord(row) && isRow(row));
const hasId = ({ id }: Record<string, unknown>) => typeof id === "string";

export function readSavedInbox(scope: SavedChatsScope): SavedInbox | null {
  const inbox = readSavedFile(scope, "inbox")?.inbox;
  if (!isRecord(inbox) || !isRecord(inbox.me)) return null;
  const { userId, spaceId, name } = inbox.me;
  const lists = [inbox.bots, inbox.groups, inbox.botSections, inbox.spaces];
  const isOurs = userId === scope.userId && typeof spaceId === "string" && typeof name === "string";
  if (!isOurs || !lists.every((list) => isList(list, hasId))) return null;
  return displayIdentityResult(["bootstrap"], inbox, identityLabels()) as SavedInbox;
}

/** Keeps an inbox that the server has just sent. Its answer also confirms who the user is. */
export async function saveInbox(
  scope: IntegrationsScope,
  navigation: Navigation,
  account: Account,
): Promise<void> {
  if (!isIntegrationsScopeCurrent(scope) || scope.userId !== account.userId) return;
  const { sessionGeneration, apiBase, userId, spaceId, selectionId } = scope;
  const verified = { apiBase, userId, spaceId, selectionId };
  void saveVerifiedIntegrationsScope(sessionGeneration, verified);
  const named = await withSessionNamespace(scope);
  if (named) writeSavedInbox(named, navigation, account);
}

export function writeSavedInbox(scope: SavedChatsScope, navigation: Navigation, account: Account) {
  if (scope.userId !== account.userId) return;
  try {
    writeSavedFile(scope, "inbox", { inbox: savedInbox(navigation, account) });
  } catch {}
}

/** The app may end before the inbox is read again, and begin without a network. */
export async function markSavedChatRead(chatId: string): Promise<void> {
  try {
    const scope = await savedChatsScope();
    // The names in it stay the server's own, whatever the language of the app.
    const inbox = scope && (readSavedFile(scope, "inbox")?.inbox as SavedInbox | undefined);
    if (!inbox) return;
    const chats = [inbox, ...inbox.spaces].flatMap(({ bots, groups }) => [...bots, ...groups]);
    const read = chats.filter(({ id, unread }) => id === chatId && unread);
    for (const chat of read) chat.unread = false;
    if (read.length > 0) writeSavedFile(scope, "inbox", { inbox });
  } catch {}
}

/** What of a chat is worth keeping: nothing that runs, nothing secret, the latest messages. */
export function savedThreadSnapshot(snapshot: ThreadSnapshot) {
  const { cursor, activeRuns, computer, ...kept } = identitySource(snapshot);
  return {
    ...kept,
    olderCursor: null,
    run: null,
    messages: kept.messages.slice(-SAVED_CHAT_MESSAGES).map(withoutSecrets),
  };
}

export type SavedThread = ReturnType<typeof savedThreadSnapshot>;

function withoutSecrets(message: ThreadMessage): ThreadMessage {
  const isSecret = (block: MessageBlock) => block.kind === "ask" && block.input === "secret";
  if (!message.blocks.some(isSecret)) return message;
  const blocks = message.blocks.map((block) => {
    if (block.kind !== "ask" || !isSecret(block)) return block;
    const { credential, answer, detail, ...open } = block;
    return open;
  });
  return { ...message, blocks };
}

export function readSavedThread(scope: SavedChatsScope, target: string): SavedThread | null {
  const snapshot = readSavedFile(scope, target)?.snapshot;
  if (!isRecord(snapshot) || typeof snapshot.threadId !== "string") return null;
  const isMessage = (row: Record<string, unknown>) =>
    hasId(row) && typeof row.role === "string" && Array.isArray(row.blocks);
  if (savedChatTarget(snapshot) !== target || !isList(snapshot.messages, isMessage)) return null;
  const saved = savedThreadSnapshot(snapshot as ThreadSnapshot);
  return displayIdentityResult(["threads", "get"], saved, identityLabels()) as SavedThread;
}

export function writeSavedThread(scope: SavedChatsScope, target: string, snapshot: ThreadSnapshot) {
  if (savedChatTarget(snapshot) !== target) return;
  try {
    writeSavedFile(scope, target, { snapshot: savedThreadSnapshot(snapshot) });
  } catch {}
}
