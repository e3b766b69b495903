/** Accounts of outside apps that the user has connected, and the apps that can be. */
import { z } from "zod";
import { Id } from "../base/records";

export const ConnectionSchema = z.object({
  id: Id,
  /** The platform that holds the account. */
  connectorId: z.string(),
  /** The app: the `slug` of its catalog item. */
  provider: z.string(),
  displayName: z.string(),
  status: z.enum(["pending", "connected", "revoked", "error"]),
  capabilities: z.array(z.string()),
  createdAt: z.string(),
});
export type Connection = z.infer<typeof ConnectionSchema>;

export const ConnectionCatalogItemSchema = z.object({
  connectorId: z.string(),
  slug: z.string(),
  name: z.string(),
  logo: z.string().nullable(),
  connected: z.boolean(),
  noAuth: z.boolean(),
});
export type ConnectionCatalogItem = z.infer<typeof ConnectionCatalogItemSchema>;
