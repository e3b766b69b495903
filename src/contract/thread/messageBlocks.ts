/**
 * What a message is made of: text, cards, questions, live progress, files and messages of others.
 * Clients read blocks without checking them; the service checks each one that it stores.
 */
import { z } from "zod";
import { Id } from "../base/records";
import { AgentImportSetupItemSchema } from "../bots/agentImport";
import { SkillPlaybookSchema } from "../bots/taughtSkills";
import { McpTransportSchema } from "../integrations/mcpServers";
import { botSecretDestinationSchema } from "../secrets/destination";
import { LoginFieldLabels } from "../secrets/websiteLoginSchemas";

export const SecretAskPurpose = z.enum(["otp", "password", "api_key"]);
export type SecretAskPurpose = z.infer<typeof SecretAskPurpose>;

/** Why one bot writes to another. */
export const BotMessageIntent = z.enum(["request", "result", "question", "status", "fyi"]);
export type BotMessageIntent = z.infer<typeof BotMessageIntent>;

/** In all lists of rows that one chart carries, together. */
export const MAX_CHART_DATA_ROWS = 5000;

const count = z.int().min(0);
const hop = z.int().min(0).optional();

/** Markdown from a bot, plain text from the user. */
const TextBlock = z.object({ kind: z.literal("text"), text: z.string() });

const CardBlock = z.object({
  kind: z.literal("card"),
  /** Each a label with its value. */
  lines: z.array(z.object({ k: z.string(), v: z.string() })),
});

const InstructionUpdateSchema = z.object({
  botId: Id,
  before: z.string(),
  after: z.string(),
  reason: z.string(),
  /** Set once the change is made: the version that an undo goes back to. */
  undoVersionId: Id.optional(),
});

/** A question or request. Until it is answered, the run that asked it waits. */
const AskBlock = z.object({
  kind: z.literal("ask"),
  text: z.string(),
  /** The side effect that is to be approved. Its actions are "allow", "deny" and maybe "always". */
  approvalEffectId: Id.optional(),
  instructionUpdate: InstructionUpdateSchema.optional(),
  detail: z.string().optional(),
  detailFormat: z.enum(["text", "code"]).optional(),
  input: z.enum(["text", "secret"]).optional(),
  purpose: SecretAskPurpose.optional(),
  /** Where a secret answer is stored. */
  credential: botSecretDestinationSchema({ allowPrivateHttpOrigin: true }).optional(),
  loginFields: LoginFieldLabels.optional(),
  site: z.string().optional(),
  status: z.enum(["pending", "answered"]).optional(),
  /** Of an ask with actions, the id of the chosen one. */
  answer: z.string().optional(),
  dismissed: z.literal(true).optional(),
  /** The secret was used this once and not saved. */
  remembered: z.literal(false).optional(),
  actions: z
    .array(
      z.object({
        id: z.string(),
        label: z.string(),
        outcome: z.enum(["created", "cancelled"]).optional(),
      }),
    )
    .optional(),
});

const ChoiceBlock = z.object({
  kind: z.literal("choice"),
  question: z.string(),
  subtitle: z.string().optional(),
  options: z.array(z.object({ id: z.string(), letter: z.string(), label: z.string() })),
  answerId: z.string().optional(),
});

const AppConnectBlock = z.object({
  kind: z.literal("app_connect"),
  connectorId: z.string().optional(),
  provider: z.string(),
  name: z.string(),
  description: z.string(),
  logo: z.string().nullable(),
  status: z.enum(["pending", "connected"]),
});

const ConnectBlock = z.object({
  kind: z.literal("connect"),
  name: z.string(),
  /** The badge: a letter and its colour. */
  initial: z.string(),
  color: z.string(),
  status: z.enum(["pending", "connected"]),
});

const ComputerBlock = z.object({
  kind: z.literal("computer"),
  state: z.string(),
  text: z.string(),
});

const VoiceCallBlock = z.object({
  kind: z.literal("voice_call"),
  callId: z.string().optional(),
  title: z.string(),
  farewell: z.string(),
  durationSeconds: count.optional(),
});

const CallRequestBlock = z.object({
  kind: z.literal("call_request"),
  callId: z.string(),
  reason: z.string(),
  /** What the bot says first when the user answers. */
  opening: z.string(),
  status: z.enum(["ringing", "answered", "declined", "missed"]),
  expiresAt: z.string(),
  durationSeconds: count.optional(),
});

const MetaBlock = z.object({ kind: z.literal("meta"), text: z.string() });

const ProgressBlock = z.object({
  kind: z.literal("progress"),
  text: z.string(),
  /** The text says what the bot is doing, and is no part of its reply. */
  activity: z.literal(true).optional(),
  /** Tools called while this text streamed, and not yet shown as steps. */
  pendingToolNames: z.array(z.string()).optional(),
});

const StepsBlock = z.object({
  kind: z.literal("steps"),
  steps: z.array(
    z.object({
      label: z.string(),
      /** How many times in a row the step ran. */
      count: z.int().min(1),
      note: z.string().optional(),
    }),
  ),
  durationMs: count.optional(),
});

