/** A small view of the image that a message replies to. */
import { Image } from "expo-image";
import { useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";
import { imageArtifactUri } from "@/client/files/artifactCache";
import type { ThreadTarget } from "@/client/thread/threadTarget";
import type { ReplyAttachment } from "@/shared/thread/replyPreview";
import { useMobileTokens } from "@/ui/theme/useTheme";

interface ThumbnailProps {
  attachment: ReplyAttachment | undefined;
  threadTarget: ThreadTarget | undefined;
}

export function ReplyThumbnail({ attachment, threadTarget }: ThumbnailProps) {
  const { muted } = useMobileTokens();
  const image = attachment?.kind === "image" && threadTarget ? attachment : undefined;
  const [uri, setUri] = useState<string>();
  const [hasFailed, setHasFailed] = useState(false);
  const { artifactId, mimeType } = image ?? {};
  const targetKey = JSON.stringify(threadTarget);

  useEffect(() => {
    let isCurrent = true;
    setUri(undefined);
    setHasFailed(false);
    if (!artifactId || !mimeType || !targetKey) return;
    imageArtifactUri(JSON.parse(targetKey), artifactId, mimeType).then(
      (loaded) => isCurrent && setUri(loaded),
      () => isCurrent && setHasFailed(true),
    );
    return () => {
      isCurrent = false;
    };
  }, [targetKey, artifactId, mimeType]);

  if (!image || hasFailed) return null;
  return (
    <View aria-hidden style={[styles.box, { backgroundColor: muted }]}>
      {uri && (
        <Image
          source={uri}
          contentFit="cover"
          onError={() => setHasFailed(true)}
          style={styles.image}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { width: 32, height: 32, borderRadius: 6, overflow: "hidden" },
  image: { width: 32, height: 32 },
});
