import { queryClient, rpcQuery } from "../cache/queryCache";
import { rpc } from "../rpc/rpc";

/**
 * Who is signed in. Mostly some screen has loaded that. One that loads it anew at this moment
 * aborts the request that was waited for.
 */
export const signedInAccount = () =>
  queryClient.ensureQueryData(rpcQuery("me")).catch(() => rpc("me"));
