/** What bots keep and do on their own: routines, memory, skills, the ticket board and the wallet. */
import { eventIterator, oc } from "@orpc/contract";
import { z } from "zod";
import { PaymentWalletStatusSchema } from "../account/wallet";
import { Id, MemoryScope, MemoryScopeSchema } from "../base/records";
import { text } from "../base/text";
import {
  AgentSkillCatalogEntrySchema,
  AgentSkillNameSchema,
  AgentSkillSchema,
  CreateAgentSkillInput,
  UpdateAgentSkillInput,
} from "../bots/agentSkills";
import { ROUTINE_MENTION_BATCH_MAX } from "../bots/botValues";
import {
  CreateScratchpadItemInput,
  MemoryDocumentSchema,
  ScratchpadItemSchema,
  ScratchpadItemStatusSchema,
  UpdateScratchpadItemInput,
} from "../bots/memory";
import { CreateRoutineInput, RoutineSchema, UpdateRoutineInput } from "../bots/routines";
import {
  SkillPlaybookSchema,
  TaughtSkillSchema,
  TeachRecordingEventSchema,
} from "../bots/taughtSkills";
import { SpaceMemoryConfigSchema } from "../models/voice";
import {
  BoardEventSchema,
  BoardSchema,
  CommentTicketInput,
  CreateTicketInput,
  GetTicketInput,
  ListTicketsInput,
  ListTicketsOutput,
  MoveTicketInput,
  RenameBoardInput,
  TicketCommentSchema,
  TicketSchema,
  UpdateTicketInput,
} from "../service/boards";
import { RoutineHistorySchema, RoutineRunCursorSchema } from "../thread/runLists";
import { ROUTINE_HISTORY_PAGE_SIZE } from "../thread/runValues";
import { BotIdInput, ClientNonce, OkResultSchema } from "./sharedInputs";

/**
 * Shared by the test runs of routines and of taught skills. They answer with the id of the run and
 * not with its outcome, which the caller has to follow by that id.
 */
const RunStartedSchema = z.object({ runId: Id });

const RoutineIdInput = z.object({ routineId: Id });

/**
 * A limit of 0, or one above the page size, is refused and not brought into range. No default is
 * set, so a missing limit reaches the service as undefined and the service picks the size.
 */
const RoutineHistoryInput = RoutineIdInput.extend({
  before: RoutineRunCursorSchema.optional(),
  limit: z.int().min(1).max(ROUTINE_HISTORY_PAGE_SIZE).optional(),
});

/**
 * `listForMentions` takes several bots at once and groups the routines by bot, which saves a call
 * of `list` for each. An empty batch is refused, so a caller without bots has to skip the call.
 * The nonce of `testRun` is optional; without it nothing in the input tells a second attempt from
 * a second request.
 */
export const routines = {
  listForMentions: oc
    .input(z.object({ botIds: z.array(Id).min(1).max(ROUTINE_MENTION_BATCH_MAX) }))
    .output(z.array(z.object({ botId: Id, routines: z.array(RoutineSchema) }))),
  list: oc.input(BotIdInput).output(z.array(RoutineSchema)),
  history: oc.input(RoutineHistoryInput).output(RoutineHistorySchema),
  create: oc.input(CreateRoutineInput).output(RoutineSchema),
  update: oc.input(UpdateRoutineInput).output(RoutineSchema),
  remove: oc.input(RoutineIdInput).output(OkResultSchema),
  testRun: oc
    .input(RoutineIdInput.extend({ clientNonce: ClientNonce.optional() }))
    .output(RunStartedSchema),
};

/**
 * Revisions count from 1. A caller that leaves the revision out gives the service nothing to
 * compare, so its change cannot be recognised as stale. `content` may be empty.
 */
const UpdateMemoryInput = z.object({
  documentId: Id,
  content: z.string(),
  /** The revision that the editor started from, so that a stale change can be refused. */
  expectedRevision: z.int().min(1).optional(),
});

/**
 * Settings and credentials are open maps from string to string, so numbers and switches have to be
 * sent as text. The contract does not know which keys a provider needs; one that is absent can
 * come to light only in the service. Without a scope, "isolated" is filled in.
 */
const ConnectMemoryProviderInput = z.object({
  provider: text({ min: 1 }),
  settings: z.record(z.string(), z.string()),
  credentials: z.record(z.string(), z.string()),
  defaultMemoryScope: MemoryScopeSchema.default("isolated"),
});

/**
 * `MemoryScope` filters the documents of `list`, while `MemoryScopeSchema` types the default scope
 * of the provider; despite their like names they are separate imports and must not be swapped.
 * `providerConfig` may answer null, but connecting a provider or setting the default scope has to
 * answer with a configuration, so callers of those need no null case.
 */
export const memory = {
  list: oc
    .input(z.object({ botId: Id.optional(), scope: MemoryScope.optional() }))
    .output(z.array(MemoryDocumentSchema)),
  update: oc.input(UpdateMemoryInput).output(MemoryDocumentSchema),
  remove: oc.input(z.object({ documentId: Id })).output(OkResultSchema),
  exportMarkdown: oc.input(z.object({ botId: Id.optional() })).output(z.string()),
  providerConfig: oc.output(SpaceMemoryConfigSchema.nullable()),
  connectProvider: oc.input(ConnectMemoryProviderInput).output(SpaceMemoryConfigSchema),
  setDefaultScope: oc
    .input(z.object({ defaultMemoryScope: MemoryScopeSchema }))
    .output(SpaceMemoryConfigSchema),
  disconnectProvider: oc.output(OkResultSchema),
};

