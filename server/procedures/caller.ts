/** Who calls a procedure, and how the files of this folder answer it. */
import type { ProcedurePath, ProcedureReply, ReceivedInput } from "@/contract/procedures/types";
import type { Account } from "../world/Account";
import type { Space } from "../world/Space";

export interface Caller {
  account: Account;
  /** The space that the request names, or else the account's first one. */
  space: Space;
  sessionId: string;
  /** The address under which the client reaches this server. */
  origin: string;
  /** Of a child's session. Whoever calls with one need not be signed in. */
  childToken: string | null;
  /** Aborts when the client hangs up. */
  signal: AbortSignal | undefined;
}

type Answer<P extends ProcedurePath> = P extends "threads/subscribe" | "boards/subscribe"
  ? AsyncIterable<ProcedureReply<P>>
  : ProcedureReply<P> | Promise<ProcedureReply<P>>;

/** Procedures by their path. What no file answers is refused as not implemented. */
export type Handlers = {
  [P in ProcedurePath]?: (input: ReceivedInput<P>, caller: Caller) => Answer<P>;
};

export const OK = { ok: true } as const;
