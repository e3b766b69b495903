/** The phone's way to the server, on good days and on bad ones. */
import { setDefaultAutoSelectFamilyAttemptTimeout } from "node:net";
import { CLIENT_BUILD_HEADER, clientUpdateRequired } from "../../src/contract/base/clientBuild";
import type { Exchange, NetworkAnswer, NetworkRequest } from "./device/world";
import { Line } from "./line";
import type { PhoneTime } from "./time";
import { UpdateServer } from "./updates";

// A phone that starts keeps this process busy, which would take a server for gone meanwhile.
setDefaultAutoSelectFamilyAttemptTimeout(30_000);

export class Network {
  /**
   * "silent": requests arrive nowhere, and nobody says so. "deaf": the server gets each request, and its
   * answer is lost.
   */
  state: "up" | "down" | "silent" | "deaf" = "up";
  /** The server gets requests to such paths, and only their answers are lost. */
  losesAnswersTo: RegExp | undefined;
  /** What the app sends, and what it receives. */
  readonly up: Line;
  readonly down: Line;
  /** Paths of all requests so far. */
  readonly requests: string[] = [];
  /** All that the app has sent so far, to the letter. */
  readonly sent: string[] = [];
  /** How many requests nobody has answered yet. */
  waiting = 0;
  /** What the server answers to a procedure instead of its own answer. */
  readonly answers = new Map<string, unknown>();
  /** The oldest build of the app that the server still takes. */
  minimumBuild: string | undefined;
  readonly updates = new UpdateServer();

  constructor(private readonly time: PhoneTime) {
    this.up = new Line(time);
    this.down = new Line(time);
  }

  request(url: string, request: NetworkRequest): Exchange {
    const stop = new AbortController();
    this.waiting += 1;
    const answer = this.answer(url, request, stop.signal).finally(() => {
      this.waiting -= 1;
    });
    return { answer, stop: () => stop.abort() };
  }

  private async answer(
    url: string,
    { method, headers, body }: NetworkRequest,
    signal: AbortSignal,
  ): Promise<NetworkAnswer> {
    const path = new URL(url).pathname;
    this.requests.push(path);
    this.sent.push([`${method} ${url}`, ...headers.map(String), body && textOf(body)].join("\n"));
    if (this.state === "down") throw new Error("Failed to connect");
    if (this.state === "silent") return stopped(signal);
    if (body) await Promise.race([this.upload(body, signal), stopped(signal)]);
    const update = this.updates.answer(url, headers);
    if (update) return answerOf(update);
    const build = new Headers(headers).get(CLIENT_BUILD_HEADER);
    if (clientUpdateRequired(build, { mobile: this.minimumBuild })) {
      return answerOf(Response.json({ json: { code: "CLIENT_UPDATE_REQUIRED" } }, { status: 426 }));
    }
    const given = this.answers.get(path.replace("/rpc/", ""));
    if (given) return answerOf(new Response(JSON.stringify({ json: given })));
    const reply = await this.time.whileServerWorks(
      fetch(url, { method, headers, body: body as BodyInit, signal }),
    );
    if (this.state === "deaf" || this.losesAnswersTo?.test(path))
      throw new Error("unexpected end of stream");
    const answer = answerOf(reply);
    return { ...answer, body: this.down.carry(answer.body) };
  }

  private async upload(body: Uint8Array, signal: AbortSignal) {
    for await (const _ of this.up.carry([body])) {
      if (signal.aborted) return;
    }
  }
}

const textOf = (bytes: Uint8Array) => new TextDecoder().decode(bytes);

const answerOf = ({ status, headers, body }: Response): NetworkAnswer => ({
  status,
  headers: [...headers],
  body: (body ?? nothing()) as AsyncIterable<Uint8Array>,
});

async function* nothing() {}

const stopped = (signal: AbortSignal) =>
  new Promise<never>((_, reject) => {
    signal.addEventListener("abort", () => reject(new Error("Canceled")));
  });
