import type { IntegrationsSnapshot } from "@/client/cache/integrationsCache";
import type { Connection } from "@/contract/integrations/connections";
import { isAccountOf } from "@/shared/apps/appCatalog";

/** Puts an account in as it is now, and tells its app whether it still has one that works. */
export function withAccount<Apps extends IntegrationsSnapshot>(
  apps: Apps,
  account: Connection,
): Apps {
  const isKnown = apps.connections.some(({ id }) => id === account.id);
  const connections = isKnown
    ? apps.connections.map((each) => (each.id === account.id ? account : each))
    : [...apps.connections, account];
  const catalog = apps.catalog.map((app) => {
    if (!isAccountOf(app, account)) return app;
    const connected = connections.some(
      (each) => isAccountOf(app, each) && each.status === "connected",
    );
    return { ...app, connected };
  });
  return { ...apps, catalog, connections };
}
