/** The open connections over which a computer's screen is watched and used. */
import { randomUUID } from "node:crypto";
import type { ServerResponse } from "node:http";
import { setTimeout as wait } from "node:timers/promises";

/** Nobody waits longer for keys that were typed before the screen was given back. */
const FLUSH_MS = 3_000;

interface Line {
  leaseId: string | undefined;
  response: ServerResponse;
  /** Called when everything that was done before has arrived. */
  flushed?: () => void;
}

export class ScreenLines {
  private readonly open = new Map<string, Line>();

  /** Sends pictures until one of the two ends hangs up. */
  add(
    response: ServerResponse,
    leaseId: string | undefined,
    watch: (onPicture: (picture: string) => void) => () => void,
  ) {
    const id = randomUUID();
    response.writeHead(200, { "content-type": "text/event-stream", "cache-control": "no-store" });
    response.write(`event: line\ndata: ${id}\n\n`);
    let late: string | undefined;
    const send = (picture: string) => {
      // Whoever can't keep up misses pictures, but never the last one.
      if (response.writableNeedDrain) late = picture;
      else response.write(`data: ${picture}\n\n`);
    };
    response.on("drain", () => {
      const picture = late;
      late = undefined;
      if (picture) send(picture);
    });
    const stop = watch(send);
    this.open.set(id, { leaseId, response });
    response.once("close", () => {
      stop();
      this.flushed(id);
      this.open.delete(id);
    });
  }

  close() {
    for (const { response } of this.open.values()) response.destroy();
  }

  /** Waits until the pages that hold the screen have sent what was typed there. */
  async flush(leaseId: string) {
    const flushed = [...this.open.values()]
      .filter((line) => line.leaseId === leaseId)
      .map(
        (line) =>
          new Promise<void>((resolve) => {
            line.flushed = resolve;
            line.response.write("event: flush\ndata: now\n\n");
          }),
      );
    await Promise.race([Promise.all(flushed), wait(FLUSH_MS, undefined, { ref: false })]);
  }

  flushed = (id: string) => this.open.get(id)?.flushed?.();
}
