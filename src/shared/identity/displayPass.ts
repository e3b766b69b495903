/**
 * The one place where names from the server become names that can be shown. Every reply and every
 * live event passes through it before anything else sees them. It starts from the server's own
 * names each time, so a change of language shows in whatever passes next.
 */
import type { ProductEvent } from "@/contract/thread/messagesAndEvents";
import { isRecord } from "../records/recordOf";
import { displayMessageBlock, type IdentityLabels } from "./displayMessageBlock";
import { displayName } from "./displayName";
import { identitySourceField, mapKeepingSame, preserveIdentitySource } from "./identitySource";

type Fields = Readonly<Record<string, unknown>>;

/** Displays one value. A few rules also look at the record that holds it. */
type Rule = (value: unknown, labels: IdentityLabels, holder: Fields) => unknown;

const nameOr = (value: unknown, fallback: string) =>
  displayName(typeof value === "string" ? value : "", fallback);

const name =
  (label: keyof IdentityLabels): Rule =>
  (value, labels) =>
    nameOr(value, labels[label]);

const nullableName =
  (label: keyof IdentityLabels): Rule =>
  (value, labels) =>
    value === null ? null : nameOr(value, labels[label]);

/** Left out rather than replaced. */
const nameOrNothing: Rule = (value) => nameOr(value, "");

const each =
  (rule: Rule): Rule =>
  (value, labels, holder) =>
    Array.isArray(value) ? mapKeepingSame(value, (item) => rule(item, labels, holder)) : value;

/** Displays the named fields that a record has, and copies it only when one of them changes. */
function fields(rules: Readonly<Record<string, Rule>>): Rule {
  const entries = Object.entries(rules);
  return (record, labels) => {
    if (!isRecord(record)) return record;
    let displayed: Record<string, unknown> | undefined;
    for (const [field, rule] of entries) {
      if (!Object.hasOwn(record, field)) continue;
      const value = rule(identitySourceField(record, field), labels, record);
      if (value === record[field]) continue;
      displayed ??= { ...record };
      displayed[field] = value;
    }
    return displayed ? preserveIdentitySource(record, displayed) : record;
  };
}

const block: Rule = (value, labels) =>
  isRecord(value)
    ? displayMessageBlock(value as Parameters<typeof displayMessageBlock>[0], labels)
    : value;

const member = fields({ name: name("bot") });
const bot = fields({ name: name("bot"), title: nameOrNothing });
const group = fields({ name: name("group"), members: each(member) });
const section = fields({ name: name("chats") });
const routine = fields({ name: name("routine") });
const space = fields({
  name: name("space"),
  bots: each(bot),
  groups: each(group),
  botSections: each(section),
});
const thread = fields({
  groupName: nullableName("group"),
  members: each(member),
  messages: each(fields({ blocks: each(block) })),
});
const run = fields({
  botName: name("bot"),
  groupName: nullableName("group"),
  agentMessage: fields({ fromBotName: nameOrNothing }),
});

/** A conversation is titled by whoever it is with. Files and links keep whatever title they have. */
const hitTitle: Rule = (value, labels, { kind, groupId }) => {
  if (kind === "routine") return nameOr(value, labels.routine);
  if (kind !== "conversation" && kind !== "message") return value;
  return nameOr(value, groupId ? labels.group : labels.bot);
};
const searchHit = fields({ botName: name("bot"), groupName: name("group"), title: hitTitle });

const identity = fields({ botName: name("bot") });
const channel = fields({ name: name("group") });
const connection = fields({ peerBotName: name("bot"), peerOwnerLabel: name("owner") });
const comment = fields({
  authorName: (value, labels, { authorBotId }) =>
    nameOr(value, typeof authorBotId === "string" && authorBotId ? labels.bot : labels.member),
});

const RESULTS = new Map<string, Rule>([
  [
    "bootstrap",
    fields({
      bots: each(bot),
      groups: each(group),
      archivedBots: each(bot),
      archivedGroups: each(group),
      botSections: each(section),
      spaces: each(space),
      routines: each(routine),
      thread,
    }),
  ],
  ["spaces/list", fields({ current: space, spaces: each(space) })],
  ["spaces/create", space],
  ["spaces/rename", space],
  ["bots/list", each(bot)],
  ["bots/listArchived", each(bot)],
  ["bots/get", bot],
  ["bots/create", bot],
  ["bots/update", bot],
  ["bots/duplicate", bot],
  ["bots/restoreInstructions", bot],
  ["bots/setComputer", bot],
  ["groups/list", each(group)],
  ["groups/listArchived", each(group)],
  ["groups/get", group],
  ["groups/create", group],
  ["groups/update", group],
  ["groups/duplicate", group],
  ["botSections/list", each(section)],
  ["botSections/create", section],
  ["botSections/update", section],
  ["routines/list", each(routine)],
  ["routines/listForMentions", each(fields({ routines: each(routine) }))],
  ["routines/create", routine],
  ["routines/update", routine],
  ["threads/get", thread],
  ["threads/messages", thread],
  ["runs/list", fields({ runs: each(run) })],
  ["search/query", fields({ hits: each(searchHit) })],
  [
    "messaging/status",
    fields({ identities: each(identity), channels: each(channel), connections: each(connection) }),
  ],
  ["messaging/identities/setBot", identity],
  ["messaging/channels/list", each(channel)],
  ["messaging/channels/respond", channel],
  ["messaging/connections/list", each(connection)],
  ["messaging/connections/respond", connection],
  ["tickets/comments", each(comment)],
  ["tickets/comment", comment],
  ["computer/status", fields({ busyBotName: nullableName("bot") })],
]);

/** Displays what a procedure answered. The path is the procedure's name, cut at its slashes. */
export function displayIdentityResult(
  path: readonly string[],
  result: unknown,
  labels: IdentityLabels,
): unknown {
  const rule = RESULTS.get(path.join("/"));
  return rule ? rule(result, labels, {}) : result;
}

const eventPayload = fields({ blocks: each(block) });
const subagentPayload = fields({ blocks: each(block), name: name("subagent") });

export function displayIdentityEvent(event: ProductEvent, labels: IdentityLabels): ProductEvent {
  const payload = event.type === "thread.subagent" ? subagentPayload : eventPayload;
  return { ...event, payload: payload(event.payload, labels, event) as ProductEvent["payload"] };
}
