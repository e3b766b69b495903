/** Another service at which people have an account. Whatever name they give, it believes them. */
import { generateKeyPairSync } from "node:crypto";
import type { IncomingMessage, RequestListener, ServerResponse } from "node:http";
import { text } from "node:stream/consumers";
import type Provider from "oidc-provider";
import { nameForm } from "./nameForm";

export const OUTSIDE_CLIENT = { id: "tuvi", secret: "known-to-everybody" };
/** What people read on buttons: "Continue with Acme". */
export const PROVIDER_NAME = "Acme";

const FORM_PATH = /^\/interaction\/[\w-]+$/;
const OWN_ADDRESS = /^(https?:\/\/(localhost|127\.0\.0\.1)(:\d+)?\/|tuvi:\/\/)/;

/** "Ana Demo" is ana-demo@tuvi.test. A whole address stays what it is. */
function personCalled(id: string) {
  const email = id.includes("@") ? id : `${id.toLowerCase().replace(/\W+/g, "-")}@tuvi.test`;
  return { sub: id, email, email_verified: true, name: id.split("@", 1)[0] ?? id };
}

export async function identityProvider(issuer: string): Promise<RequestListener> {
  const { default: Service } = await import("oidc-provider");
  const { default: Memory } = await import("oidc-provider/lib/adapters/memory_adapter.js");
  const { privateKey } = generateKeyPairSync("ec", { namedCurve: "P-256" });
  const provider = new Service(issuer, {
    // Left out, both would be the same, with a warning at each start.
    adapter: (kind) => new Memory(kind),
    jwks: { keys: [privateKey.export({ format: "jwk" })] },
    clientDefaults: { id_token_signed_response_alg: "ES256" },
    clients: [
      {
        client_id: OUTSIDE_CLIENT.id,
        client_secret: OUTSIDE_CLIENT.secret,
        redirect_uris: ["https://localhost/"],
        grant_types: ["authorization_code", "refresh_token"],
      },
    ],
    claims: { openid: ["sub"], email: ["email", "email_verified"], profile: ["name"] },
    conformIdTokenClaims: false,
    cookies: { keys: [crypto.randomUUID()] },
    features: { devInteractions: { enabled: false }, registration: { enabled: true } },
    interactions: { url: (_, { uid }) => `/interaction/${uid}` },
    findAccount: (_, id) => ({ accountId: id, claims: () => personCalled(id) }),
    loadExistingGrant: grantEverything,
    renderError: (context, { error, error_description: detail }) => {
      context.type = "text/plain";
      context.body = `${error}: ${detail}`;
    },
  });
  // Servers under test have a new port each time.
  provider.Client.prototype.redirectUriAllowed = (address) => OWN_ADDRESS.test(address);
  const answer = provider.callback();
  return (request, response) => {
    if (!FORM_PATH.test(request.url ?? "")) return answer(request, response);
    askForName(provider, request, response).catch((error) => {
      console.error(error);
      response.writeHead(400).end();
    });
  };
}

/** Nobody is asked what the app may know of them. */
async function grantEverything({ oidc }: Provider.Context) {
  const { client, session, provider, params } = oidc;
  const grant = new provider.Grant({ clientId: client.clientId, accountId: session.accountId });
  grant.addOIDCScope(params.scope);
  await grant.save();
  return grant;
}

async function askForName(provider: Provider, request: IncomingMessage, response: ServerResponse) {
  if (request.method !== "POST") {
    response.writeHead(200, { "content-type": "text/html; charset=utf-8" });
    return void response.end(nameForm(PROVIDER_NAME));
  }
  const name = new URLSearchParams(await text(request)).get("name")?.trim();
  const result = name
    ? { login: { accountId: name } }
    : { error: "access_denied", error_description: "Nobody signed in" };
  await provider.interactionFinished(request, response, result);
}
