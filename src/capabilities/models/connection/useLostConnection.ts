import { useRef } from "react";
import type { ModelCredential } from "@/contract/models/records";
import { isServerUnreachable } from "@/shared/failures/failureKinds";

/**
 * When the answer to a new connection is lost, nobody knows whether it exists. Before the next try
 * the service is asked for it, so that it is changed and not made twice.
 */
export function useLostConnection() {
  const before = useRef<ReadonlySet<string>>(undefined);
  return {
    /** Takes the connections that were there before. */
    note(failure: unknown, connections: readonly ModelCredential[]) {
      if (isServerUnreachable(failure)) before.current ??= new Set(connections.map(({ id }) => id));
    },
    async find(
      provider: string,
      read: () => Promise<readonly ModelCredential[]>,
    ): Promise<string | undefined> {
      const known = before.current;
      const isNew = (each: ModelCredential) => each.provider === provider && !known?.has(each.id);
      return known && (await read()).find(isNew)?.id;
    },
  };
}
