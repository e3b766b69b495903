/** The family PIN, which alone leads from a child's session back to the parent's. */
import { loadSessionToken } from "@/client/session/sessionToken";
import { KIDS_PIN_LOCKED_CODE } from "@/contract/kids/kidsValues";
import { kidsErrorCode } from "@/shared/kids/kidsApi";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { currentChildMode } from "./childMode";
import { exitToParent, kidsApi } from "./kidsApi";

export type PinAnswer = "right" | "wrong" | "locked" | "failed";

const LOCK_MINUTES = 15;

/** Answers that say nothing about the PIN: no session, nothing found, too slow, too old, too often. */
const OTHER_REFUSALS = new Set([401, 404, 408, 426, 429]);

const statusOf = (failure: unknown) => (failure as { status?: unknown } | null)?.status;

/** A PIN is wrong only if the service says so. */
export function pinRefusal(failure: unknown): PinAnswer {
  if (kidsErrorCode(failure) === KIDS_PIN_LOCKED_CODE) return "locked";
  const status = statusOf(failure);
  const isRefusal = typeof status === "number" && status >= 400 && status < 500;
  return isRefusal && !OTHER_REFUSALS.has(status) ? "wrong" : "failed";
}

export const pinText = (answer: PinAnswer): string | undefined =>
  ({
    right: undefined,
    wrong: kidsCopy.switch.wrong,
    locked: kidsCopy.switch.locked(LOCK_MINUTES),
    failed: kidsCopy.states.error,
  })[answer];

/**
 * Asks the parent's account. Where nobody is signed in, or somebody else may be, the child's own
 * session knows the family.
 */
export async function checkFamilyPin(pin: string): Promise<PinAnswer> {
  const isParentHere = !currentChildMode()?.isPaired && (await loadSessionToken()) !== "";
  if (isParentHere) {
    try {
      const answer = await kidsApi.pin.verify({ pin });
      if (answer.ok) return "right";
      return answer.lockedUntil ? "locked" : "wrong";
    } catch (failure) {
      // Signed out elsewhere: the parent must still get out.
      if (statusOf(failure) !== 401) return pinRefusal(failure);
    }
  }
  return exitToParent(pin).then(() => "right" as const, pinRefusal);
}
