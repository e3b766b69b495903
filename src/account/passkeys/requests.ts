/** How the server is asked about passkeys. */
import { ORIGIN } from "@/client/auth/requests";
import { noteAnswered } from "@/client/cache/changes";
import { authResponseErrorText } from "@/client/errors/authErrorText";
import { fetchMobileJson, type JsonReply } from "@/client/rpc/fetchJson";
import { t } from "@/i18n/translate";

interface Question {
  headers?: Record<string, string>;
  body?: object;
}

/** Anything but a success is a failure, as a sentence for the user. */
export async function askServer(
  apiBase: string,
  path: string,
  { headers, body }: Question,
): Promise<JsonReply> {
  const reply = await fetchMobileJson(
    `${apiBase}/api/auth/${path}`,
    {
      headers: { ...ORIGIN, ...(body && { "content-type": "application/json" }), ...headers },
      ...(body && { method: "POST", body: JSON.stringify(body) }),
    },
    null,
  );
  if (!reply.response.ok) throw new Error(refusalText(reply));
  if (body) noteAnswered("auth");
  return reply;
}

export function refusalText({ response, body, invalidJson }: JsonReply): string {
  const { code, message } = (body ?? {}) as { code?: unknown; message?: unknown };
  // It has no code.
  if (message === "User not found") return t("The account of this passkey no longer exists.");
  switch (code) {
    case "SESSION_NOT_FRESH":
      return t("Sign in again");
    case "PASSKEY_NOT_FOUND":
      return t("This passkey no longer exists.");
    case "CHALLENGE_NOT_FOUND":
    case "AUTHENTICATION_FAILED":
    case "FAILED_TO_VERIFY_REGISTRATION":
      return t("The passkey was not accepted. Try again.");
    default:
      return authResponseErrorText(response.status, body, invalidJson);
  }
}
