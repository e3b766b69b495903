/** A diagram that a bot wrote as text. Its code stands there until it is drawn, or when it can't be. */
import { useEffect, useMemo, useState, useSyncExternalStore } from "react";
import { Animated, StyleSheet, View } from "react-native";
import { currentApiBase, subscribeApiBase } from "@/client/server/apiBase";
import { useI18n } from "@/i18n/useI18n";
import { motion } from "@/platform/motion";
import { WebView } from "@/platform/webView";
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
const GLIDES_FOR_MS = 250;
const PADDING = 8;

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

  if (result?.type === "drawn") heights.set(source, result.height);
  const height = heights.get(source);
  const { room, noteCode } = useRoom(height);
  if (result?.type === "failed") return fallback;

  const hasRoom = height !== undefined;
  const fail = () => report({ type: "failed" });
  const drawn = result && {
    accessible: true,
    accessibilityRole: "image" as const,
    accessibilityLabel: t("Diagram"),
  };
  const colors = { borderColor: palette.border, backgroundColor: palette.background };
  return (
    <View>
      {!hasRoom && (
        <View onLayout={({ nativeEvent }) => noteCode(nativeEvent.layout.height)}>{fallback}</View>
      )}
      <View
        {...drawn}
        style={[styles.card, hasRoom ? colors : styles.hidden]}
        pointerEvents={result ? "auto" : "none"}
        aria-hidden={!result}
        importantForAccessibility={result ? "auto" : "no-hide-descendants"}
      >
        <Animated.View style={{ height: room }}>
          <WebView
            key={`${html}\n${script}`}
            source={{ html }}
            script={script}
            onMessage={({ text }) => report(parseDiagramMessage(text))}
            onError={fail}
            onRendererLost={fail}
          />
        </Animated.View>
      </View>
    </View>
  );
}

/** The diagram begins in the room that its code has, so that the text around it glides. */
function useRoom(height: number | undefined) {
  const [room] = useState(() => new Animated.Value(height ?? 1));
  useEffect(() => {
    if (height === undefined) return;
    const duration = motion.isReduced() ? 0 : GLIDES_FOR_MS;
    const glide = Animated.timing(room, { toValue: height, duration, useNativeDriver: false });
    glide.start();
    return () => glide.stop();
  }, [room, height]);
  return { room, noteCode: (codeHeight: number) => room.setValue(codeHeight - 2 * PADDING) };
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
    padding: PADDING,
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: 8,
    overflow: "hidden",
  },
  // As wide as it will be, so that it is measured as it will stand.
  hidden: {
    position: "absolute",
    top: 0,
    left: 0,
    right: 0,
    borderColor: "transparent",
    opacity: 0,
  },
});
