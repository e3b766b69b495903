/** A workspace: its bots and groups with their chats, and the sections of its inbox. */
import type { SpaceSetting } from "@/contract/base/records";
import type { Group as GroupRecord } from "@/contract/bots/groups";
import type { ExternalConversation, Space as SpaceRecord } from "@/contract/bots/spaces";
import type { RunActivityRow } from "@/contract/thread/runLists";
import { botMessageContext } from "@/shared/service/botMessages/address";
import { truncatePlainText } from "@/shared/text/textCut";
import { isPeerReceiptBlocks } from "@/shared/thread/peerReplies";
import { previewMessageText } from "@/shared/thread/replyPreview";
import {
  type Bot,
  type BotSection,
  type Group,
  type Message,
  newId,
  now,
  type Routine,
  type Run,
} from "./records";
import { planNextRun } from "./schedules";
import { Thread } from "./Thread";

const PREVIEW_LABELS = { photo: "Photo", attachment: "Attachment", message: "Message" };
const SNIPPET_LENGTH = 120;

/** A routine that its schedule alone sets off, and that has never run. */
const NEW_ROUTINE = {
  active: true,
  notify: true,
  webhookEnabled: false,
  githubEnabled: false,
  messageProvider: null,
  modelProvider: null,
  modelId: null,
  thinkingLevel: null,
  watch: null,
  watchState: null,
  lastRunAt: null,
  nextRunAt: null,
};

/** A question is its own preview. */
function previewOf(message: Message): string {
  const [block] = message.blocks;
  if (block?.kind === "ask") return block.text;
  if (block?.kind === "choice") return block.question;
  if (block?.kind === "call_request") return block.reason;
  if (block?.kind === "voice_call") return "Voice chat";
  return previewMessageText(message, PREVIEW_LABELS);
}

export type NewRoutine = Partial<Routine> &
  Pick<Routine, "botId" | "name" | "prompt" | "crons" | "timezone">;

export class Space {
  readonly bots = new Map<string, Bot>();
  readonly groups = new Map<string, Group>();
  readonly sections = new Map<string, BotSection>();
  readonly routines = new Map<string, Routine>();
  /** What is set for this space alone; everything else is as in the account. */
  readonly ownSettings = new Set<SpaceSetting>();
  /** Rooms of other chat apps in which a bot of this space takes part. */
  readonly externalConversations: ExternalConversation[] = [];
  /** By the id of their bot or group. */
  private readonly threads = new Map<string, Thread>();

  constructor(
    readonly id: string,
    public name: string,
    readonly isDefault: boolean,
  ) {}

  thread(target: { botId?: string | undefined; groupId?: string | undefined }): Thread | undefined {
    return this.threads.get(target.groupId ?? target.botId ?? "");
  }

  addBot(bot: Partial<Bot> & { name: string }): Bot {
    const id = bot.id ?? newId();
    const thread = new Thread(this.id, id);
    this.threads.set(id, thread);
    const added: Bot = {
      spaceId: this.id,
      title: "",
      description: "",
      instructions: "",
      color: "#3B82F6",
      notifyOnFinish: true,
      pinned: false,
      sectionId: null,
      archivedAt: null,
      unread: false,
      parentBotId: null,
      memoryScope: null,
      preview: "",
      status: "idle",
      runErrorId: null,
      computerMode: "team",
      voiceId: null,
      autoSpeak: false,
      modelProvider: null,
      modelId: null,
      thinkingLevel: null,
      teamChatAmbientEnabled: false,
      teamChatRules: "",
      fleetManagement: false,
      disabledBuiltinTools: [],
      webhookConfigured: false,
      spawnKey: null,
      updatedAt: now(),
      createdAt: now(),
      ...bot,
      id,
      threadId: thread.id,
    };
    this.bots.set(id, added);
    return added;
  }

  addGroup(name: string, botIds: readonly string[]): Group {
    const id = newId();
    const [first = id] = botIds;
    const thread = new Thread(this.id, first);
    this.threads.set(id, thread);
    const group: Group = {
      id,
      spaceId: this.id,
      name,
      pinned: false,
      sectionId: null,
      archivedAt: null,
      members: this.membersOf(botIds),
      threadId: thread.id,
      preview: "",
      unread: false,
      updatedAt: now(),
      createdAt: now(),
    };
    this.groups.set(id, group);
    return group;
  }

  /** A deleted chat answers nobody, not even a device that still knows its address. */
  private removeThread(chatId: string) {
    const thread = this.threads.get(chatId);
    thread?.stop();
    this.threads.delete(chatId);
    return thread;
  }

  removeGroup(groupId: string) {
    this.groups.delete(groupId);
    this.removeThread(groupId)?.publish("group.updated", {});
  }

  removeBot(botId: string) {
    this.bots.delete(botId);
    this.removeThread(botId)?.publish("bot.deleted", {});
    for (const group of this.groups.values()) {
      const isMember = group.members.some((member) => member.botId === botId);
      if (isMember) this.thread({ groupId: group.id })?.publish("group.updated", {});
    }
    for (const routine of this.routines.values()) {
      if (routine.botId === botId) this.routines.delete(routine.id);
    }
  }

