/** A person for a test: signs up at a running server and calls its procedures. */
import { randomUUID } from "node:crypto";
import type { ProcedureInput, ProcedurePath, ProcedureReply } from "@/contract/procedures/types";

export type Call = <P extends ProcedurePath>(
  procedure: P,
  input?: ProcedureInput<P>,
  headers?: Record<string, string>,
) => Promise<ProcedureReply<P>>;

/** Whoever signs up this way finds the demo's chats. A refusal rejects with the server's sentence. */
export async function signUp(server: string): Promise<Call> {
  const person = { email: `demo+${randomUUID()}@tuvi.test`, password: "tuvi-demo-1", name: "Ana" };
  const signedUp = await fetch(`${server}/api/auth/sign-up/email`, {
    method: "POST",
    headers: { "content-type": "application/json", origin: "tuvi://" },
    body: JSON.stringify(person),
  });
  const token = decodeURIComponent(signedUp.headers.get("set-auth-token") ?? "");
  return async (procedure, input, headers) => {
    const response = await fetch(`${server}/rpc/${procedure}`, {
      method: "POST",
      headers: { "content-type": "application/json", authorization: `Bearer ${token}`, ...headers },
      body: JSON.stringify({ json: input }),
    });
    const { json } = await response.json();
    if (!response.ok) throw new Error(json.message);
    return json;
  };
}
