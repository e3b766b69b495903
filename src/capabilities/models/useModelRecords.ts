/** The user, the catalogue and the connections, as all screens about models share them. */
import { rpcQuery } from "@/client/cache/queryCache";
import { together, useLoaded } from "@/client/screen/useLoaded";
import { useHostedService } from "@/client/server/hostedService";
import type { ModelCatalogEntry, ModelCredential } from "@/contract/models/records";
import { t } from "@/i18n/translate";
import { ACCOUNT_SETTINGS, type SettingsTarget } from "../settingsTarget";

/** Always the same lists: what is derived from them stays, too. */
const NO_MODELS: readonly ModelCatalogEntry[] = [];
const NO_CONNECTIONS: readonly ModelCredential[] = [];

export type ModelRecords = ReturnType<typeof useModelRecords>;

export function useModelRecords(target: SettingsTarget = ACCOUNT_SETTINGS) {
  const spaceId = target.scope === "space" ? target.spaceId : undefined;
  const fallback = t("Could not load model settings");
  const me = useLoaded(rpcQuery("me", undefined, spaceId), fallback);
  // The hosted service brings its own models, and offers none to choose.
  const enabled = !useHostedService();
  const catalog = useLoaded({ ...rpcQuery("models/list", undefined, spaceId), enabled }, fallback);
  const connections = useLoaded(
    { ...rpcQuery("models/credentials", undefined, spaceId), enabled },
    fallback,
  );
  return {
    /** What the page shows until all three are there. */
    loaded: together({ me, catalog, connections }),
    me: me.data,
    catalog: catalog.data ?? NO_MODELS,
    connections: connections.data ?? NO_CONNECTIONS,
    showConnections: connections.show,
    /** After it has been disconnected. */
    forgetConnection: (id: string) =>
      connections.show((held) => held.filter((each) => each.id !== id)),
  };
}
