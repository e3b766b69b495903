/** This server as a guest of tool servers: it knocks at each one that a person adds. */
import type { OAuthClientProvider } from "@modelcontextprotocol/sdk/client/auth.js";
import { outsideWorld } from "../outside/outsideWorld";

export type Visit = { status: "ok"; toolCount: number } | { status: "unauthorized" | "error" };

export async function visitToolServer(
  endpoint: string,
  headers: Record<string, string>,
): Promise<Visit> {
  if (!URL.canParse(endpoint)) return { status: "error" };
  const [{ Client }, { StreamableHTTPClientTransport, StreamableHTTPError }] = await Promise.all([
    import("@modelcontextprotocol/sdk/client/index.js"),
    import("@modelcontextprotocol/sdk/client/streamableHttp.js"),
  ]);
  const client = new Client({ name: "tuvi", version: "1.0.0" });
  const transport = new StreamableHTTPClientTransport(new URL(endpoint), {
    requestInit: { headers, signal: AbortSignal.timeout(5_000) },
  });
  try {
    await client.connect(transport as never);
    return { status: "ok", toolCount: (await client.listTools()).tools.length };
  } catch (error) {
    const refused = error instanceof StreamableHTTPError && error.code === 401;
    return { status: refused ? "unauthorized" : "error" };
  } finally {
    await client.close().catch(() => {});
  }
}

/** What a sign-in collects on its way, from the first request to the token. */
export class SignIn implements OAuthClientProvider {
  authorizationUrl: string | undefined;
  accessToken: string | undefined;
  private verifier = "";
  private client: Awaited<ReturnType<OAuthClientProvider["clientInformation"]>>;

  constructor(
    readonly id: string,
    private readonly endpoint: string,
    readonly redirectUrl: string,
  ) {}

  /** First without a code, to learn where to send the user; then with the code that came back. */
  async go(authorizationCode?: string): Promise<void> {
    const { auth } = await import("@modelcontextprotocol/sdk/client/auth.js");
    const { address, inside } = await outsideWorld();
    await auth(this, {
      serverUrl: this.endpoint,
      ...(authorizationCode !== undefined && { authorizationCode }),
      // The other service shows its certificate to browsers only.
      fetchFn: (url, init) => fetch(String(url).replace(address, inside), init),
    });
  }

  get clientMetadata() {
    return {
      client_name: "Tuvi",
      redirect_uris: [this.redirectUrl],
      grant_types: ["authorization_code"],
      token_endpoint_auth_method: "none",
      scope: "openid",
    };
  }
  state = () => this.id;
  clientInformation = () => this.client;
  saveClientInformation = (client: typeof this.client) => {
    this.client = client;
  };
  tokens = () => undefined;
  saveTokens = ({ access_token }: { access_token: string }) => {
    this.accessToken = access_token;
  };
  redirectToAuthorization = (url: URL) => {
    this.authorizationUrl = url.href;
  };
  saveCodeVerifier = (verifier: string) => {
    this.verifier = verifier;
  };
  codeVerifier = () => this.verifier;
  /** The other service knows nothing of single resources. */
  validateResourceURL = async () => undefined;
}
