import { rpcQuery, seldomChanged } from "@/client/cache/queryCache";
import { useLoaded } from "@/client/screen/useLoaded";

export interface OwnSpace {
  id: string;
  name: string;
}

const NONE: readonly OwnSpace[] = [];

/** Empty until they are known. */
export const useOwnSpaces = (): readonly OwnSpace[] =>
  useLoaded({ ...rpcQuery("spaces/list"), ...seldomChanged }).data?.spaces ?? NONE;
