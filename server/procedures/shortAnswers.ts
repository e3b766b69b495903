/**
 * Answers leave compressed, and with a tag: who names it with the next request hears in a word that
 * nothing is new. Live streams stay as they are.
 */
import { createHash } from "node:crypto";
import type { IncomingMessage, OutgoingHttpHeaders, ServerResponse } from "node:http";
import { gzipSync } from "node:zlib";

/** Less than that fits into one packet anyway. */
const SHORT_BYTES = 1_400;

const tagOf = (body: string) => `W/"${createHash("sha1").update(body).digest("base64url")}"`;

export function shortenAnswer(request: IncomingMessage, response: ServerResponse) {
  const writeHead = response.writeHead.bind(response) as (
    status: number,
    headers?: OutgoingHttpHeaders,
  ) => ServerResponse;
  const end = response.end.bind(response) as (body?: unknown) => ServerResponse;
  let head: { status: number; headers: OutgoingHttpHeaders } | undefined;

  const begin = (status: number, headers: OutgoingHttpHeaders = {}) => {
    const isWhole = String(headers["content-type"]).startsWith("application/json");
    if (!isWhole) return writeHead(status, headers);
    head = { status, headers };
    return response;
  };
  const finish = (body?: unknown) => {
    if (!head) return end(body);
    const { status, headers } = head;
    if (typeof body !== "string") {
      writeHead(status, headers);
      return end(body);
    }
    const etag = tagOf(body);
    const given = { ...headers, ...(status === 200 && { etag }) };
    if (status === 200 && request.headers["if-none-match"] === etag) {
      writeHead(304, { etag });
      return end();
    }
    const takesGzip = /\bgzip\b/.test(String(request.headers["accept-encoding"]));
    if (!takesGzip || body.length < SHORT_BYTES) {
      writeHead(status, given);
      return end(body);
    }
    writeHead(status, { ...given, "content-encoding": "gzip" });
    return end(gzipSync(body));
  };
  Object.assign(response, { writeHead: begin, end: finish });
}
