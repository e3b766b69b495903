/** One plugin: what it is, what is installed of it, and what can be done with that. */
import { useState } from "react";
import { accountQuery, rpcQuery } from "@/client/cache/queryCache";
import { openWebPage } from "@/client/openWebPage";
import { loadLastBotId } from "@/client/preferences/lastBot";
import { rpc } from "@/client/rpc/rpc";
import { together, useLoaded } from "@/client/screen/useLoaded";
import { useNamedAction } from "@/client/screen/useNamedAction";
import { useReturnToApp } from "@/client/screen/useReturnToApp";
import { useVisit } from "@/client/screen/useVisit";
import type { SpaceAvailability } from "@/contract/base/records";
import type { Connection } from "@/contract/integrations/connections";
import type { McpServer } from "@/contract/integrations/mcpServers";
import type { PluginPart } from "@/contract/integrations/pluginPreview";
import { t } from "@/i18n/translate";
import { isCatalogItemConnected } from "@/shared/apps/appCatalog";
import type { PluginParams } from "@/shared/plugins/pluginLinks";
import { useConnectApp } from "../integrations/useConnectApp";
import { findInstall, pluginView, withoutPart, withPart } from "./pluginView";

const CALLBACK_PATH = "/mcp/oauth/callback";

export type OpenPlugin = ReturnType<typeof usePlugin>;

/** What is installed, and the bot that can use it. */
function useInstalled() {
  const fallback = t("Could not load plugin");
  const installs = useLoaded(rpcQuery("capabilities/list"), fallback);
  const servers = useLoaded(rpcQuery("mcp/servers/list"), fallback);
  const { data: botId = "" } = useLoaded(accountQuery("last bot", loadLastBotId));
  const assignments = useLoaded({
    ...rpcQuery("mcp/assignments/list", { botId }),
    enabled: botId !== "",
  });
  return { installs, servers, botId, assignments };
}

/** The app of the catalogue to which the plugin adds skills. */
function useManagedApp({ managedConnectorId, managedSlug }: PluginParams) {
  const fallback = t("Could not load plugin");
  const enabled = Boolean(managedConnectorId && managedSlug);
  const catalog = useLoaded({ ...rpcQuery("connections/catalog", {}), enabled }, fallback);
  const accounts = useLoaded({ ...rpcQuery("connections/list"), enabled }, fallback);
  const app = catalog.data?.find(
    ({ connectorId, slug }) => connectorId === managedConnectorId && slug === managedSlug,
  );
  return { app, connections: accounts.data ?? NONE, reads: enabled && { catalog, accounts } };
}

const NONE: readonly Connection[] = [];

export function usePlugin(params: PluginParams, skillsOnly: boolean) {
  const { source } = params;
  const { installs, servers, botId, assignments } = useInstalled();
  const { app, connections, reads } = useManagedApp(params);
  const loaded = together({ installs, servers, ...reads });
  const { data: isLoaded, reload } = loaded;
  // An installed plugin keeps a copy of what was previewed.
  const isWanted = !!isLoaded && !findInstall(installs.data ?? [], [params.installedSource]);
  const preview = useLoaded(
    { ...rpcQuery("capabilities/pluginPreview", { source }), enabled: isWanted },
    t("Could not preview plugin"),
  );
  const previewError = isWanted ? preview.error : undefined;
  const reloadAll = () => Promise.all([reload(), isWanted && preview.reload()]);
  const view = pluginView(params, skillsOnly, {
    installs: installs.data ?? [],
    servers: servers.data ?? [],
    preview: preview.data,
  });
  useReturnToApp(() => {
    if (isLoaded) void reload();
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
          await reloadAll();
          throw failure;
        }
        await reload();
      },
      fallback,
    );
  const connection = useConnectApp({ connections, reload });
  return {
    ...view,
    botId,
    isInBot: ({ id }: McpServer) => !!assignments.data?.some(({ serverId }) => serverId === id),
    isLoading: !isLoaded && !loaded.error,
    isPreviewing: isWanted && !preview.data && !previewError,
    canRetry: Boolean(loaded.error || (previewError && !preview.data)),
    retry: () => {
      actions.setError(undefined);
      connection.clearError();
      void reloadAll();
    },
    error: actions.error ?? connection.error ?? loaded.error ?? previewError,
    isReady: !!isLoaded && view.info !== undefined,
    busy: connection.connecting ? "header" : actions.busy,
    showAvailability: (availability: SpaceAvailability) =>
      installs.show((held) =>
        held.map((each) => (each.id === view.install?.id ? { ...each, availability } : each)),
      ),
    app,
    isAppConnected: app !== undefined && isCatalogItemConnected(connections, app),
    connectApp: () => app && void connection.connect(app),
    add: (name: string, part: PluginPart, fallback: string) =>
      changeParts(name, withPart(view.parts, part), fallback),
    remove: (name: string, part: PluginPart, fallback: string) =>
      changeParts(name, withoutPart(view.parts, part), fallback),
    servers: view.servers,
    serverActions: useServerActions(actions, assignments.change),
  };
}

function useServerActions(
  { run }: Pick<ReturnType<typeof useNamedAction>, "run">,
  changeAssignments: (send: () => Promise<unknown>) => Promise<void>,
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
      },
      t("Could not sign in"),
    );
  const useInBot = ({ id: serverId }: McpServer, botId: string) =>
    run(
      serverId,
      () => changeAssignments(() => rpc("mcp/assignments/approve", { botId, serverId })),
      t("Could not enable tools"),
    );
  return { signIn, assign: useInBot, wantsNoSignIn: ({ id }: McpServer) => open.includes(id) };
}
