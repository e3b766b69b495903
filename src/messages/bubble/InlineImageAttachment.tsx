/** An attached image as part of the message, as large as the window allows. */
import { Image } from "expo-image";
import { useEffect, useState } from "react";
import { ActivityIndicator, Pressable, StyleSheet, Text, useWindowDimensions } from "react-native";
import { imageArtifactPreview } from "@/client/files/artifactCache";
import type { ThreadTarget } from "@/client/files/artifactRequests";
import { fitImageSize, type Size } from "@/client/files/inlineImages";
import { useI18n } from "@/i18n/useI18n";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import type { MessageActionProps } from "../row/messageActions";

interface InlineImageProps {
  target: ThreadTarget;
  artifactId: string;
  name: string;
  mimeType: string;
  onOpen: () => void;
  actionProps?: MessageActionProps | undefined;
}

type Preview = "loading" | "error" | { uri: string; size: Size };

const MAX_HEIGHT = 360;

export function InlineImageAttachment(props: InlineImageProps) {
  const { name, onOpen, actionProps } = props;
  const { t } = useI18n();
  const { muted, foreground, mutedForeground } = useMobileTokens();
  const { width } = useWindowDimensions();
  const preview = usePreview(props);
  const box = { maxWidth: Math.min(Math.round(0.68 * width), 400), backgroundColor: muted };
  if (typeof preview === "string") {
    return (
      <Pressable
        {...actionProps}
        onPress={preview === "error" ? onOpen : undefined}
        style={[styles.placeholder, box]}
      >
        <Text numberOfLines={1} style={[typeScale.secondary, { color: foreground }]}>
          🖼 {name}
        </Text>
        {preview === "loading" ? (
          <ActivityIndicator color={mutedForeground} accessibilityLabel={t("Loading image…")} />
        ) : (
          <Text style={[typeScale.footnote, { color: mutedForeground }]}>{t("Tap to open")}</Text>
        )}
      </Pressable>
    );
  }
  const size = fitImageSize(preview.size, box.maxWidth, MAX_HEIGHT);
  return (
    <Pressable
      accessibilityRole="imagebutton"
      accessibilityLabel={t("Open image {name}", { name })}
      {...actionProps}
      onPress={onOpen}
    >
      <Image source={preview.uri} style={[size, styles.image, { backgroundColor: muted }]} />
    </Pressable>
  );
}

function usePreview({ target, artifactId, mimeType }: InlineImageProps): Preview {
  const [preview, setPreview] = useState<Preview>("loading");
  const targetKey = JSON.stringify(target);
  useEffect(() => {
    let isCurrent = true;
    setPreview("loading");
    imageArtifactPreview(JSON.parse(targetKey), artifactId, mimeType).then(
      (loaded) => isCurrent && setPreview(loaded),
      () => isCurrent && setPreview("error"),
    );
    return () => {
      isCurrent = false;
    };
  }, [targetKey, artifactId, mimeType]);
  return preview;
}

const styles = StyleSheet.create({
  placeholder: { minHeight: 44, borderRadius: 12, padding: 12, gap: 8 },
  image: { borderRadius: 12 },
});
