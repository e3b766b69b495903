/** The end of a sign-in at a provider. A network that is gone for a while doesn't break it off. */
import type { ModelCredential } from "@/contract/models/records";
import type { ProcedureReply } from "@/contract/procedures/types";
import { t } from "@/i18n/translate";
import { isServerUnreachable } from "@/shared/failures/failureKinds";
import { waitForModelOAuthCompletion } from "@/shared/models/modelSignIn";
import { abortableDelay } from "@/shared/request/abort";
import type { SettingsRpc } from "../../settingsTarget";

export type ModelLogin = ProcedureReply<"models/beginOAuth">;

const PAUSE_MS = 5_000;
const TRIES = 36;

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

interface Finish {
  loginId: string;
  provider: string;
  /** The connection that is signed in again; null for a new one. */
  credentialId: string | null;
  /** The ids of the connections that were there before. */
  known: ReadonlySet<string>;
}

/**
 * Gets the connection. When an answer is lost, the service may have made it all the same: then it
 * is looked for first, and a sign-in that is gone by then was the successful one.
 */
export async function finishModelSignIn(
  { loginId, provider, credentialId, known }: Finish,
  signal: AbortSignal,
  call: SettingsRpc,
): Promise<ModelCredential> {
  const find = async () =>
    (await call("models/credentials", {}, { signal })).find((each) =>
      credentialId ? each.id === credentialId : each.provider === provider && !known.has(each.id),
    );
  let isLost = false;
  for (let attempt = 1; !signal.aborted && attempt <= TRIES; attempt += 1) {
    try {
      const made = isLost && !credentialId ? await find() : undefined;
      return made ?? (await call("models/finishOAuth", { loginId }, { signal }));
    } catch (failure) {
      if (!isServerUnreachable(failure)) {
        const made = isLost ? await find() : undefined;
        if (made && !made.reconnectRequired) return made;
        throw failure;
      }
      isLost = true;
      await abortableDelay(PAUSE_MS, signal);
    }
  }
  throw new Error(t("Could not reach the server"));
}
