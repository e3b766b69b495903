/**
 * The folder name under which a session keeps its files. Each session gets a name of its own, so
 * that no file of an earlier user is ever found again, even if deleting it failed.
 */
import { secureStorage } from "@/platform/secureStorage";
import { createTaskQueue } from "@/shared/state/taskQueue";

const KEY = "tuvi.artifact-cache-session";
const NAMESPACE = /^[a-z0-9]+-[a-z0-9]+$/;

interface ArtifactSession {
  token: string;
  namespace: string;
  persisted: boolean;
}

let invalidations = 0;
let current: ArtifactSession | undefined;
const enqueue = createTaskQueue();

const newNamespace = () =>
  `${Date.now().toString(36)}-${Math.random().toString(36).slice(2) || "0"}`;

const written = ({ token, namespace }: Omit<ArtifactSession, "persisted">) =>
  JSON.stringify({ token, namespace });

export function invalidateArtifactCacheSession(): Promise<void> {
  invalidations += 1;
  const none = { token: "", namespace: newNamespace(), persisted: false };
  current = none;
  return enqueue(async () => {
    await secureStorage
      .remove(KEY)
      .catch(() => secureStorage.set(KEY, written(none)))
      .catch(() => {});
  });
}

export function artifactCacheSession(token: string): Promise<string> {
  const begun = invalidations;
  const stillValid = () => {
    if (!token || begun !== invalidations) throw new Error("Artifact session changed");
  };
  return enqueue(async () => {
    stillValid();
    const known = current ?? (await storedSession(token));
    stillValid();
    const own =
      known?.token === token ? known : { token, namespace: newNamespace(), persisted: false };
    const next = await persisted(own);
    stillValid();
    current = next;
    return next.namespace;
  });
}

/** Fails when the storage can't be read, which does not mean that there is no name yet. */
async function storedSession(token: string): Promise<ArtifactSession | undefined> {
  const text = await secureStorage.get(KEY);
  try {
    const stored = JSON.parse(text ?? "{}");
    const matches = stored.token === token && NAMESPACE.test(stored.namespace);
    return matches ? { token, namespace: stored.namespace, persisted: true } : undefined;
  } catch {
    return undefined;
  }
}

/** Every refresh of a chat asks for the session, and each write of the storage takes a while. */
async function persisted(session: ArtifactSession): Promise<ArtifactSession> {
  if (session.persisted) return session;
  try {
    await secureStorage.set(KEY, written(session));
    return { ...session, persisted: true };
  } catch {
    return session;
  }
}
