/** The sites whose links open without a question. The list belongs to the account. */
import { useQuery } from "@tanstack/react-query";
import { rpc } from "../rpc/rpc";
import { loadSessionToken } from "../session/sessionToken";
import { accountRpcQuery, fetchFresh, queryClient, writeSaved } from "./queryCache";

export const trustedLinkSitesRead = () => accountRpcQuery("trustedLinkSites/list");

const NONE: readonly string[] = [];

export function useTrustedLinkSites(): readonly string[] {
  return useQuery({ ...trustedLinkSitesRead(), enabled: false }, queryClient).data ?? NONE;
}

export async function loadTrustedLinkSites(): Promise<void> {
  if (await loadSessionToken())
    await fetchFresh(queryClient, trustedLinkSitesRead(), { reuse: true });
}

export async function trustLinkSite(url: string): Promise<void> {
  const sites = trustedLinkSitesRead();
  const { site } = await rpc("trustedLinkSites/trust", { url });
  const known = queryClient.getQueryData(sites.queryKey) !== undefined;
  await writeSaved<string[]>(queryClient, sites.queryKey, (list = []) =>
    list.includes(site) ? list : [...list, site].sort(),
  );
  if (!known) fetchFresh(queryClient, sites).catch(() => {});
}

export async function removeTrustedLinkSite(site: string): Promise<void> {
  const { queryKey } = trustedLinkSitesRead();
  await rpc("trustedLinkSites/remove", { site });
  await writeSaved<string[]>(queryClient, queryKey, (list = []) =>
    list.filter((each) => each !== site),
  );
}
