import { createServer, type RequestListener, type Server } from "node:http";
import type { AddressInfo } from "node:net";
import { http } from "@/platform/http";
import { TransportFailure, transport } from "@/platform/transport";

/** The server waits with its second piece until the first has been read. */
let sendRest = () => {};

/** One path a behaviour of a server, as a phone on the road meets them. */
const paths: Record<string, RequestListener> = {
  "/hello": (request, response) => {
    response.setHeader("set-cookie", "seen=1");
    response.end(JSON.stringify({ cookie: request.headers.cookie ?? null }));
  },
  "/pieces": (_, response) => {
    response.write("first");
    sendRest = () => response.end("second");
  },
  "/silent": () => {},
  "/hangs-up": (request) => {
    request.socket.destroy();
  },
  "/stalled": (_, response) => {
    response.write("first");
  },
  "/broken": (_, response) => {
    response.setHeader("content-length", "100");
    response.write("half", () => response.destroy());
  },
  "/moved": (_, response) => {
    response.writeHead(302, { location: "/hello" }).end();
  },
};

let server: Server;
let base: string;

beforeAll(async () => {
  server = createServer((request, response) => paths[request.url ?? ""]?.(request, response));
  await new Promise<void>((ready) => server.listen(0, "127.0.0.1", ready));
  base = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
});

afterAll(() => {
  server.closeAllConnections();
  server.close();
});

const failureOf = (promise: Promise<unknown>) =>
  promise.then(
    () => "no failure",
    (failure) => failure,
  );

test("a body arrives in pieces as the server sends them", async () => {
  const reader = (await http.fetch(`${base}/pieces`)).body?.getReader();
  const text = async () => new TextDecoder().decode((await reader?.read())?.value);
  expect(await text()).toBe("first");
  sendRest();
  expect(await text()).toBe("second");
});

test.each([
  ["a server that hangs up", () => http.fetch(`${base}/hangs-up`), "unreachable"],
  ["a refused redirect", () => http.fetch(`${base}/moved`, { redirect: "error" }), "unreachable"],
  [
    "a body that breaks off while it is read whole",
    async () => (await http.fetch(`${base}/broken`)).text(),
    "interrupted",
  ],
  [
    "a body that breaks off while it is streamed",
    async () => {
      const reader = (await http.fetch(`${base}/broken`)).body?.getReader();
      while (!(await reader?.read())?.done);
    },
    "interrupted",
  ],
])("%s is a transport failure", async (_, request, kind) => {
  const failure = await failureOf(request());
  expect(failure).toBeInstanceOf(TransportFailure);
  expect(failure).toMatchObject({ kind, message: "Network request failed" });
});

test.each([
  ["before the reply", (signal: AbortSignal) => http.fetch(`${base}/silent`, { signal })],
  [
    "while the body is read",
    async (signal: AbortSignal) => (await http.fetch(`${base}/stalled`, { signal })).json(),
  ],
])("an abort %s fails with its own reason", async (_, request) => {
  const controller = new AbortController();
  const reason = new Error("Request timed out");
  setTimeout(() => controller.abort(reason), 50);
  expect(await failureOf(request(controller.signal))).toBe(reason);
});

test("a wrong address or header is no lost connection", async () => {
  expect(await failureOf(http.fetch("no address"))).not.toBeInstanceOf(TransportFailure);
  const headers = { "bad name": "x" };
  expect(await failureOf(http.fetch(base, { headers }))).not.toBeInstanceOf(TransportFailure);
});

test("a redirect is followed unless refused, and no cookie is sent back", async () => {
  await http.fetch(`${base}/hello`);
  const response = await http.fetch(`${base}/moved`);
  expect(response.url).toBe(`${base}/hello`);
  expect(await response.json()).toEqual({ cookie: null });
});

test.each([
  ["a reply", (response: Response) => response.body?.cancel()],
  ["a reply that is being read", (response: Response) => response.body?.getReader().cancel()],
])("nobody wants %s any more, and its request ends", async (_, cancel) => {
  let signal: AbortSignal | null | undefined;
  const fetch = transport(async (_url, init) => {
    signal = init?.signal;
    return new Response(new ReadableStream());
  });
  const response = await fetch(base, { signal: new AbortController().signal });
  expect(signal?.aborted).toBe(false);
  await cancel(response);
  expect(signal?.aborted).toBe(true);
});