const SubagentBlock = z.object({
  kind: z.literal("subagent"),
  agentId: z.string(),
  name: z.string(),
  task: z.string(),
  status: z.enum(["running", "completed", "failed"]),
  progress: z.string().optional(),
  result: z.string().optional(),
});

const ChildBotBlock = z.object({
  kind: z.literal("child_bot"),
  botId: z.string(),
  name: z.string(),
  status: z.enum(["created", "archived", "deleted"]),
});

/** A coding agent that works on an outside service. */
const CloudAgentBlock = z.object({
  kind: z.literal("cloud_agent"),
  agentId: z.string(),
  title: z.string(),
  status: z.enum(["running", "finished", "failed", "cancelled", "expired"]),
  url: z.string(),
  branch: z.string().optional(),
  prUrl: z.string().optional(),
  latestRunId: z.string().optional(),
});

const SkillDraftBlock = z.object({
  kind: z.literal("skill_draft"),
  skillId: Id,
  name: z.string(),
  goal: z.string(),
  playbook: SkillPlaybookSchema,
  status: z.enum(["draft", "saved"]),
});

const TOO_MANY_ROWS = `Chart data exceeds the ${MAX_CHART_DATA_ROWS.toLocaleString("en-US")}-row limit`;

const ChartBlock = z
  .object({
    kind: z.literal("chart"),
    name: z.string(),
    /** For the renderer. It may hold rows of its own, and so may each of its marks. */
    spec: z.record(z.string(), z.unknown()),
    /** No `.max`, after which the sum of all rows would not be tested any more. */
    data: z.array(z.unknown()).refine((rows) => rows.length <= MAX_CHART_DATA_ROWS, TOO_MANY_ROWS),
  })
  .refine(({ data, spec }) => {
    const marks = Array.isArray(spec.marks) ? spec.marks.map(rowCount) : [];
    return (
      marks.reduce((sum, rows) => sum + rows, data.length + rowCount(spec)) <= MAX_CHART_DATA_ROWS
    );
  }, TOO_MANY_ROWS);

function rowCount(holder: unknown): number {
  const data = (holder as { data?: unknown } | null | undefined)?.data;
  return Array.isArray(data) ? data.length : 0;
}

const McpApprovalBlock = z.object({
  kind: z.literal("mcp_approval"),
  name: z.string(),
  serverId: Id,
  transport: McpTransportSchema,
  endpoint: z.string().nullable(),
  needsOAuth: z.boolean(),
  status: z.enum(["pending", "connected", "dismissed"]).default("pending"),
});

const ImportSetupBlock = z.object({
  kind: z.literal("import_setup"),
  items: z.array(AgentImportSetupItemSchema),
  undone: z.boolean().optional(),
});

const ImageBlock = z.object({
  kind: z.literal("image"),
  /** The user wanted to be asked if the bot's model can't see it. */
  imageHandling: z.literal("confirm").optional(),
  artifactId: Id,
  mimeType: z.string(),
  name: z.string(),
});

const FileBlock = z.object({
  kind: z.literal("file"),
  artifactId: Id,
  mimeType: z.string(),
  name: z.string(),
  size: count,
});

/** In a group, one bot passes the conversation on to another. */
const HandoffBlock = z.object({
  kind: z.literal("handoff"),
  fromBotId: Id,
  toBotId: Id,
  text: z.string(),
  /** The hand-off's place in a chain of them. */
  hop: z.int().min(1).optional(),
});

const ChannelMessageBlock = z.object({
  kind: z.literal("channel_message"),
  provider: z.string(),
  transport: z.string().optional(),
  channelId: Id,
  fromAddress: z.string(),
  fromLabel: z.string(),
  text: z.string(),
  hop,
});

const BotMessageSentBlock = z.object({
  kind: z.literal("bot_message_sent"),
  toBotId: Id,
  toBotName: z.string(),
  text: z.string(),
  intent: BotMessageIntent.optional(),
  /** The request that the message opens or answers. */
  requestId: Id.optional(),
});

const BotMessageReceivedBlock = z.object({
  kind: z.literal("bot_message_received"),
  fromBotId: Id,
  fromBotName: z.string(),
  text: z.string(),
  intent: BotMessageIntent.optional(),
  /** The message to which a reply goes back. */
  returnToMessageId: Id.optional(),
  requestId: Id.optional(),
  hop,
});

export const MessageBlock = z.discriminatedUnion("kind", [
  TextBlock,
  CardBlock,
  AskBlock,
  ChoiceBlock,
  AppConnectBlock,
  ConnectBlock,
  ComputerBlock,
  VoiceCallBlock,
  CallRequestBlock,
  MetaBlock,
  ProgressBlock,
  StepsBlock,
  SubagentBlock,
  ChildBotBlock,
  CloudAgentBlock,
  SkillDraftBlock,
  ChartBlock,
  McpApprovalBlock,
  ImportSetupBlock,
  ImageBlock,
  FileBlock,
  HandoffBlock,
  ChannelMessageBlock,
  BotMessageSentBlock,
  BotMessageReceivedBlock,
]);
/** As the service sends it: members with a default may be missing. */
export type MessageBlock = z.input<typeof MessageBlock>;
