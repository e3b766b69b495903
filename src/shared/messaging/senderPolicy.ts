/** What a bot does about programs that post in a room of another chat app. */
import type { AutomatedSenderPolicy, ExternalConversation } from "@/contract/bots/spaces";

export type AutomatedSender = ExternalConversation["automatedSenders"][number];
export type SenderPolicies = ExternalConversation["automatedSenderPolicies"];
export type SenderMode = AutomatedSenderPolicy["mode"];

export const AUTOMATED_SENDER_MODES: readonly SenderMode[] = ["ignore", "rollup", "action", "user"];

export const DEFAULT_ROLLUP_HOURS = 6;
const LONGEST_ROLLUP_HOURS = 720;

/** "inherit" follows the bot. */
export type ListenMode = "inherit" | "listen" | "mentions";

export const listenMode = (ambient: boolean | null): ListenMode =>
  ambient === null ? "inherit" : ambient ? "listen" : "mentions";

export const ambientValue = (mode: ListenMode) => (mode === "inherit" ? null : mode === "listen");

/** Everybody who has posted there or has a policy, once each, by name. */
export function roomAutomatedSenders(
  policies: SenderPolicies,
  known: readonly AutomatedSender[],
): AutomatedSender[] {
  const senders = new Map([
    ...Object.entries(policies).map(([id, { name }]) => [id, { id, name }] as const),
    ...known.map((sender) => [sender.id, sender] as const),
  ]);
  return [...senders.values()].sort((a, b) => a.name.localeCompare(b.name));
}

/** Ids come from outside: one may be called like a property that every object has. */
const stored = (policies: SenderPolicies, id: string) =>
  Object.hasOwn(policies, id) ? policies[id] : undefined;

export const senderPolicy = (
  policies: SenderPolicies,
  { id, name }: AutomatedSender,
): AutomatedSenderPolicy => stored(policies, id) ?? { name, mode: "ignore" };

const withPolicy = (policies: SenderPolicies, id: string, policy: AutomatedSenderPolicy) =>
  Object.fromEntries(new Map([...Object.entries(policies), [id, policy]]));

export function withSenderMode(
  policies: SenderPolicies,
  { id, name }: AutomatedSender,
  mode: SenderMode,
): SenderPolicies {
  const rollupHours = stored(policies, id)?.rollupHours ?? DEFAULT_ROLLUP_HOURS;
  return withPolicy(policies, id, { name, mode, ...(mode === "rollup" && { rollupHours }) });
}

export function withRollupHours(
  policies: SenderPolicies,
  { id, name }: AutomatedSender,
  hours: number,
): SenderPolicies {
  const rollupHours = Number.isFinite(hours)
    ? Math.min(LONGEST_ROLLUP_HOURS, Math.max(1, Math.round(hours)))
    : DEFAULT_ROLLUP_HOURS;
  return withPolicy(policies, id, { name, mode: "rollup", rollupHours });
}

/** The policies as they are saved: with the hours that were typed where updates are grouped. */
export function withTypedHours(
  policies: SenderPolicies,
  senders: readonly AutomatedSender[],
  typed: ReadonlyMap<string, string>,
): SenderPolicies {
  return senders.reduce((held, sender) => {
    const hours = typed.get(sender.id);
    return hours !== undefined && senderPolicy(held, sender).mode === "rollup"
      ? withRollupHours(held, sender, Number(hours))
      : held;
  }, policies);
}
