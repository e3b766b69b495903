import type { Passkeys } from "./passkeys";

const answerOf = (credential: Credential | null) =>
  (credential as PublicKeyCredential | null)?.toJSON() ?? null;

/** Browsers offer passkeys on secure pages of the server's own domain, and on `localhost`. */
export const passkeys: Passkeys = {
  async load() {
    if (!("PublicKeyCredential" in globalThis)) return null;
    return {
      create: async (options) => {
        const publicKey = PublicKeyCredential.parseCreationOptionsFromJSON(options);
        return answerOf(await navigator.credentials.create({ publicKey }));
      },
      get: async (options) => {
        const publicKey = PublicKeyCredential.parseRequestOptionsFromJSON(options);
        return answerOf(await navigator.credentials.get({ publicKey }));
      },
    };
  },
};
