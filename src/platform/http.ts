import { requireOptionalNativeModule } from "expo";
import { fetch } from "expo/fetch";
import { keepAbortReasons } from "./abortReasons";
import { type Fetch, transport } from "./transport";

/** The one way to the network. Bodies are streamed; see `transport` for how requests fail. */
export type Http = {
  fetch: Fetch;
  /** Forgets stored replies. Does nothing where the app was built without its cache module. */
  clearCache: () => void;
};

keepAbortReasons(AbortController);

const networkCache = requireOptionalNativeModule<{ clear: () => void }>("TuviNetworkCache");

export const http: Http = {
  fetch: transport(fetch as unknown as Fetch),
  clearCache: () => networkCache?.clear(),
};
