/**
 * What both faces of `http` share: a failed request or a body that breaks off becomes a
 * `TransportFailure`, an aborted one fails with the reason that was given to the signal. Each
 * engine words its own failures, so nothing above may depend on their texts.
 */
export type Fetch = (url: string | URL, init?: RequestInit) => Promise<Response>;

export class TransportFailure extends Error {
  override readonly name = "TransportFailure";

  /** "unreachable": no reply came, or a redirect was refused. "interrupted": the body broke off. */
  constructor(
    readonly kind: "unreachable" | "interrupted",
    cause: unknown,
  ) {
    super("Network request failed", { cause });
  }
}

type Fail = (cause: unknown) => never;

/**
 * Makes a platform's fetch ours. Credentials are left out unless asked for: the native client would
 * store the server's cookies and send them beside the session token.
 */
export function transport(send: Fetch): Fetch {
  return async (url, init = {}) => {
    const failAs =
      (kind: TransportFailure["kind"]): Fail =>
      (cause) => {
        if (init.signal?.aborted) throw init.signal.reason;
        throw new TransportFailure(kind, cause);
      };
    // A wrong address or header is the caller's mistake and must not look like a lost connection.
    const address = new URL(url);
    const headers = new Headers(init.headers);
    const own = new AbortController();
    const signal = init.signal ? AbortSignal.any([init.signal, own.signal]) : own.signal;
    const response = await send(address.href, {
      credentials: "omit",
      ...init,
      headers,
      signal,
    }).catch(failAs("unreachable"));
    return withFailingReads(response, failAs("interrupted"), () => own.abort());
  };
}

/** Changes the response itself: a copy would lose its address and hold the body back. */
function withFailingReads(response: Response, fail: Fail, end: () => void): Response {
  const { body } = response;
  if (body) {
    const getReader = body.getReader.bind(body);
    const readOn = () => withFailingRead(endingWith(getReader(), end), fail);
    Object.assign(endingWith(body, end), { getReader: readOn });
  }
  const text = response.text.bind(response);
  const arrayBuffer = response.arrayBuffer.bind(response);
  const blob = response.blob.bind(response);
  return Object.assign(response, {
    text: () => text().catch(fail),
    json: async () => JSON.parse(await text().catch(fail)),
    arrayBuffer: () => arrayBuffer().catch(fail),
    blob: () => blob().catch(fail),
  });
}

function withFailingRead(reader: ReadableStreamDefaultReader<Uint8Array>, fail: Fail) {
  const read = reader.read.bind(reader);
  return Object.assign(reader, { read: () => read().catch(fail) });
}

/**
 * The phone goes on receiving a body that is merely cancelled, and keeps its connection for as long
 * as the server is silent. Only the end of the request ends both.
 */
function endingWith<S extends Pick<ReadableStream, "cancel">>(stream: S, end: () => void): S {
  const cancel = stream.cancel.bind(stream);
  return Object.assign(stream, { cancel: (reason?: unknown) => cancel(reason).finally(end) });
}
