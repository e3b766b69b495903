/** Reads replies without ever holding much more of them in memory than the caller allows. */
import { cancelQuietly, cancelResponseBody, type Patience, withAbort } from "./abort";

export class ResponseBodyTooLargeError extends Error {
  override name = "ResponseBodyTooLargeError";

  constructor(maxBytes: number) {
    super(`Response body exceeds ${maxBytes} bytes`);
  }
}

/** Fails with a `SyntaxError` when the body is empty or not JSON. */
export async function readBoundedJsonResponse(
  response: Response,
  maxBytes: number,
  patience?: Patience,
): Promise<unknown> {
  return JSON.parse(textOf(await readBoundedLetters(response, maxBytes, patience)));
}

/** The body as it came, with one letter for each byte. */
export async function readBoundedLetters(
  response: Response,
  maxBytes: number,
  patience?: Patience,
): Promise<string> {
  if (!Number.isSafeInteger(maxBytes) || maxBytes < 1) {
    throw new Error("Response body limit must be a positive integer");
  }
  const tooLarge = () => new ResponseBodyTooLargeError(maxBytes);
  refuseAnnounced(response, maxBytes, tooLarge);
  const bytes = response.body && (await readStream(response.body, maxBytes, tooLarge, patience));
  return bytes ? lettersOf(bytes) : "";
}

const MOST_ARGUMENTS = 4_096;

function lettersOf(bytes: Uint8Array): string {
  let letters = "";
  for (let at = 0; at < bytes.length; at += MOST_ARGUMENTS) {
    const some = bytes.subarray(at, at + MOST_ARGUMENTS);
    letters += String.fromCharCode.apply(null, some as unknown as number[]);
  }
  return letters;
}

/**
 * The phone's engine has no `TextDecoder` of its own, and the one in its place goes from letter to
 * letter: with accents in a long text, that takes longer than all else about the reply.
 */
export function textOf(letters: string): string {
  try {
    return decodeURIComponent(escape(letters)).replace(/^\uFEFF/, "");
  } catch {
    return new TextDecoder().decode(Uint8Array.from(letters, (letter) => letter.charCodeAt(0)));
  }
}

interface ReadOptions extends Patience {
  maxBytes: number;
  tooLargeMessage: string;
}

export async function readResponseWithin(
  response: Response,
  { maxBytes, tooLargeMessage, ...patience }: ReadOptions,
): Promise<Uint8Array<ArrayBuffer>> {
  const tooLarge = () => new Error(tooLargeMessage);
  refuseAnnounced(response, maxBytes, tooLarge);
  if (response.body) {
    return readStream(response.body, maxBytes, tooLarge, patience);
  }
  const bytes = new Uint8Array(await withAbort(response.arrayBuffer(), patience.signal));
  if (bytes.length > maxBytes) throw tooLarge();
  return bytes;
}

/** A body that holds no object counts as an empty one. */
export async function readJsonObjectWithin(
  response: Response,
  options: ReadOptions,
): Promise<Record<string, unknown>> {
  const bytes = await readResponseWithin(response, options);
  try {
    const value: unknown = JSON.parse(new TextDecoder().decode(bytes));
    return typeof value === "object" && value !== null ? (value as Record<string, unknown>) : {};
  } catch {
    return {};
  }
}

function refuseAnnounced(response: Response, maxBytes: number, tooLarge: () => Error): void {
  const announced = Number(response.headers.get("content-length"));
  if (!Number.isFinite(announced) || announced <= maxBytes) return;
  cancelResponseBody(response);
  throw tooLarge();
}

async function readStream(
  body: ReadableStream<Uint8Array>,
  maxBytes: number,
  tooLarge: () => Error,
  patience?: Patience,
): Promise<Uint8Array<ArrayBuffer>> {
  const reader = body.getReader();
  const chunks: Uint8Array[] = [];
  let length = 0;
  try {
    for (;;) {
      const piece = reader.read();
      const { done, value } = await (patience ? withAbort(piece, patience.signal) : piece);
      if (done) return joined(chunks, length);
      patience?.renew?.();
      length += value.length;
      if (length > maxBytes) throw tooLarge();
      chunks.push(value);
    }
  } catch (error) {
    void cancelQuietly(reader);
    throw error;
  } finally {
    release(reader);
  }
}

/** Some platforms refuse while a read is under way. The stream is cancelled by then. */
function release(reader: ReadableStreamDefaultReader<Uint8Array>): void {
  try {
    reader.releaseLock();
  } catch {}
}

function joined(chunks: readonly Uint8Array[], length: number): Uint8Array<ArrayBuffer> {
  const bytes = new Uint8Array(length);
  let at = 0;
  for (const chunk of chunks) {
    bytes.set(chunk, at);
    at += chunk.length;
  }
  return bytes;
}
