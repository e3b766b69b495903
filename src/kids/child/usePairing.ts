import { useLocalSearchParams } from "expo-router";
import { useCallback, useEffect, useRef, useState } from "react";
import { useVisit } from "@/client/screen/useVisit";
import type { ChildSession } from "@/contract/kids/profiles";
import { dialogs } from "@/platform/dialogs";
import { kidsErrorCode } from "@/shared/kids/kidsApi";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { goBack } from "@/ui/navigation/goBack";
import { enterChildMode } from "../childMode";
import { isRefusal } from "../familyPin";
import { childMe, kidsApi } from "../kidsApi";
import { isSignedIn } from "../useIsSignedIn";

const EXPIRED = "pairing_expired";
const copy = kidsCopy.pairing;

/** Turns the code of a parent into a child's session on this device. */
export function usePairing() {
  const { code: linked } = useLocalSearchParams<{ code?: string }>();
  const [error, setError] = useState<string>();
  /** A code works once, and what follows it may fail. */
  const redeemed = useRef<{ code: string; session: ChildSession }>(undefined);
  const visit = useVisit();
  const redeem = useCallback(
    async (code: string) => {
      const isHere = visit();
      try {
        if (redeemed.current?.code !== code) {
          redeemed.current = { code, session: await kidsApi.pairing.redeem({ code }) };
        }
        const { session } = redeemed.current;
        const { profile, features } = await childMe(session.token);
        await enterChildMode({ session, profile, features, isPaired: true }, isHere);
      } catch (failure) {
        setError(pairingError(failure));
      }
    },
    [visit],
  );
  const pair = useCallback(
    async (code: string, isLinked = false) => {
      const hasAccount = await isSignedIn();
      const isAgreed = !(isLinked || hasAccount) || (await asksWhoseDevice(hasAccount));
      return isAgreed ? redeem(code) : goBack();
    },
    [redeem],
  );
  // A link brings the code along. Each is tried once.
  useEffect(() => {
    if (typeof linked === "string" && /^\d{6}$/.test(linked)) void pair(linked, true);
  }, [linked, pair]);
  return { error, pair };
}

/**
 * Anybody can send a link. It may lead from somebody's account into another family, and whoever made
 * it hears in place of the parent when the child here calls for help.
 */
const asksWhoseDevice = (hasAccount: boolean) =>
  new Promise<boolean>((answer) =>
    dialogs.alert(copy.useTitle, hasAccount ? `${copy.useBody} ${copy.lendBody}` : copy.useBody, [
      { text: kidsCopy.add.cancel, style: "cancel", onPress: () => answer(false) },
      { text: copy.use, onPress: () => answer(true) },
    ]),
  );

function pairingError(failure: unknown): string {
  if (kidsErrorCode(failure) === EXPIRED) return copy.old;
  return isRefusal(failure) ? copy.invalid : kidsCopy.states.error;
}
