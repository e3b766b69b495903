import { t } from "@/i18n/translate";
import { authResponseErrorText } from "../errors/authErrorText";
import { duringAccountChange } from "../rpc/unauthorized";
import { currentApiBase } from "../server/apiBase";
import { rememberSession } from "../server/place";
import { tokenFromAuthResponse } from "../session/authReplyToken";
import { currentSessionGeneration } from "../session/sessionGeneration";
import { renewSession } from "./renewSession";
import { postSignedIn } from "./requests";

/** Ends every other session of the account. This one goes on with a new token. */
export function changePassword(currentPassword: string, newPassword: string): Promise<void> {
  return duringAccountChange(async () => {
    const apiBase = currentApiBase();
    const generation = currentSessionGeneration();
    const isSameSession = rememberSession();
    const passwords = { currentPassword, newPassword, revokeOtherSessions: true };
    const { response, body, invalidJson } = await postSignedIn("change-password", passwords);
    if (!response.ok) {
      const fallback = t("Could not change password");
      throw new Error(authResponseErrorText(response.status, body, invalidJson, fallback));
    }
    const token = tokenFromAuthResponse(response, body);
    if (token && isSameSession()) await renewSession(apiBase, generation, token);
  });
}
