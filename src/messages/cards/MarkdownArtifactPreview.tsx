/** Shows a Markdown file of a chat inside the app. */

import { type ReactNode, useEffect, useState } from "react";
import {
  ActivityIndicator,
  Modal,
  Pressable,
  ScrollView,
  StyleSheet,
  Text,
  View,
} from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { errorText } from "@/client/errors/errorText";
import { readMobileArtifactText } from "@/client/files/artifactCache";
import type { ThreadTarget } from "@/client/thread/threadTarget";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { ErrorText } from "@/ui/controls/ErrorText";
import { NativeSymbol, type SymbolProps } from "@/ui/controls/NativeSymbol";
import { useMobileTokens, useResolvedAppearance } from "@/ui/theme/useTheme";
import { fontWeight } from "@/ui/tokens/tokens";
import { shareArtifact } from "../bubble/openArtifact";
import { ChatMarkdown } from "../markdown/ChatMarkdown";
import type { MessageFile } from "../types";

interface PreviewProps {
  threadTarget: ThreadTarget;
  file: MessageFile;
  onClose: () => void;
}

export function MarkdownArtifactPreview(props: PreviewProps) {
  const { threadTarget, file, onClose } = props;
  const { artifactId, name, mimeType } = file;
  useI18n();
  const { background, foreground, border } = useMobileTokens();
  const insets = useSafeAreaInsets();
  const share = () =>
    shareArtifact({ target: threadTarget, artifactId, name, mimeType }, t("Could not share file"));
  const { top: paddingTop, left: paddingLeft, right: paddingRight } = insets;
  const page = { backgroundColor: background, paddingTop, paddingLeft, paddingRight };
  return (
    <Modal animationType="fade" onRequestClose={onClose}>
      <View accessibilityViewIsModal style={[styles.page, page]}>
        <View style={[styles.header, { borderColor: border }]}>
          <Text numberOfLines={1} style={[styles.name, { color: foreground }]}>
            {name}
          </Text>
          <RoundButton
            label={t("Share {name}", { name })}
            icon="share-social-outline"
            onPress={() => void share()}
          />
          <RoundButton label={t("Close preview")} icon="close" onPress={onClose} />
        </View>
        <ScrollView
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={[styles.content, { paddingBottom: insets.bottom + 28 }]}
        >
          <Contents {...props} />
        </ScrollView>
      </View>
    </Modal>
  );
}

function Contents({ threadTarget, file }: PreviewProps): ReactNode {
  const tokens = useMobileTokens();
  const colorScheme = useResolvedAppearance();
  const { text, error } = useFileText(threadTarget, file);
  const { card, destructive, mutedForeground } = tokens;
  if (error !== undefined) {
    return (
      <View style={[styles.failure, { backgroundColor: card, borderColor: destructive }]}>
        <ErrorText flush>{error}</ErrorText>
      </View>
    );
  }
  if (text === undefined) {
    return <ActivityIndicator accessibilityLabel={t("Loading preview…")} color={mutedForeground} />;
  }
  return (
    <ChatMarkdown palette={tokens} colorScheme={colorScheme}>
      {text}
    </ChatMarkdown>
  );
}

function useFileText(threadTarget: ThreadTarget, { artifactId, mimeType }: MessageFile) {
  const [loaded, setLoaded] = useState<{ text?: string; error?: string }>({});
  const target = JSON.stringify(threadTarget);
  useEffect(() => {
    let isWanted = true;
    setLoaded({});
    readMobileArtifactText(JSON.parse(target), artifactId, mimeType).then(
      (text) => isWanted && setLoaded({ text }),
      (error) => isWanted && setLoaded({ error: errorText(error, t("Could not load this file.")) }),
    );
    return () => {
      isWanted = false;
    };
  }, [target, artifactId, mimeType]);
  return loaded;
}

interface ButtonProps {
  label: string;
  icon: SymbolProps["android"];
  onPress: () => void;
}

function RoundButton({ label, icon, onPress }: ButtonProps) {
  const { foreground } = useMobileTokens();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={onPress}
      style={styles.button}
    >
      <NativeSymbol android={icon} size={20} color={foreground} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  header: {
    height: 54,
    flexDirection: "row",
    alignItems: "center",
    paddingStart: 24,
    paddingEnd: 8,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  name: { flex: 1, fontSize: 15, fontWeight: fontWeight.medium },
  button: { width: 44, height: 44, alignItems: "center", justifyContent: "center" },
  content: {
    width: "100%",
    maxWidth: 768,
    alignSelf: "center",
    paddingHorizontal: 24,
    paddingTop: 28,
  },
  failure: { borderWidth: 1, borderRadius: 14, padding: 14 },
});
