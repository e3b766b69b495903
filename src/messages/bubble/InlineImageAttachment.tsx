/** An image that is part of the message, as large as the window allows. */
import { useEffect, useState } from "react";
import { ActivityIndicator, Pressable, Text } from "react-native";
import { imageArtifactPreview } from "@/client/files/artifactCache";
import { releaseSentPicture, sentPicture } from "@/client/files/knownPictures";
import type { ThreadTarget } from "@/client/thread/threadTarget";
import { useI18n } from "@/i18n/useI18n";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import type { MessageActionProps } from "../row/messageActions";
import { Picture } from "./Picture";

interface InlineImageProps {
  target: ThreadTarget;
  artifactId: string;
  name: string;
  mimeType: string;
  onOpen: () => void;
  actionProps?: MessageActionProps | undefined;
}

export function InlineImageAttachment(props: InlineImageProps) {
  const { artifactId, name, onOpen, actionProps } = props;
  const { t } = useI18n();
  const { mutedForeground: color } = useMobileTokens();
  const { uri, hasFailed } = usePreview(props);
  const isThere = uri !== undefined;
  const image = isThere && {
    accessibilityRole: "imagebutton" as const,
    accessibilityLabel: t("Open image {name}", { name }),
  };
  return (
    <Pressable {...image} {...actionProps} onPress={isThere || hasFailed ? onOpen : undefined}>
      <Picture key={artifactId} id={artifactId} name={name} uri={uri}>
        {hasFailed ? (
          <Text style={[typeScale.footnote, { color }]}>{t("Tap to open")}</Text>
        ) : (
          <ActivityIndicator color={color} accessibilityLabel={t("Loading image…")} />
        )}
      </Picture>
    </Pressable>
  );
}

function usePreview({ target, artifactId, mimeType }: InlineImageProps) {
  const [preview, setPreview] = useState({ uri: sentPicture(artifactId), hasFailed: false });
  const targetKey = JSON.stringify(target);
  useEffect(() => {
    let isCurrent = true;
    const show = (uri: string | undefined, hasFailed = false) => {
      if (isCurrent) setPreview({ uri, hasFailed });
    };
    show(sentPicture(artifactId));
    imageArtifactPreview(JSON.parse(targetKey), artifactId, mimeType).then(
      ({ uri }) => {
        show(uri);
        releaseSentPicture(artifactId);
      },
      () => show(sentPicture(artifactId), true),
    );
    return () => {
      isCurrent = false;
    };
  }, [targetKey, artifactId, mimeType]);
  return preview;
}
