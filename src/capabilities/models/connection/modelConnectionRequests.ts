/** Requests to connect a provider, or to change a connection. */
import type { Href } from "expo-router";
import type { ModelRoleChoice } from "@/contract/models/roles";
import type { SettingsTarget } from "../../settingsTarget";
import { createRequestRegistry } from "../requestRegistry";

export interface ModelConnectionRequest {
  provider: string;
  /** Proposed as the server's address. */
  baseUrl?: string | undefined;
  /** Null makes a new connection. */
  credentialId: string | null;
  /** The new connection's model does the main work from then on. */
  makeDefault: boolean;
  target: SettingsTarget;
  /** Gives the screen that follows, if not the one before. */
  onConnected?: (made: ModelRoleChoice) => Promise<Href | undefined>;
}

export const {
  open: openModelConnection,
  get: modelConnectionRequest,
  close: closeModelConnection,
} = createRequestRegistry<ModelConnectionRequest>();

export const modelConnectionRoute = (requestId: string): Href => ({
  pathname: "/model-connection",
  params: { requestId },
});
