/**
 * The apps that can be connected, with the user's accounts. What the last visit saw shows at once,
 * also without a network.
 */
import { useEffect } from "react";
import {
  type IntegrationsSnapshot,
  isCatalogItem,
  readIntegrationsCache,
  writeIntegrationsCache,
} from "@/client/cache/integrationsCache";
import {
  type IntegrationsScope,
  integrationsCacheScope,
  isIntegrationsScopeCurrent,
  persistedIntegrationsCacheScope,
} from "@/client/cache/integrationsScope";
import { spaceScope } from "@/client/cache/queryCache";
import { rpc } from "@/client/rpc/rpc";
import { useLoaded } from "@/client/screen/useLoaded";
import type { Connection } from "@/contract/integrations/connections";
import { t } from "@/i18n/translate";
import { withAccount } from "./accounts";

/** The scope says to whose saved copy the apps belong. */
type Apps = IntegrationsSnapshot & { scope: IntegrationsScope };

const NONE: readonly Connection[] = [];

const fallback = () => t("Could not load integrations");

async function readApps(): Promise<Apps> {
  const scope = await integrationsCacheScope();
  const catalog = (await rpc("connections/catalog", {})).filter(isCatalogItem);
  const connections = await rpc("connections/list");
  if (!isIntegrationsScopeCurrent(scope)) throw new Error(fallback());
  return { scope, catalog, connections };
}

export function useApps() {
  const query = { queryKey: [...spaceScope(), "connections/apps"], queryFn: readApps };
  const { data, error, reload, show, showSaved } = useLoaded(query, fallback());
  useEffect(() => {
    persistedIntegrationsCacheScope().then((scope) => {
      const saved = scope && readIntegrationsCache(scope);
      if (saved) showSaved({ scope, ...saved });
    });
  }, [showSaved]);
  useEffect(() => {
    if (!data) return;
    const { scope, ...apps } = data;
    writeIntegrationsCache(scope, apps);
  }, [data]);
  const updateAccount = (account: Connection) => show((apps) => withAccount(apps, account));
  const { catalog, connections = NONE } = data ?? {};
  return { catalog, connections, error, reload, updateAccount };
}
