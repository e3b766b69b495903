/** Signs people in to tool servers that want it. The other service sends them back here. */
import type { ServerResponse } from "node:http";
import { newId } from "../world/records";
import { checkServer, type ToolServer } from "../world/tools";
import { SignIn } from "./toolClient";

export const SIGN_IN_PATH = "/mcp/oauth/callback";

const open = new Map<string, { signIn: SignIn; server: ToolServer }>();

/** Gives the page to which the user goes. */
export async function beginToolSignIn(server: ToolServer, redirectUri: string) {
  const signIn = new SignIn(newId(), server.endpoint, redirectUri);
  await signIn.go();
  open.set(signIn.id, { signIn, server });
  return { sessionId: signIn.id, authorizationUrl: signIn.authorizationUrl ?? "" };
}

export async function finishToolSignIn(answer: URLSearchParams, response: ServerResponse) {
  const id = answer.get("state") ?? "";
  const begun = open.get(id);
  open.delete(id);
  if (begun) {
    const { signIn, server } = begun;
    await signIn.go(answer.get("code") ?? "");
    server.headers = { authorization: `Bearer ${signIn.accessToken}` };
    server.record.oauthStatus = "connected";
    await checkServer(server);
  }
  response.writeHead(begun ? 200 : 404, { "content-type": "text/html; charset=utf-8" });
  response.end(begun ? "<p>Done. You can close this page.</p>" : "<p>This sign-in is over.</p>");
}
