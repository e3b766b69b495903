/**
 * For what must not exist twice. An answer can get lost after the service has done its work, so
 * after a failure `find` looks whether it is there, and so does the next try.
 */
import { useRef, useState } from "react";
import type { ProcedureInput, ProcedurePath, ProcedureReply } from "@/contract/procedures/types";
import { noteAnswered } from "../cache/changes";
import { rpc } from "../rpc/rpc";
import { RpcError } from "../rpc/rpcError";

/** An earlier end would allow another try while the service is still at work on this one. */
const PATIENCE_MS = 30_000;

export function createMakeOnce() {
  let isUnsure = false;
  return async <P extends ProcedurePath>(
    procedure: P,
    input: ProcedureInput<P>,
    find: () => Promise<ProcedureReply<P> | undefined>,
  ): Promise<ProcedureReply<P>> => {
    const look = async () => {
      const made = await find();
      if (made !== undefined) noteAnswered(procedure);
      return made;
    };
    const earlier = isUnsure ? await look() : undefined;
    if (earlier !== undefined) return earlier;
    try {
      return await rpc(procedure, ...([input, { timeoutMs: PATIENCE_MS }] as never));
    } catch (failure) {
      // The service has made nothing, unless it was still at work on an earlier try.
      if (!isUnsure && failure instanceof RpcError && failure.status < 500) throw failure;
      isUnsure = true;
      const made = await look().catch(() => undefined);
      if (made !== undefined) return made;
      throw failure;
    }
  };
}

export const useMakeOnce = () => useState(createMakeOnce)[0];

interface Named {
  id: string;
  name: string;
}

/** Finds what was made by its name, among those that were not `known` before the first try. */
export function useFindNew<T extends Named>(known: readonly Pick<T, "id">[]) {
  const before = useRef<ReadonlySet<string>>(undefined);
  return (name: string, list: () => Promise<readonly T[]>) => {
    before.current ??= new Set(known.map(({ id }) => id));
    return async () =>
      (await list()).find((each) => each.name === name && !before.current?.has(each.id));
  };
}
