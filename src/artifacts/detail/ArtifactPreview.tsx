import { memo, type ReactNode, useState } from "react";
import { Image, Pressable, ScrollView, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useI18n } from "@/i18n/useI18n";
import { ChatMarkdown } from "@/messages/markdown/ChatMarkdown";
import { WebView } from "@/platform/webView";
import { SANDBOXED_ARTIFACT_CSP, withSandboxedArtifactCsp } from "@/shared/attachments/pagePolicy";
import { useMobileTokens, useResolvedAppearance } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import type { Preview } from "./useArtifact";

interface Props {
  preview: Preview;
  /** Stands above the preview, and scrolls with a text. */
  header: ReactNode;
  name: string;
  /** Shows an image over the whole screen, where its chat is known. */
  onOpenImage: (() => void) | undefined;
}

export function ArtifactPreview({ preview, header, name, onOpenImage }: Props) {
  const { t } = useI18n();
  const { bottom } = useSafeAreaInsets();
  if (preview.kind === "markdown") return <MarkdownPreview text={preview.text} header={header} />;
  return (
    <View style={[styles.fixed, { paddingBottom: bottom + 16 }]}>
      {header}
      {preview.kind === "html" && <SandboxedHtmlPreview html={preview.text} />}
      {preview.kind === "image" && (
        <Picture key={preview.uri} uri={preview.uri} name={name} onOpen={onOpenImage} />
      )}
      {preview.kind === "unsupported" && <Instead text={t("No preview for this file type.")} />}
    </View>
  );
}

/** Whatever the page tries, it stays by itself. It brings its own colours, made for white paper. */
const SandboxedHtmlPreview = memo(function SandboxedHtmlPreview({ html }: { html: string }) {
  const source = { html: withSandboxedArtifactCsp(html), policy: SANDBOXED_ARTIFACT_CSP };
  return (
    <View style={[styles.card, styles.paper]}>
      <WebView source={source} />
    </View>
  );
});

function MarkdownPreview({ text, header }: { text: string; header: ReactNode }) {
  const { bottom } = useSafeAreaInsets();
  const tokens = useMobileTokens();
  const colorScheme = useResolvedAppearance();
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={[styles.text, { paddingBottom: bottom + 24 }]}
    >
      {header}
      <ChatMarkdown palette={tokens} colorScheme={colorScheme}>
        {text}
      </ChatMarkdown>
    </ScrollView>
  );
}

interface PictureProps {
  uri: string;
  name: string;
  onOpen: (() => void) | undefined;
}

function Picture({ uri, name, onOpen }: PictureProps) {
  const { t } = useI18n();
  const { card } = useMobileTokens();
  const [isBroken, setIsBroken] = useState(false);
  if (isBroken) return <Instead text={t("Could not load image")} />;
  return (
    <Pressable
      accessibilityRole="imagebutton"
      accessibilityLabel={name}
      disabled={!onOpen}
      onPress={onOpen}
      style={[styles.card, { backgroundColor: card }]}
    >
      <Image
        source={{ uri }}
        resizeMode="contain"
        onError={() => setIsBroken(true)}
        style={styles.image}
      />
    </Pressable>
  );
}

function Instead({ text }: { text: string }) {
  const { mutedForeground } = useMobileTokens();
  return (
    <View style={styles.centred}>
      <Text style={[typeScale.secondary, styles.instead, { color: mutedForeground }]}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  fixed: { flex: 1, padding: 16, gap: 12 },
  card: { flex: 1, borderRadius: 16, overflow: "hidden" },
  paper: { backgroundColor: "#FFFFFF" },
  image: { flex: 1 },
  text: { width: "100%", maxWidth: 760, alignSelf: "center", padding: 16, gap: 12 },
  centred: { flex: 1, alignItems: "center", justifyContent: "center" },
  instead: { textAlign: "center" },
});
