/** Listens on the phone's line: what the app changes on the server, and which answers get lost. */
import type { Exchange, NetworkAnswer, NetworkRequest } from "../device/world";
import type { Network } from "../network";

export interface Write {
  step: number;
  procedure: string;
  input: string;
  /** Undefined while nobody has answered. */
  status?: number;
}

/** Procedures that only read, or tell that somebody is there. */
const READS =
  /(^|\/)(me|health|list\w*|get\w*|status|summary|head|messages|query|subscribe|favicon|overrides|events|bootstrap|plan|preview|heartbeat|updates|screen|files|commands|\w*Url|channels|overview|catalog\w*|search|usage\w*|voices|providers|config|capabilities|readFile|downloadFile|check|adoptTimezone|report|session|get-session|credentials|forRole|role|inferencePolicy|history|prepare)$/;

const INPUT_LENGTH = 20_000;

export class Wire {
  readonly writes: Write[] = [];
  step = 0;
  private losses = 0;

  constructor(private readonly network: Network) {
    const request = network.request.bind(network);
    network.request = (url, given) => this.listen(url, given, request);
  }

  /** The next answers don't arrive, though the server has carried out what was asked. */
  lose(count: number) {
    this.losses = count;
  }

  private listen(url: string, given: NetworkRequest, request: Network["request"]): Exchange {
    const procedure = new URL(url).pathname.replace(/^\/rpc\//, "");
    const { answer, stop } = request(url, given);
    if (given.method === "GET" || READS.test(procedure)) return { answer, stop };
    const input = new TextDecoder().decode(given.body?.slice(0, INPUT_LENGTH));
    const write: Write = { step: this.step, procedure, input };
    if (/up|deaf/.test(this.network.state)) this.writes.push(write);
    const isLost = this.losses > 0;
    if (isLost) this.losses -= 1;
    const heard = async (): Promise<NetworkAnswer> => {
      const reply = await answer;
      write.status = reply.status;
      if (isLost) throw new Error("unexpected end of stream");
      return reply;
    };
    return { answer: heard(), stop };
  }
}
