/** The icon of a web site, fetched by the server so that the site learns nothing of the reader. */

import { rpc } from "./rpc/rpc";
import { currentApiBase } from "./server/apiBase";
import { captureApiRequestContext } from "./server/requestContext";

const TIMEOUT_MS = 15_000;

/** Fails when the app has moved to another server: the icon would stand in the wrong store. */
export async function loadLinkFavicon(origin: string, apiBase = currentApiBase()) {
  const requestContext = await captureApiRequestContext();
  if (requestContext.apiBase !== apiBase) throw new Error("Server changed");
  const answer = await rpc("links/favicon", { origin }, { requestContext, timeoutMs: TIMEOUT_MS });
  if (currentApiBase() !== apiBase) throw new Error("Server changed");
  return answer;
}
