import type { PhoneTime } from "./time";

const PIECE = 4_096;

/** One direction of the phone's line. All that passes at the same time shares its speed. */
export class Line {
  /** In bytes a second. */
  speed = Number.POSITIVE_INFINITY;
  /** How many bytes have arrived at its end. */
  carried = 0;
  private freeAt = 0;

  constructor(private readonly time: PhoneTime) {}

  async *carry(body: AsyncIterable<Uint8Array> | Uint8Array[]) {
    for await (const bytes of body) {
      for (let at = 0; at < bytes.length; ) {
        const piece = bytes.slice(at, Number.isFinite(this.speed) ? at + PIECE : undefined);
        await this.pass(piece.length);
        at += piece.length;
        yield piece;
      }
    }
  }

  /** Nothing arrives for so long, and nobody says so. */
  stopFor(ms: number) {
    this.freeAt = Math.max(this.freeAt, this.time.passed) + ms;
  }

  private async pass(length: number) {
    const { passed } = this.time;
    this.freeAt = Math.max(this.freeAt, passed) + (length / this.speed) * 1000;
    const wait = this.freeAt - passed;
    if (wait > 0) await new Promise<void>((resolve) => void this.time.later(resolve, wait));
    this.carried += length;
  }
}
