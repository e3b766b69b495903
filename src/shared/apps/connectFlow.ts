/** Connects an app: the service begins, the user allows it in the browser, and here we wait. */
import type { Connection, ConnectionCatalogItem } from "@/contract/integrations/connections";
import { abortableDelay } from "../request/abort";
import { nextCatalogAccountLabel } from "./appCatalog";

export type ConnectOutcome =
  /** An app that wants no sign-in is connected at once, and has no row yet. */
  | { status: "connected"; row?: Connection }
  /** Nobody waits any more, or the connection is gone. */
  | { status: "aborted" }
  /** The user has not come back in time. */
  | { status: "pending" };

interface Waiting {
  signal: AbortSignal;
  isCurrent?: () => boolean;
}

interface ConnectCalls extends Waiting {
  begin: (input: {
    connectorId: string;
    provider: string;
    displayName: string;
  }) => Promise<{ connectionId: string; authorizationUrl: string | null }>;
  complete: (input: { connectionId: string }) => Promise<Connection>;
  openUrl: (url: string) => Promise<unknown>;
}

/** A minute and a half in the browser. */
const ATTEMPTS = 45;
const PAUSE_MS = 2_000;

const isStopped = ({ signal, isCurrent = () => true }: Waiting) => signal.aborted || !isCurrent();

export async function connectCatalogItem(
  item: ConnectionCatalogItem,
  connections: readonly Connection[],
  { begin, complete, openUrl, ...waiting }: ConnectCalls,
): Promise<ConnectOutcome> {
  const { connectorId, slug: provider } = item;
  const displayName = nextCatalogAccountLabel(connections, item);
  const { connectionId, authorizationUrl } = await begin({ connectorId, provider, displayName });
  if (isStopped(waiting)) return { status: "aborted" };
  if (authorizationUrl) await openUrl(authorizationUrl);
  else if (item.noAuth) return { status: "connected" };
  return waitForConnection(connectionId, complete, { ...waiting, attempts: ATTEMPTS });
}

export async function waitForConnection(
  connectionId: string,
  complete: ConnectCalls["complete"],
  { attempts, ...waiting }: Waiting & { attempts: number },
): Promise<ConnectOutcome> {
  for (let attempt = 0; attempt < attempts && !isStopped(waiting); attempt++) {
    const row = await complete({ connectionId }).catch((error: { code?: unknown }) => {
      // Any other failure may be over by the next attempt.
      return error?.code === "NOT_FOUND" ? "gone" : undefined;
    });
    const isGone = row === "gone" || row?.status === "revoked";
    if (isStopped(waiting) || isGone) return { status: "aborted" };
    if (row?.status === "connected") return { status: "connected", row };
    await abortableDelay(PAUSE_MS, waiting.signal);
  }
  return { status: isStopped(waiting) ? "aborted" : "pending" };
}
