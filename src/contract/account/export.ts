/** The two ways in which data leaves the service: a user's archive and a single bot's document. */
import { z } from "zod";
import { Id, IsoDate } from "../base/records";
import { BotAvatarSetSchema } from "../bots/avatarSchemas";
import { BotSchema } from "../bots/bots";
import { RoutineSchema } from "../bots/routines";
import { ThreadMessageSchema } from "../thread/messagesAndEvents";

export const ACCOUNT_EXPORT_FORMAT = "tuvi-account-export";
export const ACCOUNT_EXPORT_VERSION = 1;
export const ACCOUNT_EXPORT_MANIFEST_PATH = "manifest.json";
export const ACCOUNT_EXPORT_MAX_HOME_FILE_BYTES = 8_388_608;

/** Where things lie in the archive. */
export const accountExportPaths = {
  records: (spaceId: string) => `spaces/${spaceId}/records.jsonl`,
  artifact: (spaceId: string, artifactId: string, name?: string) =>
    [`spaces/${spaceId}/artifacts/${artifactId}`, ...(name ? [artifactFileName(name)] : [])].join(
      "/",
    ),
  homeFile: (spaceId: string, botId: string, path: string) =>
    `spaces/${spaceId}/homes/${botId}/${path}`,
  executables: (spaceId: string) => `spaces/${spaceId}/executables.json`,
};

const FILE_NAME_BYTES = 200;
// biome-ignore lint/suspicious/noControlCharactersInRegex: these are what has to go.
const INVISIBLE = /[\0-\x1f\x7f-\x9f\u200e\u200f\u202a-\u202e\u2066-\u2069]/g;
const byteLength = (name: string) => new TextEncoder().encode(name).length;

