/** Credentials for bots. Only `vault/reveal` gives a value back, to whoever has proved who they are. */
import { ORPCError } from "@orpc/server";
import { IDENTITY_CONFIRMATION_REQUIRED } from "@/contract/account/identityConfirmation";
import { botSecretDestinationSchema } from "@/contract/secrets/destination";
import { decodeLoginSecret } from "@/contract/secrets/websiteLoginSchemas";
import { confirmedIdentity } from "../auth/confirmedIdentity";
import { keepCredential, vaultOf } from "../world/vault";
import { type Handlers, OK } from "./caller";

const Destination = botSecretDestinationSchema({ allowPrivateHttpOrigin: true });

export const vaultProcedures: Handlers = {
  "vault/list": (input, caller) =>
    [...vaultOf(caller, input ?? {}).values()].map(({ entry }) => entry),
  "vault/put": ({ destination, value, ...scope }, caller) => {
    const { data, error } = Destination.safeParse(destination);
    if (!data) throw new ORPCError("BAD_REQUEST", { message: error.issues[0]?.message });
    return keepCredential(vaultOf(caller, scope), data, value);
  },
  "vault/reveal": ({ name, ...scope }, caller) => {
    if (!confirmedIdentity.has(caller.sessionId)) {
      throw new ORPCError(IDENTITY_CONFIRMATION_REQUIRED, { status: 403 });
    }
    const credential = vaultOf(caller, scope).get(name);
    if (!credential?.entry.auth) throw new ORPCError("NOT_FOUND");
    const { entry, value } = credential;
    return entry.auth?.type === "login" ? decodeLoginSecret(value) : { value };
  },
  "vault/remove": ({ name, ...scope }, caller) => {
    vaultOf(caller, scope).delete(name);
    return OK;
  },
};
