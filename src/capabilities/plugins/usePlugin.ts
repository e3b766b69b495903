/** One plugin: what it is, what is installed of it, and what can be done with that. */
import { useState } from "react";
import { openWebPage } from "@/client/openWebPage";
import { loadLastBotId } from "@/client/preferences/lastBot";
import { rpc } from "@/client/rpc/rpc";
import { useLoaded } from "@/client/useLoaded";
import { useNamedAction } from "@/client/useNamedAction";
import { useReturnToApp } from "@/client/useReturnToApp";
import { useVisit } from "@/client/useVisit";
import type { McpServer } from "@/contract/integrations/mcpServers";
import type { PluginPart } from "@/contract/integrations/pluginPreview";
import { t } from "@/i18n/translate";
import { catalogItemKey, isCatalogItemConnected } from "@/shared/apps/appCatalog";
import type { PluginParams } from "@/shared/plugins/pluginLinks";
import { useConnectApp } from "../integrations/useConnectApp";
import { findInstall, pluginView, withoutPart, withPart } from "./pluginView";

const CALLBACK_PATH = "/mcp/oauth/callback";

async function readManagedApp({ managedConnectorId, managedSlug }: PluginParams) {
  if (!managedConnectorId || !managedSlug) return { app: undefined, connections: [] };
  const [catalog, connections] = await Promise.all([
    rpc("connections/catalog", {}),
    rpc("connections/list"),
  ]);
  const key = catalogItemKey({ connectorId: managedConnectorId, slug: managedSlug });
  return { app: catalog.find((item) => catalogItemKey(item) === key), connections };
}

async function readPlugin(params: PluginParams) {
  const [installs, servers, botId, managed] = await Promise.all([
    rpc("capabilities/list"),
    rpc("mcp/servers/list"),
    loadLastBotId(),
    readManagedApp(params),
  ]);
  const assignments = botId ? await rpc("mcp/assignments/list", { botId }).catch(() => []) : [];
  const assigned = assignments.map(({ serverId }) => serverId);
  return { installs, servers, botId, assigned, ...managed };
}

export type OpenPlugin = ReturnType<typeof usePlugin>;

export function usePlugin(params: PluginParams, skillsOnly: boolean) {
  const { source } = params;
  const loaded = useLoaded(() => readPlugin(params), t("Could not load plugin"));
  const { data, reload } = loaded;
  const isInstalled = data && findInstall(data.installs, [params.installedSource]) !== undefined;
  // An installed plugin keeps a copy of what was previewed.
  const isWanted = isInstalled === false;
  const preview = useLoaded(
    async () => (isWanted ? rpc("capabilities/pluginPreview", { source }) : null),
    t("Could not preview plugin"),
    `${isWanted} ${source}`,
  );
  const view = pluginView(params, skillsOnly, {
    installs: data?.installs ?? [],
    servers: data?.servers ?? [],
    preview: preview.data ?? undefined,
  });
  useReturnToApp(() => {
    if (data) void reload();
  });

  const actions = useNamedAction();
  const setParts = async (parts: PluginPart[]) => {
    if (view.install) {
      await rpc("capabilities/pluginParts", { id: view.install.id, parts });
    } else if (preview.data) {
      const { name, pinnedSource, digest } = preview.data;
      const pinned = { source: pinnedSource ?? source, pluginDigest: digest };
      const install = { kind: "plugin" as const, name, config: {}, pluginParts: parts };
      await rpc("capabilities/install", { ...install, ...pinned });
    }
  };
  /** A failed change may have been made all the same, or its source is another one by now. */
  const changeParts = (name: string, parts: PluginPart[], fallback: string) =>
    actions.run(
      name,
      async () => {
        try {
          await setParts(parts);
        } catch (failure) {
          await Promise.all([reload(), preview.reload()]);
          throw failure;
        }
        await reload();
      },
      fallback,
    );
  const connections = data?.connections ?? [];
  const app = data?.app;
  const connection = useConnectApp({ connections, reload });
  return {
    ...view,
    data,
    isLoading: !data && !loaded.error,
    isPreviewing: isWanted && !preview.data && !preview.error,
    canRetry: Boolean(loaded.error || (isWanted && preview.error && !preview.data)),
    retry: () => {
      actions.setError(undefined);
      connection.clearError();
      void reload();
      void preview.reload();
    },
    error: actions.error ?? connection.error ?? loaded.error ?? preview.error,
    isReady: data !== undefined && view.info !== undefined,
    busy: connection.connecting ? "header" : actions.busy,
    reload,
    app,
    isAppConnected: app !== undefined && isCatalogItemConnected(connections, app),
    connectApp: () => app && void connection.connect(app),
    add: (name: string, part: PluginPart, fallback: string) =>
      changeParts(name, withPart(view.parts, part), fallback),
    remove: (name: string, part: PluginPart, fallback: string) =>
      changeParts(name, withoutPart(view.parts, part), fallback),
    servers: view.servers,
    serverActions: useServerActions(actions, reload),
  };
}

function useServerActions(
  { run }: Pick<ReturnType<typeof useNamedAction>, "run">,
  reload: () => Promise<void>,
) {
  const visit = useVisit();
  /** Servers that answered that they want no sign-in. */
  const [open, setOpen] = useState<readonly string[]>([]);
  const signIn = ({ id }: McpServer) =>
    run(
      id,
      async () => {
        const isHere = visit();
        const { webUrl } = await rpc("integrationSetup/get");
        const redirectUri = new URL(CALLBACK_PATH, webUrl).href;
        const begun = await rpc("mcp/oauth/begin", { serverId: id, redirectUri });
        if (!isHere()) return;
        if (begun.status === "authorization_required") return openWebPage(begun.authorizationUrl);
        if (begun.status === "authorization_not_requested") setOpen((ids) => [...ids, id]);
        await reload();
      },
      t("Could not sign in"),
    );
  const useInBot = ({ id: serverId }: McpServer, botId: string) =>
    run(
      serverId,
      async () => {
        await rpc("mcp/assignments/approve", { botId, serverId });
        await reload();
      },
      t("Could not enable tools"),
    );
  return { signIn, assign: useInBot, wantsNoSignIn: ({ id }: McpServer) => open.includes(id) };
}
