import type { pageAddress as PageAddress } from "./pageAddress";

export const pageAddress: typeof PageAddress = () => globalThis.location?.origin ?? "";
