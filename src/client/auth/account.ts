/** Changes of the signed-in account: its name and its end. */

import type { AccountSecurity } from "@/contract/account/signIn";
import { t } from "@/i18n/translate";
import { displayName } from "@/shared/identity/displayName";
import { authResponseErrorText } from "../errors/authErrorText";
import { registerPushToken, unregisterPushToken } from "../notifications/pushToken";
import { outboxHost } from "../outbox/outboxStore";
import { prepareUnsentSends } from "../outbox/unsentSends";
import type { JsonReply } from "../rpc/fetchJson";
import { duringAccountChange } from "../rpc/unauthorized";
import { currentApiBase } from "../server/apiBase";
import { clearSpace } from "../server/spaceSelection";
import { clearSessionToken, loadSessionToken } from "../session/sessionToken";
import { endSessionThere } from "./endedSessions";
import { removeTexts } from "./removeTexts";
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

/** Takes the password, or the code that `requestAccountDeletionCode` had sent. */
export async function deleteAccount(password?: string, code?: string): Promise<void> {
  // This also finds out whose unsent texts have to go.
  await prepareUnsentSends().catch(() => {});
  const owner = outboxHost()?.scope() ?? undefined;
  await unregisterPushToken();
  await duringAccountChange(async () => {
    const body = { ...(password && { password }), ...(code && { token: code }) };
    try {
      expectSuccess(await postSignedIn("delete-user", body), t("Could not delete account"));
    } catch (error) {
      // The account lives on, and so do its notifications.
      registerPushToken().catch(() => {});
      throw error;
    }
    removeTexts(owner);
    await clearSessionToken();
    await clearSpace();
  });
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
