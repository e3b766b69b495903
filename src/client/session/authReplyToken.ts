/** Finds the session token in a reply of the sign-in endpoints. */

const SESSION_COOKIE = /(?:^|,\s{0,8})(?:__Secure-)?better-auth\.session_token=([^;,]*)/;

export function tokenFromAuthResponse(response: Pick<Response, "headers">, body: unknown): string {
  const header =
    response.headers.get("set-auth-token") ||
    SESSION_COOKIE.exec(response.headers.get("set-cookie") ?? "")?.[1];
  if (!header) return tokenFromBody(body);
  try {
    return decodeURIComponent(header);
  } catch {
    return "";
  }
}

function tokenFromBody(body: unknown): string {
  const { token, session } = (body ?? {}) as { token?: unknown; session?: { token?: unknown } };
  if (typeof token === "string" && token) return token;
  return typeof session?.token === "string" ? session.token : "";
}
