/** Gives the contents of chats what they need from the rest of the app. */
import { lazy, type ReactNode, Suspense, useEffect, useMemo, useSyncExternalStore } from "react";
import {
  loadTrustedLinkSites,
  trustLinkSite,
  useTrustedLinkSites,
} from "@/client/cache/trustedLinkSites";
import { loadLinkFavicon } from "@/client/loadLinkFavicon";
import { currentApiBase, subscribeApiBase } from "@/client/server/apiBase";
import {
  currentReadySessionGeneration,
  subscribeSessionGeneration,
} from "@/client/session/sessionGeneration";
import { useI18n } from "@/i18n/useI18n";
import { MarkdownLinkPromptProvider } from "@/messages/links/linkPrompt";
import { CodeCopyButton } from "@/messages/markdown/CodeCopyButton";
import {
  CodeCopyButtonContext,
  type DiagramProps,
  LinkFaviconsContext,
  MermaidDiagramContext,
  RemoteImagesContext,
} from "@/messages/markdown/contexts";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { useMobileTokens } from "@/ui/theme/useTheme";

export function LinkGlobe({ color }: { color: string | undefined }) {
  const { mutedForeground } = useMobileTokens();
  return <NativeSymbol android="globe-outline" size={16} color={color ?? mutedForeground} />;
}

const LoadedDiagram = lazy(async () => {
  const { MermaidDiagram } = await import("@/messages/diagrams/MermaidDiagram");
  return { default: MermaidDiagram };
});

/** The web view that draws diagrams is loaded with the first one. */
const Diagram = (props: DiagramProps) => (
  <Suspense fallback={props.fallback}>
    <LoadedDiagram {...props} />
  </Suspense>
);

interface ProvidersProps {
  loadRemoteImages: boolean;
  children: ReactNode;
}

export function ChatContentProviders({ loadRemoteImages, children }: ProvidersProps) {
  const { locale, t } = useI18n();
  const apiBase = useSyncExternalStore(subscribeApiBase, currentApiBase);
  const session = useSyncExternalStore(subscribeSessionGeneration, currentReadySessionGeneration);
  const trustedSites = useTrustedLinkSites();

  // Another server or session trusts other sites.
  useEffect(() => {
    loadTrustedLinkSites().catch(() => {});
  }, [apiBase, session]);

  const copy = useMemo(
    () => ({
      title: t("Open external link?"),
      cancel: t("Cancel"),
      open: t("Open"),
      alwaysOpen: (site: string) => t("Always open {site}", { site }),
    }),
    [t, locale],
  );
  const favicons = useMemo(
    () => ({
      endpoint: apiBase,
      load: (origin: string) => loadLinkFavicon(origin, apiBase),
      globe: (color: string | undefined) => <LinkGlobe color={color} />,
    }),
    [apiBase],
  );
  return (
    <MarkdownLinkPromptProvider
      copy={copy}
      appOrigin={apiBase}
      trustedSites={trustedSites}
      trustSite={trustLinkSite}
    >
      <RemoteImagesContext value={loadRemoteImages}>
        <LinkFaviconsContext value={favicons}>
          <CodeCopyButtonContext value={CodeCopyButton}>
            <MermaidDiagramContext value={Diagram}>{children}</MermaidDiagramContext>
          </CodeCopyButtonContext>
        </LinkFaviconsContext>
      </RemoteImagesContext>
    </MarkdownLinkPromptProvider>
  );
}
