/** A server that renews the app's code. Each package gets the newest that fits it, or nothing. */
import type { Code } from "./device/world";

const ORIGIN = "https://updates.test";

export class UpdateServer {
  readonly address = `${ORIGIN}/manifest`;
  private readonly codes: Required<Code>[] = [];

  publish(code: Pick<Required<Code>, "createdAt" | "runtimeVersion" | "script">) {
    const id = `update-${this.codes.length}`;
    this.codes.push({ ...code, id, url: `${ORIGIN}/${id}` });
  }

  /** Requests to other servers are none of its business. */
  answer(url: string, headers: [string, string][]): Response | undefined {
    if (!url.startsWith(ORIGIN)) return undefined;
    const asked = this.codes.find((code) => code.url === url);
    if (asked) return new Response(asked.script);
    const wanted = new Headers(headers).get("expo-runtime-version");
    const fitting = this.codes.filter(({ runtimeVersion }) => runtimeVersion === wanted).at(-1);
    if (!fitting) return new Response(null, { status: 204 });
    const { script: _, ...manifest } = fitting;
    return Response.json(manifest);
  }
}
