import { useSyncExternalStore } from "react";
import type { Store } from "@/shared/state/store";

/** The store's value; the component is drawn again when it changes. */
export function useStore<T>({ subscribe, get }: Pick<Store<T>, "subscribe" | "get">): T {
  return useSyncExternalStore(subscribe, get, get);
}
