/**
 * The server, user and space that the server itself confirmed for this token. Saved chats and apps
 * are read back only under a confirmed scope.
 */
import { secureStorage } from "@/platform/secureStorage";
import {
  confirmVerifiedScope,
  isVerifiedScopeInvalidated,
  VERIFIED_SCOPE_KEY,
} from "./sessionCaches";
import { currentSessionGeneration } from "./sessionGeneration";
import { snapshotSessionToken } from "./sessionToken";
import { enqueueSessionWrite } from "./tokenStorage";

export interface VerifiedScope {
  apiBase: string;
  userId: string;
  spaceId: string;
  /** The space that the user had selected; null when the server chose one. */
  selectionId: string | null;
}

export async function loadVerifiedIntegrationsScope(): Promise<VerifiedScope | null> {
  const generation = currentSessionGeneration();
  if (isVerifiedScopeInvalidated()) return null;
  try {
    const token = await snapshotSessionToken();
    const stored = await secureStorage.get(VERIFIED_SCOPE_KEY);
    const moved = generation !== currentSessionGeneration() || isVerifiedScopeInvalidated();
    if (!token.ok || !token.value || !stored || moved) return null;
    const record = JSON.parse(stored);
    return record.token === token.value ? readScope(record) : null;
  } catch {
    return null;
  }
}

function readScope({ apiBase, userId, spaceId, selectionId }: Record<string, unknown>) {
  const isText = (value: unknown): value is string => typeof value === "string" && value !== "";
  const selected = selectionId === null || typeof selectionId === "string";
  if (!isText(apiBase) || !isText(userId) || !isText(spaceId) || !selected) return null;
  return { apiBase, userId, spaceId, selectionId };
}

/** The session and the scope that were written last: the server confirms the same all the time. */
let written = "";

/** Keeps what the server confirmed, unless the session has changed since it was asked. */
export function saveVerifiedIntegrationsScope(
  generation: number,
  scope: VerifiedScope,
): Promise<void> {
  const isCurrent = () => generation === currentSessionGeneration();
  const { apiBase, userId, spaceId, selectionId } = scope;
  const confirmed = JSON.stringify([generation, apiBase, userId, spaceId, selectionId]);
  return enqueueSessionWrite(async () => {
    if (!isCurrent() || confirmed === written) return;
    const token = await snapshotSessionToken();
    if (!token.ok || !token.value || !isCurrent()) return;
    written = "";
    await secureStorage.set(VERIFIED_SCOPE_KEY, JSON.stringify({ ...scope, token: token.value }));
    written = confirmed;
    if (isCurrent()) confirmVerifiedScope();
  }).catch(() => {});
}
