/** The tool servers of the space, with their sign-in, and the other tools that were added. */
import { useRef } from "react";
import { rpcQuery } from "@/client/cache/queryCache";
import { openWebPage } from "@/client/openWebPage";
import { rpc } from "@/client/rpc/rpc";
import { useLoaded } from "@/client/screen/useLoaded";
import { useNamedAction } from "@/client/screen/useNamedAction";
import { useReturnToApp } from "@/client/screen/useReturnToApp";
import { useVisit } from "@/client/screen/useVisit";
import { useI18n } from "@/i18n/useI18n";
import { savedServers } from "./toolServers";

export type ToolServers = ReturnType<typeof useToolServers>;

export function useToolServers() {
  const { t } = useI18n();
  const visit = useVisit();
  const servers = useLoaded(rpcQuery("mcp/servers/list"), t("Could not load MCP servers"));
  const installs = useLoaded(rpcQuery("capabilities/list"));
  const signIns = useNamedAction();
  const removals = useNamedAction();
  const isInBrowser = useRef(false);

  const reload = () => {
    void servers.reload();
    void installs.reload();
  };
  useReturnToApp(() => {
    if (isInBrowser.current) reload();
    isInBrowser.current = false;
  });
  const authorizeMcp = (serverId: string) =>
    signIns.run(
      serverId,
      async () => {
        const isHere = visit();
        const begun = await rpc("mcp/oauth/begin", { serverId });
        if (!isHere() || begun.status !== "authorization_required") return;
        isInBrowser.current = true;
        await openWebPage(begun.authorizationUrl);
      },
      t("Could not start MCP OAuth"),
    );
  const removeSource = (id: string) =>
    removals.run(
      id,
      async () => {
        await rpc("capabilities/remove", { id });
        installs.show((all) => all.filter((install) => install.id !== id));
      },
      t("Could not remove source"),
    );
  return {
    servers: servers.data ?? [],
    saved: savedServers(servers.data ?? []),
    installs: installs.data,
    error: removals.error ?? signIns.error ?? servers.error,
    clearError: () => {
      removals.setError(undefined);
      signIns.setError(undefined);
    },
    reload,
    signingIn: signIns.busy,
    authorizeMcp,
    removing: removals.busy,
    removeSource,
  };
}
