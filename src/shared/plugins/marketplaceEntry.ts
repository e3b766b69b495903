/*
 * Takes the type of an entry from the reply of the catalog procedure and pairs it with a check at
 * run time. A field added to the contract does not compile until it is checked here.
 */
import type { ProcedureReply } from "@/contract/procedures/types";
import { countFrom, isFlag, isText, listOf, orNull, recordOf } from "../records/recordOf";

export type MarketplaceEntry = ProcedureReply<"marketplace/catalog">["entries"][number];

/** Registries are written by others. */
export const isMarketplaceEntry = recordOf<MarketplaceEntry>({
  id: isText,
  name: isText,
  displayName: isText,
  description: isText,
  keywords: listOf(isText),
  category: orNull(isText),
  logo: orNull(isText),
  homepage: orNull(isText),
  domains: listOf(isText),
  registry: isText,
  source: isText,
  installedSource: isText,
  hasConnector: isFlag,
  skillCount: countFrom(0),
});
