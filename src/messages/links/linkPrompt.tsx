/** Opens pressed links. Those that lead to a site that the reader doesn't trust ask first. */
import { createContext, type ReactNode, useContext, useMemo } from "react";
import { tellFailure } from "@/client/errors/alertFailure";
import { dialogs } from "@/platform/dialogs";
import { links } from "@/platform/links";
import { parseUrl } from "@/shared/links/parseUrl";
import { urlSite } from "@/shared/links/sites";
import { markdownLinkNeedsPrompt, sanitizeMarkdownUrl } from "./linkSafety";

export interface LinkPromptCopy {
  title: string;
  cancel: string;
  open: string;
  alwaysOpen: (site: string) => string;
}

interface LinkPrompt {
  copy: LinkPromptCopy;
  /** Links to the app's own server need no question. */
  appOrigin: string | null;
  trustedSites: readonly string[];
  trustSite?: (url: string) => Promise<void>;
}

const LinkPromptContext = createContext<LinkPrompt>({
  copy: {
    title: "Open external link?",
    cancel: "Cancel",
    open: "Open",
    alwaysOpen: (site) => `Always open ${site}`,
  },
  appOrigin: null,
  trustedSites: [],
});

type ProviderProps = Partial<LinkPrompt> & { children: ReactNode };

export function MarkdownLinkPromptProvider({ children, ...given }: ProviderProps) {
  const defaults = useContext(LinkPromptContext);
  const {
    copy = defaults.copy,
    appOrigin = defaults.appOrigin,
    trustedSites = defaults.trustedSites,
    trustSite,
  } = given;
  const prompt = useMemo(
    () => ({ copy, appOrigin, trustedSites, trustSite }),
    [copy, appOrigin, trustedSites, trustSite],
  );
  return <LinkPromptContext value={prompt}>{children}</LinkPromptContext>;
}

export function useMarkdownLinkOpener(): (url: string) => void {
  const prompt = useContext(LinkPromptContext);
  return useMemo(() => (url) => pressLink(url, prompt), [prompt]);
}

function pressLink(pressed: string, { copy, appOrigin, trustedSites, trustSite }: LinkPrompt) {
  const url = standardUrl(pressed);
  if (!url) return;
  const open = () => void openSafeLink(url.href);
  if (!markdownLinkNeedsPrompt(url.href, appOrigin, trustedSites)) return open();

  const site = trustSite && urlSite(url.href);
  const trust = {
    text: site ? copy.alwaysOpen(site) : "",
    onPress: () => {
      open();
      // The link is open already. A site that could not be stored stays one that asks.
      trustSite?.(url.href).catch(() => {});
    },
  };
  dialogs.alert(copy.title, `${url.host}\n\n${url.href}`, [
    { text: copy.cancel, style: "cancel" },
    ...(site ? [trust] : []),
    { text: copy.open, onPress: open },
  ]);
}

/**
 * The address that is judged, shown and opened is the same one: written otherwise, the browser
 * could read another host in it.
 */
function standardUrl(target: string): URL | undefined {
  const safe = sanitizeMarkdownUrl(target);
  return safe === undefined ? undefined : parseUrl(safe);
}

export async function openSafeLink(target: string): Promise<void> {
  const url = standardUrl(target);
  if (!url || !(await links.canOpen(url.href))) return;
  await links.open(url.href).catch(tellFailure);
}