/**
 * The two filters are independent, and no combination is refused here, such as a status together
 * with `includeDone: false`. The service has to settle which one counts.
 */
const ScratchpadListInput = BotIdInput.extend({
  status: ScratchpadItemStatusSchema.optional(),
  includeDone: z.boolean().optional(),
});

/**
 * Listing goes by bot, but removal names the item alone.
 */
export const scratchpad = {
  list: oc.input(ScratchpadListInput).output(z.array(ScratchpadItemSchema)),
  create: oc.input(CreateScratchpadItemInput).output(ScratchpadItemSchema),
  update: oc.input(UpdateScratchpadItemInput).output(ScratchpadItemSchema),
  remove: oc.input(z.object({ itemId: Id })).output(OkResultSchema),
};

/**
 * Serves the taught skills and also the removal of written skills in `agentSkills`, so a field
 * added here changes both.
 */
const SkillIdInput = z.object({ skillId: Id });

/**
 * The playbook is required and the name is not: a change of the name alone still has to carry the
 * whole playbook.
 */
const UpdateSkillDraftInput = SkillIdInput.extend({
  name: z.string().optional(),
  playbook: SkillPlaybookSchema,
});

/** Skills that the user shows to a bot on its computer. */
export const skills = {
  list: oc.input(BotIdInput).output(z.array(TaughtSkillSchema)),
  get: oc.input(SkillIdInput).output(TaughtSkillSchema),
  start: oc
    .input(BotIdInput.extend({ goal: text({ min: 1, max: 4000 }) }))
    .output(TaughtSkillSchema),
  appendEvent: oc
    .input(SkillIdInput.extend({ event: TeachRecordingEventSchema }))
    .output(TaughtSkillSchema),
  snapshot: oc.input(SkillIdInput).output(TaughtSkillSchema),
  stop: oc.input(SkillIdInput).output(TaughtSkillSchema),
  updateDraft: oc.input(UpdateSkillDraftInput).output(TaughtSkillSchema),
  save: oc.input(SkillIdInput.extend({ name: z.string().optional() })).output(TaughtSkillSchema),
  testRun: oc
    .input(SkillIdInput.extend({ prompt: z.string().optional() }))
    .output(RunStartedSchema),
  remove: oc.input(SkillIdInput).output(OkResultSchema),
};

/**
 * Both fields are optional by type, so `{}` would pass without the check. A name of blanks counts
 * as none, because it trims to nothing. The complaint is placed at `skillId` even if the name was
 * the field that was tried. Both may be sent together; which one counts is not settled here.
 */
const GetAgentSkillInput = z
  .object({ skillId: Id.optional(), name: AgentSkillNameSchema.optional() })
  .refine(({ skillId, name }) => skillId || name?.trim(), {
    path: ["skillId"],
    error: "Provide skillId or name",
  });

/** Written skills. */
export const agentSkills = {
  list: oc.output(z.array(AgentSkillCatalogEntrySchema)),
  get: oc.input(GetAgentSkillInput).output(AgentSkillSchema),
  create: oc.input(CreateAgentSkillInput).output(AgentSkillSchema),
  update: oc.input(UpdateAgentSkillInput).output(AgentSkillSchema),
  remove: oc.input(SkillIdInput).output(OkResultSchema),
};

/**
 * `get` takes no input, so a caller receives one board without naming it. `subscribe` answers with
 * a stream whose events are checked one by one, and unlike the stream of a chat it takes no
 * cursor.
 */
export const boards = {
  list: oc.output(z.array(BoardSchema)),
  get: oc.output(BoardSchema),
  rename: oc.input(RenameBoardInput).output(BoardSchema),
  subscribe: oc.output(eventIterator(BoardEventSchema)),
};

/**
 * Creating, changing and moving answer with the ticket, so a client can replace its copy.
 * `comment` answers with the new comment alone, and `comments` lists those of one ticket without
 * pages.
 */
export const tickets = {
  list: oc.input(ListTicketsInput).output(ListTicketsOutput),
  get: oc.input(GetTicketInput).output(TicketSchema),
  create: oc.input(CreateTicketInput).output(TicketSchema),
  update: oc.input(UpdateTicketInput).output(TicketSchema),
  move: oc.input(MoveTicketInput).output(TicketSchema),
  comment: oc.input(CommentTicketInput).output(TicketCommentSchema),
  comments: oc.input(z.object({ ticketId: Id })).output(z.array(TicketCommentSchema)),
};

/**
 * All three answer with the status, so a client can show the state after connecting or
 * disconnecting without a further call. None takes an input, so a caller cannot name a wallet.
 */
export const paymentWallet = {
  status: oc.output(PaymentWalletStatusSchema),
  connect: oc.output(PaymentWalletStatusSchema),
  disconnect: oc.output(PaymentWalletStatusSchema),
};
