/** The family PIN, which alone leads from a child's session back to the parent's. */
import { lockedForChild } from "@/client/session/familyLock";
import { loadSessionToken } from "@/client/session/sessionToken";
import { KIDS_PIN_LOCKED_CODE } from "@/contract/kids/kidsValues";
import { isServerUnreachable } from "@/shared/failures/failureKinds";
import { kidsErrorCode } from "@/shared/kids/kidsApi";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { currentChildMode } from "./childMode";
import { exitToParent, kidsApi } from "./kidsApi";

export type PinAnswer = "right" | "wrong" | "locked" | "offline" | "failed";

const LOCK_MINUTES = 15;

/** Answers that say nothing about what was typed: no session, nothing found, too slow, too old, too often. */
const OTHER_REFUSALS = new Set([401, 404, 408, 426, 429]);

const statusOf = (failure: unknown) => (failure as { status?: unknown } | null)?.status;

/** Whether the service has looked at what was typed and said no. Without an answer nobody knows. */
export function isRefusal(failure: unknown): boolean {
  const status = statusOf(failure);
  const isFault = typeof status === "number" && status >= 400 && status < 500;
  return isFault && !OTHER_REFUSALS.has(status);
}

export function pinRefusal(failure: unknown): PinAnswer {
  if (kidsErrorCode(failure) === KIDS_PIN_LOCKED_CODE) return "locked";
  if (isRefusal(failure)) return "wrong";
  return isServerUnreachable(failure) ? "offline" : "failed";
}

export const pinText = (answer: PinAnswer): string | undefined =>
  ({
    right: undefined,
    wrong: kidsCopy.switch.wrong,
    locked: kidsCopy.switch.locked(LOCK_MINUTES),
    offline: kidsCopy.switch.offline,
    failed: kidsCopy.states.error,
  })[answer];

/** Whether the account has a PIN, or why nobody can say so now. */
export async function findFamilyPin(): Promise<"set" | "none" | "offline" | "failed"> {
  try {
    return (await kidsApi.summary()).pinSet ? "set" : "none";
  } catch (failure) {
    // A server that knows nothing of children has no PIN for any account, either.
    if (statusOf(failure) === 404) return "none";
    return pinRefusal(failure) === "offline" ? "offline" : "failed";
  }
}

/** A child may have signed in with an account of its own, and with a PIN of its own. */
export async function isParentHere(): Promise<boolean> {
  const { profiles } = await kidsApi.summary();
  return profiles.some(({ id }) => id === lockedForChild());
}

async function askAccount(pin: string): Promise<PinAnswer> {
  const answer = await kidsApi.pin.verify({ pin });
  if (answer.ok) return "right";
  return answer.lockedUntil ? "locked" : "wrong";
}

async function askChildSession(pin: string): Promise<PinAnswer> {
  await exitToParent(pin);
  return "right";
}

/** The session is over, or this build is too old for the service. */
const knowsNothing = (failure: unknown) => [401, 426].includes(Number(statusOf(failure)));

/**
 * Both the parent's account and the child's own session know the family. A child that came with a code
 * may be of another family than whoever is signed in here: then either PIN counts.
 */
export async function checkFamilyPin(pin: string): Promise<PinAnswer> {
  const isSignedIn = (await loadSessionToken()) !== "";
  const child = currentChildMode();
  const isOneFamily = isSignedIn && !child?.isPaired;
  const [first, second] = isOneFamily
    ? [askAccount, child && askChildSession]
    : [askChildSession, isSignedIn ? askAccount : undefined];
  try {
    return await first(pin).catch((failure) => {
      if (second && (knowsNothing(failure) || (!isOneFamily && isRefusal(failure)))) {
        return second(pin);
      }
      throw failure;
    });
  } catch (failure) {
    return pinRefusal(failure);
  }
}
