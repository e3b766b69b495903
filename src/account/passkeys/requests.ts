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
  const { code } = (body ?? {}) as { code?: unknown };
  if (code === "SESSION_NOT_FRESH") return t("Sign in again");
  return authResponseErrorText(response.status, body, invalidJson);
}
