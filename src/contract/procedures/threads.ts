/** One chat with all that happens in it, the runs and the search of a space, and links in chats. */
import { eventIterator, oc } from "@orpc/contract";
import { z } from "zod";
import { Id } from "../base/records";
import { text } from "../base/text";
import { LOGIN_FIELD_LIMIT, LOGIN_USERNAME_MAX_LENGTH } from "../secrets/websiteLogin";
import { LoginFieldInput } from "../secrets/websiteLoginSchemas";
import { ProductEventSchema } from "../thread/messagesAndEvents";
import { MessageReactionSchema } from "../thread/repliesAndReactions";
import { RunsListOutputSchema } from "../thread/runLists";
import { SearchQueryOutputSchema } from "../thread/search";
import { EventCursor, ThreadMessagePageSchema, ThreadSnapshotSchema } from "../thread/snapshots";
import {
  BotIdInput,
  ClientNonce,
  OkResultSchema,
  SendMessageInput,
  SendMessageResultSchema,
  SendWithRoutinesInput,
  ThreadTargetInput,
} from "./sharedInputs";

/** Without a place, the latest page. */
const MessagesInput = ThreadTargetInput.safeExtend({
  before: z.int().min(0).optional(),
  around: z.object({ messageId: Id.optional(), seq: z.int().min(0).optional() }).optional(),
  includePeerRuns: z.boolean().optional(),
  includePeerReceipts: z.boolean().optional(),
});

/**
 * The nonce is required here, though optional for a message: without it, a repeated attempt could
 * not be told from a second reaction.
 */
const ReactInput = ThreadTargetInput.safeExtend({
  messageId: Id,
  reaction: MessageReactionSchema,
  clientNonce: ClientNonce,
});

const FollowUpInput = ThreadTargetInput.safeExtend({
  text: text({ min: 1 }),
  clientNonce: ClientNonce.optional(),
});

/**
 * A call belongs to a bot, so the input takes `botId` and not the choice between bot and group.
 * The pattern refuses a colon anywhere in the id: "a-b" passes and "a:b" fails.
 */
const CallInput = BotIdInput.extend({ callId: text({ min: 1, max: 200 }).regex(/^[^:]*$/) });
/**
 * 7 × 24 × 3600 = 604,800. It is the longest duration that `endCall` accepts; a longer one is
 * refused, not shortened.
 */
const WEEK_SECONDS = 604_800;

/** The reply to a question that a run has asked in a message. */
const AnswerInput = ThreadTargetInput.safeExtend({
  runId: Id,
  messageId: Id,
  /** A text, or the id of the chosen action. */
  answer: z.string(),
  clientNonce: ClientNonce.optional(),
  fields: z.array(LoginFieldInput).min(1).max(LOGIN_FIELD_LIMIT).optional(),
  username: text({ min: 1, max: LOGIN_USERNAME_MAX_LENGTH }).optional(),
  remember: z.literal(false).optional(),
  dismiss: z.literal(true).optional(),
})
  .refine(({ remember, fields, username }) => remember === undefined || fields || username, {
    path: ["remember"],
    error: "Only a website login can be used without saving it",
  })
  .refine(({ answer, dismiss, fields, username, clientNonce }) => {
    // A dismissal has to stand alone, and even a nonce counts against it, though an answer may
    // carry one. `answer` is still a required string and must be sent blank. `remember` needs no
    // test here, as the rule above already refuses it without a login.
    if (dismiss) return !answer && !username && !fields && !clientNonce;
    // With `fields`, both the text and the user name must be absent. Without them an answer is
    // needed, and a user name may go with it: "ada" with the answer "secret" passes, "ada" alone
    // does not. `fields` cannot be an empty list, which would count as present, because its schema
    // asks for at least one.
    return fields ? !answer && !username : Boolean(answer);
  }, "Send either an answer or a dismissal");

/**
 * `subscribe` requires a cursor. `head` gives one together with the thread id and without the
 * snapshot, so a client can open the stream from a known place. `sendWithRoutines` may answer
 * without `send`, since routines can start without a message; callers have to handle that. The
 * three call procedures name a call of a bot, while the others take a chat. `declineCall` needs an
 * outcome, so that a refused call can be told from a missed one.
 */
export const threads = {
  head: oc.input(ThreadTargetInput).output(z.object({ threadId: Id, cursor: EventCursor })),
  get: oc.input(ThreadTargetInput).output(ThreadSnapshotSchema),
  messages: oc.input(MessagesInput).output(ThreadMessagePageSchema),
  subscribe: oc
    .input(ThreadTargetInput.safeExtend({ cursor: EventCursor }))
    .output(eventIterator(ProductEventSchema)),
  send: oc.input(SendMessageInput).output(SendMessageResultSchema),
  sendWithRoutines: oc
    .input(SendWithRoutinesInput)
    .output(z.object({ routineRunIds: z.array(Id), send: SendMessageResultSchema.optional() })),
  react: oc.input(ReactInput).output(OkResultSchema.extend({ runIds: z.array(Id).optional() })),
  stop: oc.input(ThreadTargetInput).output(OkResultSchema),
  followUp: oc.input(FollowUpInput).output(OkResultSchema),
  endCall: oc
    .input(CallInput.extend({ durationSeconds: z.int().min(0).max(WEEK_SECONDS).optional() }))
    .output(OkResultSchema),
  answerCall: oc.input(CallInput).output(z.object({ opening: z.string(), reason: z.string() })),
  declineCall: oc
    .input(CallInput.extend({ outcome: z.enum(["declined", "missed"]) }))
    .output(OkResultSchema),
  clear: oc.input(ThreadTargetInput).output(OkResultSchema),
  answer: oc.input(AnswerInput).output(OkResultSchema),
  /** Says after which message the unread ones began. */
  markRead: oc
    .input(ThreadTargetInput)
    .output(OkResultSchema.extend({ unreadAfterSeq: z.int().nullable() })),
  markUnread: oc
    .input(ThreadTargetInput.safeExtend({ messageId: Id.optional() }))
    .output(OkResultSchema),
};

/**
 * The filter has no default, so a caller has to choose between active and recent runs.
 */
export const runs = {
  list: oc.input(z.object({ filter: z.enum(["active", "recent"]) })).output(RunsListOutputSchema),
};

export const search = {
  query: oc.input(z.object({ q: text({ max: 200 }) })).output(SearchQueryOutputSchema),
};

/**
 * The input limits the length of `origin` but does not check that it is one. An answer of `{ icon:
 * null, retry: true }` is worth asking for again; `{ icon: null }` is final.
 */
export const links = {
  /** With `retry`, the icon is not ready yet; otherwise null means that the site has none. */
  favicon: oc
    .input(z.object({ origin: text({ max: 267 }) }))
    .output(z.object({ icon: z.string().nullable(), retry: z.boolean().optional() })),
};

/** Sites of the account whose links open without a question. */
export const trustedLinkSites = {
  list: oc.output(z.array(z.string())),
  trust: oc
    .input(z.object({ url: text({ min: 1, max: 8192 }) }))
    .output(z.object({ site: z.string() })),
  remove: oc.input(z.object({ site: text({ min: 1, max: 253 }) })).output(OkResultSchema),
};
