/** Where else the account is signed in. */
import { t } from "@/i18n/translate";
import { fetchMobileJson } from "../rpc/fetchJson";
import { authUrl, postSignedInAuth, signedInReadHeaders } from "./requests";

export interface LoginSession {
  id: string;
  userAgent: string | null;
  updatedAt: string;
  current: boolean;
}

export async function listAccountSessions(): Promise<LoginSession[]> {
  const headers = await signedInReadHeaders();
  const read = (path: string) => fetchMobileJson(authUrl(path), { headers }, null);
  const [list, own] = await Promise.all([read("list-sessions"), read("get-session")]);
  if (!list.response.ok || !Array.isArray(list.body)) throw new Error(t("Could not continue"));
  const session = own.response.ok
    ? (own.body as { session?: { id?: unknown } } | null)?.session
    : undefined;
  return list.body.map(({ id, userAgent, updatedAt }) => ({
    id,
    userAgent: userAgent ?? null,
    updatedAt,
    current: session !== undefined && id === session.id,
  }));
}

export const revokeAccountSession = (id: string) =>
  postSignedInAuth("revoke-session-by-id", { id });
export const revokeOtherAccountSessions = () => postSignedInAuth("revoke-other-sessions");
