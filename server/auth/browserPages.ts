/**
 * Lets the app's pages sign in as a phone does. Browsers hide cookies from a page and let it give
 * none, so both also travel under other names. And no page can follow a `tuvi://` link: there the
 * server's last page hands the link to the one that opened it.
 */
type Handle = (request: Request) => Promise<Response>;

/** The pages that began to sign in elsewhere, by the state that the other service gives back. */
const waiting = new Map<string, string>();

export const withBrowserPages =
  (handle: Handle): Handle =>
  async (request) => {
    const cookie = request.headers.get("x-cookie");
    if (cookie) request.headers.set("cookie", cookie);
    const response = await handle(request);
    await rememberPage(request, response);
    const link = response.headers.get("location");
    const page = waiting.get(new URL(request.url).searchParams.get("state") ?? "");
    if (page && link?.startsWith("tuvi://")) return handOver(link, page);
    const set = response.headers.get("set-cookie");
    if (set) response.headers.set("x-set-cookie", set);
    return response;
  };

async function rememberPage(request: Request, response: Response) {
  const origin = request.headers.get("origin");
  const begins = /\/(sign-in\/|link-)social$/.test(new URL(request.url).pathname);
  if (!begins || !origin?.startsWith("http") || !response.ok) return;
  const { url } = await response.clone().json();
  const state = new URL(url).searchParams.get("state");
  if (state) waiting.set(state, origin);
}

function handOver(link: string, page: string): Response {
  // "<" could end the script.
  const said = [link, page].map((text) => JSON.stringify(text).replaceAll("<", "\\u003c"));
  // The page closes this window once it has the link. Closed earlier, it would mean "gave up".
  const body = `<!doctype html><script>opener?.postMessage(${said.join(", ")})</script>`;
  return new Response(body, { headers: { "content-type": "text/html; charset=utf-8" } });
}
