import type { ProcedureReply } from "@/contract/procedures/types";

export type MarketplaceEntry = ProcedureReply<"marketplace/catalog">["entries"][number];
