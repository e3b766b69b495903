/**
 * Cuts a stream of bytes into server-sent events, wherever the network cut it. A frame inside one
 * chunk is read in place; only one that spans chunks is copied.
 */

const LINE_FEED = 10;
const FIRST_BUFFER_BYTES = 1_024;

export class EventFrames {
  private buffer = new Uint8Array(0);
  /** Bytes of the unfinished frame in the buffer. */
  private held = 0;
  private endsInLineFeed = false;
  private readonly decoder = new TextDecoder();

  constructor(private readonly maxFrameBytes: number) {}

  /** Calls `onFrame` with the text of every frame that ends in this chunk. */
  read(chunk: Uint8Array, onFrame: (frame: string) => void) {
    let start = 0;
    let from = 0;
    if (this.endsInLineFeed && chunk[0] === LINE_FEED) {
      onFrame(this.finish(chunk, 0, 1));
      start = 1;
      from = 1;
    }
    for (;;) {
      const at = chunk.indexOf(LINE_FEED, from);
      if (at < 0 || at + 1 >= chunk.length) break;
      from = at + 1;
      if (chunk[from] !== LINE_FEED) continue;
      from += 1;
      onFrame(this.finish(chunk, start, from));
      start = from;
    }
    this.hold(chunk, start);
  }

  private finish(chunk: Uint8Array, start: number, end: number): string {
    this.checkSize(end - start);
    this.endsInLineFeed = false;
    if (this.held === 0) return this.decoder.decode(chunk.subarray(start, end));
    this.append(chunk.subarray(start, end));
    const frame = this.decoder.decode(this.buffer.subarray(0, this.held));
    this.held = 0;
    return frame;
  }

  private hold(chunk: Uint8Array, start: number) {
    if (start >= chunk.length) return;
    this.checkSize(chunk.length - start);
    this.append(chunk.subarray(start));
    this.endsInLineFeed = chunk[chunk.length - 1] === LINE_FEED;
  }

  private checkSize(more: number) {
    if (this.held + more <= this.maxFrameBytes) return;
    throw new RangeError(`Thread SSE frame exceeds ${this.maxFrameBytes} bytes`);
  }

  private append(bytes: Uint8Array) {
    const needed = this.held + bytes.length;
    if (needed > this.buffer.length) {
      const size = Math.min(
        Math.max(needed, this.buffer.length * 2, FIRST_BUFFER_BYTES),
        this.maxFrameBytes,
      );
      const larger = new Uint8Array(size);
      larger.set(this.buffer.subarray(0, this.held));
      this.buffer = larger;
    }
    this.buffer.set(bytes, this.held);
    this.held = needed;
  }
}

/** The data of a frame, or nothing where it carries none. */
export function frameData(frame: string): string | undefined {
  let data = "";
  for (let start = 0; start < frame.length; ) {
    const end = frame.indexOf("\n", start);
    const stop = end < 0 ? frame.length : end;
    if (frame.startsWith("data:", start)) data += frame.slice(start + 5, stop).trim();
    start = stop + 1;
  }
  return data && data !== "[DONE]" ? data : undefined;
}
