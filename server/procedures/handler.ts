/**
 * Answers the contract's procedures. The contract checks every input and every answer, so this
 * server is a peer that speaks the wire as it was agreed.
 */
import type { IncomingMessage, ServerResponse } from "node:http";
import { type AnyContractProcedure, isContractProcedure } from "@orpc/contract";
import { implement, ORPCError, onError } from "@orpc/server";
import { RPCHandler } from "@orpc/server/node";
import { fromNodeHeaders } from "better-auth/node";
import { CHILD_TOKEN_HEADER } from "@/contract/kids/kidsValues";
import { appContract } from "@/contract/procedures/appContract";
import { serverCopy, serverCopyLocale } from "@/shared/service/copy";
import { serverAddress } from "../address";
import { type Auth, signedIn } from "../auth/auth";
import { accountFor } from "../world/accounts";
import type { Caller } from "./caller";
import { handlers } from "./handlers";
import { isChildProcedure } from "./kids";
import { shortenAnswer } from "./shortAnswers";

type Handle = (input: unknown, caller: Caller) => unknown;
type ContractGroup = { [name: string]: AnyContractProcedure | ContractGroup };

/** These answer also to whoever is not signed in. */
const OPEN = ["health", "kids/pairing/redeem"];

function routerOf(group: ContractGroup, path: string[] = []): Record<string, unknown> {
  return Object.fromEntries(
    Object.entries(group).map(([name, entry]) => {
      const own = [...path, name];
      return [
        name,
        isContractProcedure(entry) ? procedure(entry, own.join("/")) : routerOf(entry, own),
      ];
    }),
  );
}

function procedure(contract: AnyContractProcedure, path: string) {
  const handle = (handlers as Record<string, Handle | undefined>)[path];
  return implement(contract)
    .$context<Context>()
    .handler(({ input, context, signal }) => {
      if (!handle) {
        const message = `The local server has no ${path} yet`;
        throw new ORPCError("NOT_IMPLEMENTED", { message, status: 501 });
      }
      const { caller, childToken } = context;
      const mayCall = isChildProcedure(path) ? childToken : caller || OPEN.includes(path);
      if (!mayCall) throw new ORPCError("UNAUTHORIZED");
      return handle(input, { ...(caller as Caller), childToken, signal });
    });
}

interface Context {
  caller: Caller | undefined;
  childToken: string | null;
  locale: string;
}

export function procedureHandler(auth: Auth) {
  const router = routerOf(appContract as unknown as ContractGroup);
  const handler = new RPCHandler<Context>(router as never, {
    clientInterceptors: [
      onError((error, { context }) => {
        if (error instanceof ORPCError) error.message = serverCopy(error.message, context.locale);
      }),
    ],
  });

  return async (request: IncomingMessage, response: ServerResponse) => {
    shortenAnswer(request, response);
    const headers = fromNodeHeaders(request.headers);
    const context = {
      caller: await callerOf(auth, request),
      childToken: headers.get(CHILD_TOKEN_HEADER),
      locale: serverCopyLocale(headers),
    };
    const { matched } = await handler.handle(request, response, { prefix: "/rpc", context });
    if (!matched) response.writeHead(404).end();
  };
}

export async function callerOf(auth: Auth, request: IncomingMessage): Promise<Caller | undefined> {
  const headers = fromNodeHeaders(request.headers);
  const user = await signedIn(auth, headers);
  if (!user) return undefined;
  const account = accountFor(user);
  // Links to itself go without https: this server wouldn't trust its own certificate.
  const isSecure = "encrypted" in request.socket;
  const origin = isSecure ? serverAddress() : `http://${headers.get("host")}`;
  const { sessionId } = user;
  const wanted = headers.get("x-tuvi-space-id");
  const space = wanted === null ? account.defaultSpace : account.spaces.get(wanted);
  // A space that is gone is refused like a session that is gone: the client tells them apart.
  return space && { account, space, sessionId, origin, childToken: null, signal: undefined };
}
