import { useCallback, useState } from "react";
import { useVisit } from "@/client/screen/useVisit";
import { kidsErrorCode } from "@/shared/kids/kidsApi";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { enterChildMode } from "../childMode";
import { isRefusal } from "../familyPin";
import { childMe, kidsApi } from "../kidsApi";

const EXPIRED = "pairing_expired";
const copy = kidsCopy.pairing;

/** Turns the code of a parent into a child's session on this device. */
export function usePairing() {
  const [error, setError] = useState<string>();
  const visit = useVisit();
  const redeem = useCallback(
    async (code: string) => {
      const isHere = visit();
      try {
        const session = await kidsApi.pairing.redeem({ code });
        const { profile, features } = await childMe(session.token);
        await enterChildMode({ session, profile, features, isPaired: true }, isHere);
      } catch (failure) {
        setError(pairingError(failure));
      }
    },
    [visit],
  );
  return { error, redeem };
}

function pairingError(failure: unknown): string {
  if (kidsErrorCode(failure) === EXPIRED) return copy.old;
  return isRefusal(failure) ? copy.invalid : kidsCopy.states.error;
}
