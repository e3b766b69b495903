/** The children of one account: their rules, their PIN, what they did and what their parent hears. */
import { ORPCError } from "@orpc/server";
import type { ChildControls } from "@/contract/kids/controls";
import { KIDS_PIN_LOCKED_CODE } from "@/contract/kids/kidsValues";
import type { ActivityItem, ReportSummary } from "@/contract/kids/learning";
import type { ChildProfile, ChildSession } from "@/contract/kids/profiles";
import type { Alert } from "@/contract/kids/safety";
import { defaultChildControls } from "@/shared/kids/childControls";
import type { ChildSessionStart } from "@/shared/kids/disclosures";
import { passwordsFromMail } from "../auth/confirmedIdentity";
import type { Account } from "../world/Account";
import { newId } from "../world/records";
import { ChildChatLog } from "./ChildChatLog";
import { kidsNow, later } from "./clock";

const PIN_TRIES = 5;
const LOCK_MS = 15 * 60_000;
const PAIRING_MS = 5 * 60_000;
const SESSION_MS = 12 * 3_600_000;

export interface Child {
  profile: ChildProfile;
  controls: ChildControls;
  deepseekConsent: boolean;
  chat: ChildChatLog;
  activity: ActivityItem[];
  alerts: Alert[];
  reports: ReportSummary[];
  /** When the week of the last report began. The parent may have deleted the report itself. */
  reportedWeek?: number;
  /** Seconds by day, such as "2026-03-01". */
  usage: Map<string, number>;
  lastMessageAt?: Date;
  /** When nobody could judge a message, and when the parent was told of it. */
  unjudged: { at: number[]; toldAt: number };
}

const refusal = (code: string) => new ORPCError("FORBIDDEN", { status: 403, data: { code } });

export class Family {
  readonly children = new Map<string, Child>();
  pin = "";
  /** All procedures that take the PIN count together. */
  private triesLeft = PIN_TRIES;
  lockedUntil: Date | undefined;
  private readonly pairings = new Map<string, { profileId: string; expiresAt: string }>();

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
      activity: [],
      alerts: [],
      reports: [],
      usage: new Map(),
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

  get isLocked() {
    return this.lockedUntil !== undefined && this.lockedUntil > kidsNow();
  }

  setPin(pin: string) {
    this.pin = pin;
    this.triesLeft = PIN_TRIES;
    this.lockedUntil = undefined;
  }

  tryPin(pin: string) {
    if (this.isLocked) throw refusal(KIDS_PIN_LOCKED_CODE);
    if (pin === this.pin) {
      this.triesLeft = PIN_TRIES;
      passwordsFromMail.delete(this.account.id);
      return { ok: true } as const;
    }
    this.triesLeft -= 1;
    if (this.triesLeft <= 0) {
      this.lockedUntil = new Date(kidsNow().getTime() + LOCK_MS);
      this.triesLeft = PIN_TRIES;
    }
    const lockedUntil = this.isLocked ? (this.lockedUntil?.toISOString() ?? null) : null;
    return { ok: false, attemptsLeft: lockedUntil ? 0 : this.triesLeft, lockedUntil } as const;
  }

  /** The same where only a right PIN goes on. */
  needPin(pin: string) {
    const { ok } = this.tryPin(pin);
    if (!ok) throw refusal(this.isLocked ? KIDS_PIN_LOCKED_CODE : "pin_wrong");
  }

  startSession(profileId: string): ChildSession {
    const { profile, chat } = this.child(profileId);
    const token = `${newId()}${newId()}`;
    const session = { id: newId(), ageBand: profile.ageBand };
    sessions.set(token, { family: this, profileId, session, expiresAt: later(SESSION_MS) });
    return { token, profileId: profile.id, botId: chat.botId, expiresAt: later(SESSION_MS) };
  }

  startPairing(profileId: string) {
    this.child(profileId);
    const code = String(100_000 + Math.floor(Math.random() * 900_000));
    const expiresAt = later(PAIRING_MS);
    this.pairings.set(code, { profileId, expiresAt });
    pairedFamilies.set(code, this);
    return { code, expiresAt };
  }

  /** Each code works once, and one that came too late stays expired. */
  redeem(code: string): ChildSession {
    const pairing = this.pairings.get(code);
    if (!pairing) throw refusal("pairing_invalid");
    if (Date.parse(pairing.expiresAt) <= kidsNow().getTime()) throw refusal("pairing_expired");
    this.pairings.delete(code);
    pairedFamilies.delete(code);
    return this.startSession(pairing.profileId);
  }
}

const pairedFamilies = new Map<string, Family>();

export function redeemPairing(code: string): ChildSession {
  const family = pairedFamilies.get(code);
  if (!family) throw refusal("pairing_invalid");
  return family.redeem(code);
}

interface LiveSession {
  family: Family;
  profileId: string;
  session: ChildSessionStart;
  expiresAt: string;
}

const sessions = new Map<string, LiveSession>();

/** Also those on devices that are lost. */
export function endChildSessions(accountId: string) {
  for (const [token, { family }] of sessions) {
    if (family.account.id === accountId) sessions.delete(token);
  }
}

export interface ChildCaller {
  family: Family;
  child: Child;
  session: ChildSessionStart;
}

/** Who calls with a child's token. A deleted child's session is over. */
export function childCaller(token: string | null): ChildCaller | undefined {
  const live = token ? sessions.get(token) : undefined;
  const child = live?.family.children.get(live.profileId);
  const isOver = !live || Date.parse(live.expiresAt) <= kidsNow().getTime();
  return !isOver && child ? { family: live.family, child, session: live.session } : undefined;
}

const families = new WeakMap<Account, Family>();

export function familyOf(account: Account): Family {
  const family = families.get(account) ?? new Family(account);
  families.set(account, family);
  return family;
}
