/** The secret that its owner is looking at. It is kept nowhere else, and no longer than its page. */
import { router } from "expo-router";
import type { ProcedureReply } from "@/contract/procedures/types";
import { createStore } from "@/shared/state/store";

interface RevealedSecret {
  name: string;
  secret: ProcedureReply<"vault/reveal">;
}

export const revealedSecret = createStore<RevealedSecret | undefined>(undefined);

export function showSecret(name: string, secret: RevealedSecret["secret"]) {
  revealedSecret.set({ name, secret });
  router.push("/secret");
}
