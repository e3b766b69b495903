import { rpcQuery, seldomChanged } from "@/client/cache/queryCache";
import { useLoaded } from "@/client/screen/useLoaded";

export interface OwnSpace {
  id: string;
  name: string;
}

const NONE: readonly OwnSpace[] = [];

/** Empty until the spaces are known. */
export const useOwnSpaces = (): readonly OwnSpace[] =>
  useLoaded({ ...rpcQuery("spaces/list"), ...seldomChanged }).data?.spaces ?? NONE;
