/** Gives the account another password, and finds out which one counts where the answer got lost. */
import { t } from "@/i18n/translate";
import { isServerUnreachable } from "@/shared/failures/failureKinds";
import { authResponseErrorText } from "../errors/authErrorText";
import type { JsonReply } from "../rpc/fetchJson";
import { duringAccountChange } from "../rpc/unauthorized";
import { currentApiBase } from "../server/apiBase";
import { rememberSession } from "../server/place";
import { tokenFromAuthResponse } from "../session/authReplyToken";
import { currentSessionGeneration } from "../session/sessionGeneration";
import { revokeOtherAccountSessions } from "./accountSessions";
import { renewSession } from "./renewSession";
import { postAuth, postSignedIn } from "./requests";
import { signedInAccount } from "./signedInAccount";
import { unconfirmedChange } from "./unconfirmedChange";

/** Ends every other session of the account. This one goes on with a new token. */
export function changePassword(currentPassword: string, newPassword: string): Promise<void> {
  return duringAccountChange(async () => {
    const apiBase = currentApiBase();
    const generation = currentSessionGeneration();
    const isSameSession = rememberSession();
    const account = await signedInAccount().catch(() => undefined);
    const isSecondTry = await unconfirmedChange.isMissing("password");
    await unconfirmedChange.begin({ kind: "password" });
    const reply = await answerIfAny(
      postSignedIn("change-password", { currentPassword, newPassword, revokeOtherSessions: true }),
    );
    const isLost = !reply || (!reply.response.ok && isSecondTry);
    const found = isLost ? await signInAnew(account?.email, newPassword) : reply;
    if (!found?.response.ok) {
      // The first try may have given the account yet another password.
      if (!isSecondTry) await unconfirmedChange.settle();
      throw new Error(refusalText(reply));
    }
    await unconfirmedChange.settle();
    const token = tokenFromAuthResponse(found.response, found.body);
    if (!token || !isSameSession()) return;
    await renewSession(apiBase, generation, token);
    // The lost answer held a session that nobody will use.
    if (isLost) await revokeOtherAccountSessions().catch(() => {});
  });
}

const answerIfAny = (reply: Promise<JsonReply>) =>
  reply.catch((failure) => {
    if (isServerUnreachable(failure)) return undefined;
    throw failure;
  });

/** Gives nothing when the server doesn't know the new password. */
async function signInAnew(email: string | undefined, password: string) {
  const question = email && postAuth("sign-in/email", { email, password });
  const reply = question ? await answerIfAny(question) : undefined;
  const { code } = (reply?.body ?? {}) as { code?: unknown };
  if (code === "INVALID_EMAIL_OR_PASSWORD") return undefined;
  if (reply?.response.ok && !reply.invalidJson) return reply;
  throw new Error(t("The connection broke. Perhaps your new password counts already. Try again."));
}

function refusalText(reply: JsonReply | undefined): string {
  if (!reply) return t("The connection broke, and your password is still the old one. Try again.");
  const { response, body, invalidJson } = reply;
  const fallback = t("Could not change password");
  return authResponseErrorText(response.status, body, invalidJson, fallback);
}
