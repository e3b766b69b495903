/**
 * Faults that a test switches on: the next requests whose path begins with `path` fail as said.
 * They stand before everything else, so the client meets them as it would meet a broken network.
 */
import type { IncomingMessage, ServerResponse } from "node:http";
import { setTimeout as wait } from "node:timers/promises";
import { z } from "zod";

export const FaultSchema = z.object({
  path: z.string(),
  /** How many requests it hits; it is gone afterwards. */
  times: z.number().int().positive().default(1),
  kind: z.discriminatedUnion("type", [
    z.object({ type: z.literal("refuse") }),
    z.object({ type: z.literal("delay"), ms: z.number().int().nonnegative() }),
    /** The answer breaks off after this many bytes. */
    z.object({ type: z.literal("drop"), afterBytes: z.number().int().nonnegative() }),
    z.object({ type: z.literal("status"), status: z.number().int(), code: z.string().optional() }),
    z.object({ type: z.literal("redirect"), to: z.string() }),
    /** Somebody else answers in the server's place, as the page of a hotel's network does. */
    z.object({
      type: z.literal("answer"),
      body: z.string(),
      status: z.number().int().default(200),
    }),
    /** The request is carried out, but its answer never arrives. */
    z.object({ type: z.literal("lose-answer") }),
  ]),
});
type Fault = z.infer<typeof FaultSchema>;

let faults: Fault[] = [];

export function setFaults(next: Fault[]) {
  faults = next;
}

function take(path: string): Fault | undefined {
  const fault = faults.find((each) => path.startsWith(each.path));
  if (fault && --fault.times === 0) faults = faults.filter((each) => each !== fault);
  return fault;
}

/** Applies the fault that waits for this request. Says whether the request ends here. */
export async function applyFault(
  path: string,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<boolean> {
  const kind = take(path)?.kind;
  switch (kind?.type) {
    case undefined:
      return false;
    case "refuse":
      request.destroy();
      return true;
    case "delay":
      await wait(kind.ms);
      return false;
    case "drop":
      breakOff(response, kind.afterBytes);
      return false;
    case "lose-answer":
      breakOff(response, 0);
      return false;
    case "redirect":
      response.writeHead(307, { location: kind.to }).end();
      return true;
    case "answer":
      response.writeHead(kind.status).end(kind.body);
      return true;
    case "status": {
      const error = { message: `Fault ${kind.status}`, code: kind.code ?? "FAULT" };
      response.writeHead(kind.status, { "content-type": "application/json" });
      response.end(JSON.stringify({ json: error }));
      return true;
    }
  }
}

/** Lets `afterBytes` bytes of the body pass, then cuts the connection. */
function breakOff(response: ServerResponse, afterBytes: number) {
  let left = afterBytes;
  const write = response.write.bind(response) as (chunk: Uint8Array) => boolean;
  const pass = (chunk: unknown) => {
    const bytes = Buffer.from((chunk as string | Uint8Array | undefined) ?? "");
    if (bytes.length < left) {
      left -= bytes.length;
      return write(bytes);
    }
    if (left > 0) write(bytes.subarray(0, left));
    left = 0;
    // The bytes that may pass are flushed before the line goes dead.
    setImmediate(() => response.destroy());
    return true;
  };
  if (afterBytes === 0) {
    response.writeHead = () => response;
    response.flushHeaders = () => {};
  }
  response.write = pass as ServerResponse["write"];
  response.end = ((chunk?: unknown) => {
    pass(chunk);
    setImmediate(() => response.destroy());
    return response;
  }) as ServerResponse["end"];
}