/** A name that every common file system takes. */
export function artifactFileName(name: string): string {
  const last = name.slice(Math.max(name.lastIndexOf("/"), name.lastIndexOf("\\")) + 1);
  const plain = last.replace(INVISIBLE, "").replace(/[<>:|?*"]/g, "_");
  let end = plain.length;
  while (end > 0 && ". ".includes(plain.charAt(end - 1))) end -= 1;
  const safe = plain.slice(0, end).trim() || "file";
  if (byteLength(safe) <= FILE_NAME_BYTES) return safe;
  const dot = safe.lastIndexOf(".");
  const extension = dot > 0 && safe.length - dot <= 16 ? safe.slice(dot) : "";
  let room = FILE_NAME_BYTES - byteLength(extension);
  let stem = "";
  for (const character of safe.slice(0, safe.length - extension.length)) {
    room -= byteLength(character);
    if (room < 0) break;
    stem += character;
  }
  return stem + extension;
}

export const AccountExportFileSchema = z.object({
  spaceId: Id,
  botId: Id,
  path: z.string(),
  size: z.int().min(0),
  reason: z.literal("too_large"),
  /** How the file can be had instead. */
  retrieval: z.string(),
});

export const AccountExportManifestSchema = z.object({
  format: z.literal(ACCOUNT_EXPORT_FORMAT),
  version: z.literal(ACCOUNT_EXPORT_VERSION),
  exportedAt: IsoDate,
  user: z.object({ name: z.string(), email: z.string(), timezone: z.string().nullable() }),
  spaces: z.array(z.object({ id: Id, name: z.string(), createdAt: IsoDate })),
  files: z.array(AccountExportFileSchema).optional(),
});

export const AccountExportExecutablesSchema = z.array(z.object({ botId: Id, path: z.string() }));
export const AccountImportResultSchema = z.object({
  spaces: z.array(z.object({ id: Id, name: z.string() })),
});

const Text = z.string();
const TextOrNull = Text.nullable();
const Flag = z.boolean();
const Whole = z.int();
const IdOrNull = Id.nullable();
const DateOrNull = IsoDate.nullable();
const Json = z.json();

/** Every record has an id and a time, unless its own members say otherwise. */
const record = <T extends string, M extends z.ZodRawShape>(type: T, members: M) =>
  z.object({ type: z.literal(type), id: Id, createdAt: IsoDate, ...members });

/** One line of a space's records. What is an enumeration in the app is plain text here. */
export const AccountExportRecordSchema = z.discriminatedUnion("type", [
  record("bot_section", { name: Text, position: Whole }),
  record("bot", {
    name: Text,
    description: Text,
    instructions: Text,
    color: Text,
    avatarSet: Text,
    notifyOnFinish: Flag,
    pinned: Flag,
    position: Whole,
    sectionId: IdOrNull,
    archivedAt: DateOrNull,
    parentBotId: IdOrNull,
    memoryScope: TextOrNull,
    voiceId: TextOrNull,
    autoSpeak: Flag,
    modelProvider: TextOrNull,
    modelId: TextOrNull,
    thinkingLevel: TextOrNull,
    disabledBuiltinTools: z.array(Text),
    teamChatAmbientEnabled: Flag,
    teamChatRules: Text,
    crossSpaceCommunication: Flag,
    fleetManagement: Flag,
  }),
  record("chat_group", {
    name: Text,
    pinned: Flag,
    sectionId: IdOrNull,
    archivedAt: DateOrNull,
    botIds: z.array(Id),
  }),
  record("thread", {
    botId: IdOrNull,
    groupId: IdOrNull,
    externalConversationId: IdOrNull.optional(),
    historyCompactedUpToSeq: Whole.nullable(),
    historyCompactionSummary: TextOrNull,
  }),
  record("external_conversation", {
    provider: Text,
    workspaceId: Text,
    externalKey: Text,
    conversationId: Text,
    displayName: TextOrNull,
    participantNames: z.array(Text),
    botId: IdOrNull,
  }),
  record("external_message", {
    externalConversationId: Id,
    providerEventId: Text,
    kind: Text,
    senderId: Text,
    senderName: Text,
    senderIsBot: Flag,
    content: Text,
    status: Text,
    threadMessageId: IdOrNull,
  }),
  record("message", {
    threadId: Id,
    seq: Whole,
    role: Text,
    blocks: Json,
    botId: IdOrNull,
    replyToMessageId: IdOrNull,
    replyQuote: TextOrNull,
  }),
  record("artifact", {
    botId: IdOrNull,
    groupId: IdOrNull,
    name: Text,
    description: TextOrNull,
    mimeType: Text,
    size: Whole.min(0),
    hash: Text,
    rootArtifactId: IdOrNull,
    version: Whole.min(1),
  }),
  record("memory_document", {
    botId: IdOrNull,
    scope: Text,
    path: Text,
    content: Text,
    revision: Whole,
    updatedAt: IsoDate,
  }),
  record("memory_revision", {
    documentId: Id,
    revision: Whole,
    content: Text,
    sourceThreadId: IdOrNull,
  }),
  record("routine", {
    botId: Id,
    threadId: IdOrNull,
    name: Text,
    prompt: Text,
    crons: z.array(Text),
    timezone: Text,
    active: Flag,
    notify: Flag,
    messageProvider: TextOrNull,
    modelProvider: TextOrNull,
    modelId: TextOrNull,
    thinkingLevel: TextOrNull,
    watch: Json,
  }),
  record("scratchpad_item", {
    botId: Id,
    title: Text,
    status: Text,
    notes: Text,
    updatedAt: IsoDate,
  }),
  record("agent_skill", { name: Text, description: Text, content: Text, files: Json }),
  z.object({ type: z.literal("board"), id: Id, name: Text, ticketPrefix: Text }),
  record("ticket", {
    number: Whole.min(1),
    title: Text,
    description: TextOrNull,
    status: Text,
    priority: TextOrNull,
    assigneeBotId: IdOrNull,
    createdByBotId: IdOrNull,
    createdByExporter: Flag,
    updatedAt: IsoDate,
    completedAt: DateOrNull,
  }),
  record("ticket_comment", {
    ticketId: Id,
    authorBotId: IdOrNull,
    authoredByExporter: Flag,
    body: Text,
  }),
]);

export const ExportManifestSchema = z.object({
  version: z.literal(1),
  exportedAt: z.string(),
  bot: BotSchema.pick({ name: true, description: true, instructions: true }).extend({
    color: z.string().optional(),
    avatarSet: BotAvatarSetSchema.optional(),
  }),
  memory: z.array(z.object({ path: z.string(), content: z.string() })),
  routines: z.array(RoutineSchema.pick({ name: true, prompt: true, crons: true, timezone: true })),
  files: z.array(
    z.object({ path: z.string(), content: z.string(), encoding: z.literal("base64").optional() }),
  ),
  history: z.array(ThreadMessageSchema),
});
