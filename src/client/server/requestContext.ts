/**
 * What a request carries: who asks, in which space, in which language. A flow of several requests
 * captures it once, so that it never mixes servers, sessions or spaces.
 */
import { getActiveUiLocale } from "@/i18n/activeLocale";
import { t } from "@/i18n/translate";
import { currentSessionGeneration } from "../session/sessionGeneration";
import { loadSessionToken } from "../session/sessionToken";
import { currentApiBase } from "./apiBase";
import { selectedSpaceId } from "./selectedSpace";

export interface ApiRequestContext {
  apiBase: string;
  headers: Record<string, string>;
  /** Requests of a child's device have none. */
  sessionGeneration?: number;
}

interface ClientBuildHooks {
  headers(): Record<string, string>;
  onUpdateRequired(): void;
}

let clientBuild: ClientBuildHooks = { headers: () => ({}), onUpdateRequired: () => {} };

export function configureClientBuild(hooks: ClientBuildHooks) {
  clientBuild = hooks;
}

export const clientBuildHeaders = () => clientBuild.headers();
export const noteUpdateRequired = () => clientBuild.onUpdateRequired();

export async function authHeaders(
  spaceId: string | null = selectedSpaceId(),
): Promise<Record<string, string>> {
  const token = await loadSessionToken();
  return {
    ...clientBuildHeaders(),
    ...(token && { authorization: `Bearer ${token}` }),
    ...(spaceId && { "x-tuvi-space-id": spaceId }),
  };
}

export async function captureApiRequestContext(
  spaceId: string | null = selectedSpaceId(),
): Promise<ApiRequestContext & { sessionGeneration: number }> {
  const sessionGeneration = currentSessionGeneration();
  const apiBase = currentApiBase();
  const headers = await authHeaders(spaceId);
  if (currentApiBase() !== apiBase) {
    throw new Error(t("The server changed while starting the request"));
  }
  if (currentSessionGeneration() !== sessionGeneration) {
    throw new Error(t("Something went wrong. Try again."));
  }
  return {
    apiBase,
    headers: { ...headers, "x-tuvi-locale": getActiveUiLocale() },
    sessionGeneration,
  };
}

/** Whether server and session are still those of the context. */
export function isCurrentContext({ apiBase, sessionGeneration }: ApiRequestContext): boolean {
  return currentApiBase() === apiBase && currentSessionGeneration() === sessionGeneration;
}
