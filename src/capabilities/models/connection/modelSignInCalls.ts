/** The end of a sign-in at a provider. A network that is gone for a while doesn't break it off. */
import type { ProcedureReply } from "@/contract/procedures/types";
import { isServerUnreachable } from "@/shared/failures/failureKinds";
import { waitForModelOAuthCompletion } from "@/shared/models/modelSignIn";
import type { SettingsRpc } from "../../settingsTarget";

export type ModelLogin = ProcedureReply<"models/beginOAuth">;

/** Completes once the user has signed in on the provider's page. */
export const waitForModelOAuth = (loginId: string, signal: AbortSignal, call: SettingsRpc) =>
  waitForModelOAuthCompletion(
    () =>
      call("models/completeOAuth", { loginId }, { signal }).catch((failure) => {
        if (isServerUnreachable(failure)) return { status: "pending" as const };
        throw failure;
      }),
    { signal },
  );
