/** The ways in that demand https: passkeys, and accounts at other services. */
import { OUTSIDE_CLIENT } from "../outside/identityProvider";
import { outsideWorld } from "../outside/outsideWorld";
import { createAuth } from "./auth";

/** Knows the same people as the server without https. */
export async function createSecureAuth(address: string) {
  const [{ expo }, { passkey }, { genericOAuth }, world] = await Promise.all([
    import("@better-auth/expo"),
    import("@better-auth/passkey"),
    import("better-auth/plugins"),
    outsideWorld(),
  ]);
  const service = (providerId: string) => ({
    providerId,
    clientId: OUTSIDE_CLIENT.id,
    clientSecret: OUTSIDE_CLIENT.secret,
    authorizationUrl: `${world.address}/auth`,
    tokenUrl: `${world.inside}/token`,
    userInfoUrl: `${world.inside}/me`,
    scopes: ["openid", "email", "profile"],
    // Otherwise nobody could come back as somebody else.
    prompt: "login" as const,
  });
  return createAuth(address, [
    expo(),
    passkey({ rpID: new URL(address).hostname, rpName: "Tuvi" }),
    genericOAuth({ config: ["oidc", "google", "apple"].map(service) }),
  ]);
}
