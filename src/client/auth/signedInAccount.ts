import { queryClient, rpcQuery } from "../cache/queryCache";
import { rpc } from "../rpc/rpc";

/**
 * Who is signed in. Mostly some screen has asked for it already. One that asks anew at this moment ends
 * the question that was waited for.
 */
export const signedInAccount = () =>
  queryClient.ensureQueryData(rpcQuery("me")).catch(() => rpc("me"));