  addSection(name: string): BotSection {
    const position = Math.max(-1, ...[...this.sections.values()].map((each) => each.position)) + 1;
    const section = { id: newId(), name, position, createdAt: now(), updatedAt: now() };
    this.sections.set(section.id, section);
    return section;
  }

  addRoutine(routine: NewRoutine): Routine {
    const added: Routine = { ...NEW_ROUTINE, ...routine, id: newId(), createdAt: now() };
    planNextRun(added);
    this.routines.set(added.id, added);
    return added;
  }

  membersOf(botIds: readonly string[]): Group["members"] {
    return botIds.flatMap((botId) => {
      const bot = this.bots.get(botId);
      if (!bot) return [];
      const { name, color, avatarSet } = bot;
      return [
        { botId, name, color, ...(avatarSet && { avatarSet }), status: this.botStatus(botId) },
      ];
    });
  }

  /** What the bot is doing now, in its own chat or in a group. */
  private botStatus(botId: string): string {
    const runs = this.allThreads.flatMap((thread) => thread.runs);
    return (
      runs.findLast((run) => run.botId === botId && run.completedAt === null)?.status ?? "idle"
    );
  }

  /** Whether the id is that of a bot or a group here. */
  holds(id: string | null): boolean {
    return id !== null && this.threads.has(id);
  }

  shownBot(bot: Bot): Bot {
    const runErrorId = this.threads.get(bot.id)?.lastFailure?.id ?? null;
    return { ...bot, ...this.chatState(bot.id), status: this.botStatus(bot.id), runErrorId };
  }

  shownGroup(group: Group): GroupRecord {
    const members = this.membersOf(group.members.map(({ botId }) => botId));
    return { ...group, ...this.chatState(group.id), members };
  }

  private chatState(id: string) {
    const thread = this.threads.get(id);
    const last = thread?.messages.findLast(({ blocks }) => !isPeerReceiptBlocks(blocks));
    if (!thread || !last) return {};
    return {
      preview: previewOf(last),
      unread: thread.unread,
      updatedAt: last.createdAt,
    };
  }

  /** The runs of all chats, the latest first, as the activity feed shows them. */
  runActivity(isWanted: (run: Run) => boolean): RunActivityRow[] {
    const rows = [...this.threads].flatMap(([id, thread]) => {
      const group = this.groups.get(id);
      return thread.runs.filter(isWanted).map((run) => {
        const routine = this.routines.get(run.routineId ?? "");
        const prompt = thread.messages.findLast(
          ({ role, createdAt }) => role === "user" && createdAt <= run.createdAt,
        );
        return {
          runId: run.id,
          botId: run.botId,
          botName: this.bots.get(run.botId)?.name ?? "",
          groupId: group?.id ?? null,
          groupName: group?.name ?? null,
          threadId: thread.id,
          status: run.status,
          trigger: run.trigger,
          notificationsEnabled: true,
          promptSnippet: routine?.prompt ?? (prompt ? previewOf(prompt) : ""),
          agentMessage: agentMessage(thread, run),
          updatedAt: run.completedAt ?? run.startedAt ?? run.createdAt,
        };
      });
    });
    return rows.sort((a, b) => b.updatedAt.localeCompare(a.updatedAt));
  }

  get allThreads(): Thread[] {
    return [...this.threads.values()];
  }

  get activeBots() {
    return this.allBots.filter(({ archivedAt }) => !archivedAt);
  }

  get archivedBots() {
    return this.allBots.filter(({ archivedAt }) => archivedAt);
  }

  get activeGroups() {
    return this.allGroups.filter(({ archivedAt }) => !archivedAt);
  }

  get archivedGroups() {
    return this.allGroups.filter(({ archivedAt }) => archivedAt);
  }

  private get allBots() {
    return [...this.bots.values()].map((bot) => this.shownBot(bot));
  }

  private get allGroups() {
    return [...this.groups.values()].map((group) => this.shownGroup(group));
  }

  /** The space as it stands in the list of all spaces. */
  get record(): SpaceRecord {
    return {
      id: this.id,
      name: this.name,
      isDefault: this.isDefault,
      hasContent: this.bots.size > 0,
      canRename: true,
      canDelete: !this.isDefault,
      botCount: this.activeBots.length,
      bots: this.activeBots,
      groups: this.activeGroups,
      externalConversations: this.externalConversations,
      botSections: [...this.sections.values()],
    };
  }
}

/** The request of another bot with which a run began. */
function agentMessage(thread: Thread, run: Run): RunActivityRow["agentMessage"] {
  if (run.trigger !== "bot_message") return null;
  const first = thread.messages.find(({ runId }) => runId === run.id);
  const request = first && botMessageContext(first.blocks);
  if (!request) return { kind: "unknown" };
  const text = truncatePlainText(request.text, SNIPPET_LENGTH);
  return { kind: "request", fromBotName: request.fromBotName, text };
}
