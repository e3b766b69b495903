/** A diagram that a bot wrote as text. Its code stands there until it is drawn, or when it can't be. */
import { useEffect, useMemo, useState, useSyncExternalStore } from "react";
import { StyleSheet, View } from "react-native";
import { currentApiBase, subscribeApiBase } from "@/client/server/apiBase";
import { useI18n } from "@/i18n/useI18n";
import { WebView } from "@/platform/webView";
import { GentleHeight } from "@/ui/layout/GentleHeight";
import { chatMermaidConfig } from "../links/diagramFence";
import type { DiagramProps } from "../markdown/contexts";
import {
  type DiagramMessage,
  diagramBootScript,
  diagramDocument,
  diagramScriptUrl,
  parseDiagramMessage,
} from "./diagramPage";

const DIAGRAM_TIMEOUT_MS = 20_000;

/** Known heights, so that a row which comes back into view is as high as before. */
const heights = new Map<string, number>();

export function MermaidDiagram({ source, palette, colorScheme, fallback }: DiagramProps) {
  const { t } = useI18n();
  const apiBase = useSyncExternalStore(subscribeApiBase, currentApiBase);
  const html = useMemo(() => diagramDocument(diagramScriptUrl(apiBase)), [apiBase]);
  const script = useMemo(() => {
    const configuration = chatMermaidConfig(palette, colorScheme, { surface: palette.background });
    return diagramBootScript(source, configuration);
  }, [source, palette, colorScheme]);
  const { result, report } = useResult(`${html}\n${script}`);

  if (result?.type === "failed") return fallback;
  if (result) heights.set(source, result.height);
  const height = heights.get(source);
  const hasRoom = height !== undefined;
  const fail = () => report({ type: "failed" });
  const drawn = result && {
    accessible: true,
    accessibilityRole: "image" as const,
    accessibilityLabel: t("Diagram"),
  };
  const colors = { borderColor: palette.border, backgroundColor: palette.background };
  return (
    <GentleHeight>
      {!hasRoom && fallback}
      <View
        {...drawn}
        style={[styles.card, hasRoom ? colors : styles.hidden]}
        pointerEvents={result ? "auto" : "none"}
        aria-hidden={!result}
        importantForAccessibility={result ? "auto" : "no-hide-descendants"}
      >
        <View style={{ height: height ?? 1 }}>
          <WebView
            key={`${html}\n${script}`}
            source={{ html }}
            script={script}
            onMessage={({ text }) => report(parseDiagramMessage(text))}
            onError={fail}
            onRendererLost={fail}
          />
        </View>
      </View>
    </GentleHeight>
  );
}

/** What the page has told last. It counts for that page only. */
function useResult(page: string) {
  const [told, setTold] = useState<{ page: string; message: DiagramMessage }>();
  const report = (message: DiagramMessage | undefined) => message && setTold({ page, message });
  useEffect(() => {
    const giveUp = () =>
      setTold((last) => (last?.page === page ? last : { page, message: { type: "failed" } }));
    const timer = setTimeout(giveUp, DIAGRAM_TIMEOUT_MS);
    return () => clearTimeout(timer);
  }, [page]);
  return { result: told?.page === page ? told.message : undefined, report };
}

const styles = StyleSheet.create({
  card: {
    padding: 8,
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: 8,
    overflow: "hidden",
  },
  // The unseen diagram is as wide as it will be, so that it is measured as it will stand.
  hidden: {
    position: "absolute",
    top: 0,
    left: 0,
    right: 0,
    borderColor: "transparent",
    opacity: 0,
  },
});
