/**
 * What the server answers differently after a change. Whatever shows it reads it again by itself; a
 * change that is missing here shows at the next visit.
 */
import type { ProcedurePath } from "@/contract/procedures/types";
import type { ProductEventType } from "@/contract/thread/messagesAndEvents";
import { createListeners } from "@/shared/state/store";

type GroupOf<Path> = Path extends `${infer Name}/${string}` ? Name : never;
/** A read, or all reads whose paths begin so. `auth` stands for all that signing in is made of. */
type Outdated = ProcedurePath | GroupOf<ProcedurePath> | "auth";

const CHATS: Outdated[] = ["bots", "groups", "spaces"];
const PLUGINS: Outdated[] = ["agentSkills", "capabilities", "marketplace", "mcp"];

/** A chat that the inbox no longer lists was put away or deleted, mostly on another device. */
export const CHAT_LEFT = "chat left";
/** A chat that the inbox lists anew may have been restored on another device. */
export const CHAT_CAME = "chat came";

type Change = ProcedurePath | ProductEventType | "auth" | typeof CHAT_LEFT | typeof CHAT_CAME;

const outdatedBy: { [Name in Change]?: Outdated[] } = {
  "agentSkills/create": ["agentSkills"],
  "agentSkills/remove": ["agentSkills"],
  "agentSkills/update": ["agentSkills"],
  "aiConsent/allow": ["aiConsent"],
  "aiConsent/revoke": ["aiConsent"],
  "approvalRules/remove": ["approvalRules"],
  "approvalRules/set": ["approvalRules"],
  "artifacts/create": ["artifacts"],
  "artifacts/remove": ["artifacts"],
  auth: ["auth", "me"],
  "autoReview/set": ["autoReview"],
  "availability/set": PLUGINS,
  "bot.archived": CHATS,
  "bot.deleted": CHATS,
  "bot.spawned": CHATS,
  "bot.updated": CHATS,
  "botSections/create": ["spaces"],
  "botSections/remove": ["spaces"],
  "botSections/update": ["spaces"],
  "bots/archive": CHATS,
  "bots/create": CHATS,
  "bots/remove": CHATS,
  "bots/restore": CHATS,
  "bots/restoreInstructions": ["bots"],
  "bots/setComputer": ["bots", "computer/status"],
  "bots/update": CHATS,
  "capabilities/install": PLUGINS,
  "capabilities/pluginParts": PLUGINS,
  "capabilities/remove": PLUGINS,
  [CHAT_CAME]: ["bots/listArchived", "groups/listArchived"],
  [CHAT_LEFT]: ["bots", "groups"],
  "connections/rename": ["connections"],
  "connections/revoke": ["connections"],
  "externalConversations/updatePolicy": ["spaces"],
  "group.created": CHATS,
  "group.updated": CHATS,
  "groups/archive": CHATS,
  "groups/create": CHATS,
  "groups/remove": CHATS,
  "groups/restore": CHATS,
  "groups/update": CHATS,
  "kids/activity/clear": ["kids"],
  "kids/alerts/acknowledge": ["kids"],
  "kids/alerts/delete": ["kids"],
  "kids/controls/update": ["kids"],
  "kids/pin/reset": ["kids"],
  "kids/pin/set": ["kids"],
  "kids/profile/create": ["kids"],
  "kids/profile/delete": ["kids"],
  "kids/report/delete": ["kids"],
  "mcp/assignments/approve": ["mcp"],
  "mcp/assignments/dismiss": ["mcp"],
  "mcp/oauth/begin": ["mcp"],
  "mcp/servers/create": ["mcp"],
  "memory.revised": ["memory"],
  "messaging/channels/leave": ["messaging"],
  "messaging/channels/respond": ["messaging"],
  "messaging/connections/respond": ["messaging"],
  "messaging/connections/revoke": ["messaging"],
  "messaging/identities/setBot": ["messaging"],
  "messaging/identities/unlink": ["messaging"],
  "messaging/installations/remove": ["messaging"],
  "models/connect": ["models", "me"],
  "models/disconnect": ["models", "me"],
  "models/finishOAuth": ["models", "me"],
  "models/rename": ["models"],
  "models/setInferencePolicy": ["models"],
  "models/setRole": ["models", "me"],
  "paymentWallet/connect": ["paymentWallet", "me"],
  "paymentWallet/disconnect": ["paymentWallet", "me"],
  "preferences/adoptTimezone": ["me", "kids"],
  "preferences/update": ["me", "kids"],
  "routine.created": ["routines"],
  "routine.fired": ["routines"],
  "routine.updated": ["routines"],
  "routines/create": ["routines"],
  "routines/remove": ["routines"],
  "routines/update": ["routines"],
  "run.cancelled": ["spaces"],
  "run.completed": ["spaces"],
  "run.failed": ["spaces"],
  "run.waiting_input": ["spaces"],
  "scratchpad/create": ["scratchpad"],
  "scratchpad/update": ["scratchpad"],
  "spaceSettings/setOverride": ["spaceSettings", "approvalRules", "autoReview"],
  "spaces/create": ["spaces"],
  "spaces/remove": ["spaces"],
  "spaces/rename": ["spaces"],
  "support/createTicket": ["support"],
  "support/reply": ["support"],
  "thread.cleared": ["spaces"],
  "thread.message.created": ["spaces"],
  "threads/clear": ["spaces"],
  "vault/put": ["vault"],
  "vault/remove": ["vault"],
  "voice/connect": ["voice"],
  "voice/disconnect": ["voice/credentials", "voice/status"],
  "voice/setSpeechModel": ["voice/credentials", "voice/status"],
  "voice/setVoice": ["voice/credentials", "voice/status"],
};

const changes = createListeners<[isOutdated: (path: string) => boolean]>();

/**
 * Told of each answer of the server, also a lost one, and of each event of the chat that is
 * followed live. Most of them have changed nothing.
 */
export function noteAnswered(change: string) {
  const outdated = outdatedBy[change as keyof typeof outdatedBy];
  if (outdated) {
    changes.tell((path) => outdated.some((read) => path === read || path.startsWith(`${read}/`)));
  }
}

/** For code that holds an answer outside of the query cache. */
export const onOutdated = (read: ProcedurePath, act: () => void) =>
  changes.add((isOutdated) => isOutdated(read) && act());

export const onChange = changes.add;
