import { t } from "@/i18n/translate";
import { authResponseErrorText } from "../errors/authErrorText";
import { duringAccountChange } from "../rpc/unauthorized";
import { tokenFromAuthResponse } from "../session/authReplyToken";
import { beginAuthFlow } from "./authFlow";
import { postSignedIn } from "./requests";

/** Ends every other session of the account. This one goes on with a new token. */
export function changePassword(currentPassword: string, newPassword: string): Promise<void> {
  return duringAccountChange(async () => {
    const flow = beginAuthFlow();
    const passwords = { currentPassword, newPassword, revokeOtherSessions: true };
    const { response, body, invalidJson } = await postSignedIn("change-password", passwords);
    if (!response.ok) {
      const fallback = t("Could not change password");
      throw new Error(authResponseErrorText(response.status, body, invalidJson, fallback));
    }
    const token = tokenFromAuthResponse(response, body);
    if (token) await flow.keepSession(token, { leaveSpace: false });
  });
}
