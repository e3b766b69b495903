import { queryClient, rpcQuery } from "../cache/queryCache";

/** Who is signed in. Mostly some screen has asked for it already. */
export const signedInAccount = () => queryClient.ensureQueryData(rpcQuery("me"));
