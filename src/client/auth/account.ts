/** Changes of the signed-in account: its name, its password, its end. */

import type { AccountSecurity } from "@/contract/account/signIn";
import { t } from "@/i18n/translate";
import { files } from "@/platform/files";
import { isServerUnreachable } from "@/shared/failures/failureKinds";
import { displayName } from "@/shared/identity/displayName";
import { draftFolder } from "../cache/draftFolder";
import { authResponseErrorText } from "../errors/authErrorText";
import { registerPushToken, unregisterPushToken } from "../notifications/pushToken";
import { isSameOwner, type OutboxOwner } from "../outbox/outboxOwner";
import { outboxHost, removeSends } from "../outbox/outboxStore";
import { prepareUnsentSends } from "../outbox/unsentSends";
import type { JsonReply } from "../rpc/fetchJson";
import { duringAccountChange, subscribeSessionRejected } from "../rpc/unauthorized";
import { currentApiBase } from "../server/apiBase";
import { rememberSession } from "../server/place";
import { clearSpace } from "../server/spaceSelection";
import { tokenFromAuthResponse } from "../session/authReplyToken";
import { currentSessionGeneration } from "../session/sessionGeneration";
import { clearSessionToken, loadSessionToken } from "../session/sessionToken";
import { endSessionThere } from "./endedSessions";
import { renewSession } from "./renewSession";
import { getSignedIn, postSignedIn, postSignedInAuth } from "./requests";
import { isAccountSecurity, legacyAccountSecurity } from "./signInOptions";

function expectSuccess({ response, body, invalidJson }: JsonReply, fallback: string) {
  if (response.ok) return;
  throw new Error(authResponseErrorText(response.status, body, invalidJson, fallback));
}

const ACCOUNT_NAME_LENGTH = 80;

export async function updateAccountName(typed: string): Promise<void> {
  const name = typed.trim();
  const fallback = t("Could not update name");
  if (name.length > ACCOUNT_NAME_LENGTH || !displayName(name, "")) throw new Error(fallback);
  expectSuccess(await postSignedIn("update-user", { name }), fallback);
}

/** Ends every other session of the account. This one goes on with a new token. */
export function changePassword(currentPassword: string, newPassword: string): Promise<void> {
  return duringAccountChange(async () => {
    const apiBase = currentApiBase();
    const generation = currentSessionGeneration();
    const isSameSession = rememberSession();
    const body = { currentPassword, newPassword, revokeOtherSessions: true };
    const reply = await postSignedIn("change-password", body);
    expectSuccess(reply, t("Could not change password"));
    const token = tokenFromAuthResponse(reply.response, reply.body);
    if (token && isSameSession()) await renewSession(apiBase, generation, token);
  });
}

/** Takes the password, or the code that `requestAccountDeletionCode` had sent. */
export async function deleteAccount(password?: string, code?: string): Promise<void> {
  // Without it nobody would know whose unsent texts have to go as well.
  await prepareUnsentSends().catch(() => {});
  const owner = outboxHost()?.scope();
  await unregisterPushToken();
  await duringAccountChange(async () => {
    const body = { ...(password && { password }), ...(code && { token: code }) };
    try {
      expectSuccess(await postSignedIn("delete-user", body), t("Could not delete account"));
    } catch (error) {
      if (isServerUnreachable(error)) {
        // Perhaps it is gone all the same. Then the server refuses the session.
        const stop = subscribeSessionRejected(() => {
          stop();
          removeTexts(owner);
        });
      }
      // The account lives on, and so do its notifications.
      registerPushToken().catch(() => {});
      throw error;
    }
    removeTexts(owner);
    await clearSessionToken();
    await clearSpace();
  });
}

/** All that somebody has written here and not sent. */
function removeTexts(owner: OutboxOwner | null | undefined) {
  if (!owner) return;
  removeSends((send) => isSameOwner(send, owner));
  try {
    files.remove(draftFolder(owner));
  } catch {}
}

/** Done at once, also without a network: the server hears of it when it can be reached. */
export async function signOut(): Promise<void> {
  await endSessionThere(currentApiBase(), await loadSessionToken());
  const cleared = [await clearSessionToken(), await clearSpace()];
  if (!cleared.every(Boolean)) throw new Error(t("Could not clear the local session"));
}

/** An older server has no such endpoint and only knows passwords. */
export async function fetchAccountSecurity(): Promise<AccountSecurity> {
  const { response, body } = await getSignedIn("account-security");
  if (response.status === 404) return legacyAccountSecurity;
  if (!response.ok || !isAccountSecurity(body)) {
    throw new Error(t("Could not load sign-in options"));
  }
  return body;
}

export async function requestAccountDeletionCode(): Promise<void> {
  await postSignedInAuth("request-account-deletion");
}

export async function requestIdentityCode(): Promise<void> {
  await postSignedInAuth("request-identity-code");
}

export async function confirmIdentity(
  proof: { password: string } | { code: string },
): Promise<void> {
  await postSignedInAuth("confirm-identity", proof);
}
