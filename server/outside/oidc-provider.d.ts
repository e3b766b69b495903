/** As much of the library as is used here: it brings no types. */
declare module "oidc-provider" {
  import type { IncomingMessage, RequestListener, ServerResponse } from "node:http";

  class Provider {
    constructor(issuer: string, configuration: Provider.Configuration);
    Client: { prototype: { redirectUriAllowed(address: string): boolean } };
    Grant: new (of: {
      clientId: string;
      accountId: string;
    }) => Provider.Grant;
    callback(): RequestListener;
    interactionFinished(
      request: IncomingMessage,
      response: ServerResponse,
      result: object,
    ): Promise<void>;
  }
  namespace Provider {
    interface Grant {
      addOIDCScope(scope: string): void;
      save(): Promise<string>;
    }
    interface Context {
      type: string;
      body: string;
      oidc: {
        provider: Provider;
        client: { clientId: string };
        session: { accountId: string };
        params: { scope: string };
      };
    }
    interface Configuration {
      adapter: (kind: string) => object;
      jwks: { keys: object[] };
      clientDefaults: { id_token_signed_response_alg: string };
      clients: object[];
      claims: Record<string, string[]>;
      conformIdTokenClaims: boolean;
      cookies: { keys: string[] };
      features: Record<string, { enabled: boolean }>;
      interactions: { url(context: Context, interaction: { uid: string }): string };
      findAccount(context: Context, id: string): { accountId: string; claims(): object };
      loadExistingGrant(context: Context): Promise<Grant>;
      renderError(context: Context, error: { error: string; error_description?: string }): void;
    }
  }
  export default Provider;
}

declare module "oidc-provider/lib/adapters/memory_adapter.js" {
  const Memory: new (kind: string) => object;
  export default Memory;
}
