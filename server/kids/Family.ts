/** The children of one account: their rules, their PIN, what they did and what their parent hears. */
import { ORPCError } from "@orpc/server";
import type { ChildControls } from "@/contract/kids/controls";
import { KIDS_PIN_LOCKED_CODE } from "@/contract/kids/kidsValues";
import type { ReportSummary } from "@/contract/kids/learning";
import type { ChildProfile, ChildSession } from "@/contract/kids/profiles";
import type { Alert } from "@/contract/kids/safety";
import { defaultChildControls } from "@/shared/kids/childControls";
import type { ChildSessionStart } from "@/shared/kids/parentView";
import { createTaskQueue } from "@/shared/state/taskQueue";
import type { Account } from "../world/Account";
import { newId } from "../world/records";
import { ChildChatLog, type LoggedMessage } from "./ChildChatLog";
import { later } from "./clock";

const PIN_TRIES = 5;
const LOCK_MS = 15 * 60_000;
const PAIRING_MS = 5 * 60_000;
const SESSION_MS = 12 * 3_600_000;

export interface Child {
  profile: ChildProfile;
  controls: ChildControls;
  deepseekConsent: boolean;
  chat: ChildChatLog;
  alerts: Alert[];
  reports: ReportSummary[];
  /** When the week of the last report began. The parent may have deleted the report itself. */
  reportedWeek?: number;
  /** Seconds by day, such as "2026-03-01". */
  usage: Map<string, number>;
  lastMessageAt?: Date;
  /** The verdicts on what the child writes, and what its parent hears of them, one after another. */
  inTurn: ReturnType<typeof createTaskQueue>;
  /** What nobody could judge yet. */
  waiting: Set<LoggedMessage>;
  /** When nobody could judge a message, and when the parent was told of it. */
  unjudged: { at: number[]; toldAt: number };
}

const refusal = (code: string) => new ORPCError("FORBIDDEN", { status: 403, data: { code } });

export class Family {
  readonly children = new Map<string, Child>();
  pin = "";
  /** Of each device that has typed a wrong PIN: none locks another. */
  private readonly tries = new Map<string, { left: number; lockedUntil: string | null }>();

  constructor(readonly account: Account) {}

  add(
    profile: Omit<ChildProfile, "id" | "createdAt" | "archivedAt">,
    deepseekConsent = false,
  ): Child {
    const id = newId();
    const added = { ...profile, id, createdAt: later(0), archivedAt: null };
    const child: Child = {
      profile: added,
      controls: defaultChildControls({ profileId: id, ageBand: profile.ageBand }),
      deepseekConsent,
      chat: new ChildChatLog(this.account.id),
      alerts: [],
      reports: [],
      usage: new Map(),
      inTurn: createTaskQueue(),
      waiting: new Set(),
      unjudged: { at: [], toldAt: 0 },
    };
    this.children.set(id, child);
    return child;
  }

  child(profileId: string): Child {
    const child = this.children.get(profileId);
    if (!child) throw new ORPCError("NOT_FOUND");
    return child;
  }

  setPin(pin: string) {
    this.pin = pin;
    this.tries.clear();
  }

  lockedUntil(device: string): string | null {
    const until = this.tries.get(device)?.lockedUntil ?? null;
    return until && until > later(0) ? until : null;
  }

  /** All procedures that take the PIN count together. */
  tryPin(pin: string, device: string) {
    if (this.lockedUntil(device)) throw refusal(KIDS_PIN_LOCKED_CODE);
    if (pin === this.pin) {
      this.tries.delete(device);
      return { ok: true } as const;
    }
    const attemptsLeft = (this.tries.get(device)?.left ?? PIN_TRIES) - 1;
    const lockedUntil = attemptsLeft === 0 ? later(LOCK_MS) : null;
    this.tries.set(device, { left: attemptsLeft || PIN_TRIES, lockedUntil });
    return { ok: false, attemptsLeft, lockedUntil } as const;
  }

  /** The same where only a right PIN goes on. */
  needPin(pin: string, device: string) {
    const answer = this.tryPin(pin, device);
    if (!answer.ok) throw refusal(answer.lockedUntil ? KIDS_PIN_LOCKED_CODE : "pin_wrong");
  }

  /** The device is the session of whoever is signed in there. Nobody may be. */
  startSession(profileId: string, device: string = newId()): ChildSession {
    const { profile, chat } = this.child(profileId);
    const token = `${newId()}${newId()}`;
    const session = { id: newId(), ageBand: profile.ageBand };
    const expiresAt = later(SESSION_MS);
    sessions.set(token, { family: this, profileId, device, session, expiresAt });
    return { token, profileId, botId: chat.botId, expiresAt };
  }

  startPairing(profileId: string) {
    this.child(profileId);
    const code = String(100_000 + Math.floor(Math.random() * 900_000));
    const expiresAt = later(PAIRING_MS);
    pairings.set(code, { family: this, profileId, expiresAt });
    return { code, expiresAt };
  }
}

const pairings = new Map<string, { family: Family; profileId: string; expiresAt: string }>();

/** Each code works once, and one that came too late stays expired. */
export function redeemPairing(code: string, device?: string): ChildSession {
  const pairing = pairings.get(code);
  if (!pairing) throw refusal("pairing_invalid");
  if (pairing.expiresAt <= later(0)) throw refusal("pairing_expired");
  pairings.delete(code);
  return pairing.family.startSession(pairing.profileId, device);
}

interface LiveSession {
  family: Family;
  profileId: string;
  device: string;
  session: ChildSessionStart;
  expiresAt: string;
}

const sessions = new Map<string, LiveSession>();

export const endChildSession = (token: string | null) => sessions.delete(token ?? "");

/** Also those on devices that are lost. */
export function endChildSessions(accountId: string) {
  for (const [token, { family }] of sessions) {
    if (family.account.id === accountId) sessions.delete(token);
  }
}

export interface ChildCaller {
  family: Family;
  child: Child;
  device: string;
  session: ChildSessionStart;
}

/** Who calls with a child's token. A deleted child's session is over. */
export function childCaller(token: string | null): ChildCaller | undefined {
  const live = token ? sessions.get(token) : undefined;
  const child = live?.family.children.get(live.profileId);
  return live && child && live.expiresAt > later(0) ? { ...live, child } : undefined;
}

const families = new WeakMap<Account, Family>();

export function familyOf(account: Account): Family {
  const family = families.get(account) ?? new Family(account);
  families.set(account, family);
  return family;
}
