/** One image of a chat, over the whole screen. */

import { useLocalSearchParams } from "expo-router";
import { useEffect, useReducer, useRef, useState } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import Animated, { useAnimatedStyle, useSharedValue } from "react-native-reanimated";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { alertFailure } from "@/client/errors/alertFailure";
import { errorText } from "@/client/errors/errorText";
import { imageArtifactPreview, imageArtifactUri } from "@/client/files/artifactCache";
import { fitImageSize, type Size } from "@/client/files/inlineImages";
import { shareLocalFile } from "@/client/files/sharing";
import type { ThreadTarget } from "@/client/thread/threadTarget";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { GlassIconButton } from "@/ui/header/GlassIconButton";
import { LoadFailure } from "@/ui/layout/LoadState";
import { goBack } from "@/ui/navigation/goBack";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { imageDismissBackdropOpacity } from "./imageDismissal";
import { ZoomableImage } from "./ZoomableImage";

interface ShownImage {
  artifactId: string;
  name: string;
  mimeType: string;
}

export function ImageScreen() {
  const params = useLocalSearchParams();
  const one = (name: string) => [params[name]].flat()[0] ?? "";
  const groupId = one("groupId");
  const image = {
    artifactId: one("artifactId"),
    name: one("name"),
    mimeType: one("mimeType") || "image/png",
  };
  const threadTarget = groupId ? { groupId } : { botId: one("botId") };
  return <ImageArtifactViewer threadTarget={threadTarget} image={image} onClose={goBack} />;
}

interface ViewerProps {
  threadTarget: ThreadTarget;
  image: ShownImage;
  onClose: () => void;
}

export function ImageArtifactViewer({ threadTarget, image, onClose }: ViewerProps) {
  const { artifactId, mimeType, name } = image;
  useI18n();
  const { background, border, foreground } = useMobileTokens();
  const insets = useSafeAreaInsets();
  const dismissY = useSharedValue(0);
  const isClosed = useRef(false);
  const close = () => {
    if (isClosed.current) return;
    isClosed.current = true;
    onClose();
  };
  const share = async () => {
    try {
      const uri = await imageArtifactUri(threadTarget, artifactId, mimeType);
      await shareLocalFile(uri, mimeType, name);
    } catch (error) {
      alertFailure(t("Could not share image"), error);
    }
  };
  const backdrop = useAnimatedStyle(() => ({
    opacity: imageDismissBackdropOpacity(dismissY.value),
  }));
  const padding = {
    paddingTop: insets.top,
    paddingBottom: insets.bottom,
    paddingLeft: insets.left,
    paddingRight: insets.right,
  };
  return (
    <View accessibilityViewIsModal style={[styles.fill, padding]}>
      <Animated.View style={[StyleSheet.absoluteFill, { backgroundColor: background }, backdrop]} />
      <View style={[styles.header, { borderColor: border }]}>
        <GlassIconButton
          accessibilityLabel={t("Close image")}
          android="close"
          iconSize={18}
          color={foreground}
          onPress={close}
        />
        <GlassIconButton
          accessibilityLabel={t("Share {name}", { name })}
          android="share-social-outline"
          iconSize={18}
          color={foreground}
          onPress={() => void share()}
        />
      </View>
      <Stage threadTarget={threadTarget} image={image} dismissY={dismissY} onClose={close} />
    </View>
  );
}

type StageProps = ViewerProps & Pick<Parameters<typeof ZoomableImage>[0], "dismissY">;

function Stage({ threadTarget, image, dismissY, onClose }: StageProps) {
  const { mutedForeground } = useMobileTokens();
  const [box, setBox] = useState<Size>();
  const { loaded, error, fail, retry } = useImage(threadTarget, image);
  return (
    <View
      style={styles.stage}
      onLayout={({ nativeEvent: { layout } }) => {
        const { width, height } = layout;
        if (width > 0 && height > 0) setBox({ width, height });
      }}
    >
      {error ? (
        <LoadFailure message={error} onRetry={retry} />
      ) : loaded && box ? (
        <ZoomableImage
          uri={loaded.uri}
          displayed={fitImageSize(loaded.size, box.width, box.height)}
          box={box}
          dismissY={dismissY}
          onClose={onClose}
          onError={fail}
        />
      ) : (
        <ActivityIndicator accessibilityLabel={t("Loading image…")} color={mutedForeground} />
      )}
    </View>
  );
}

function useImage(threadTarget: ThreadTarget, { artifactId, mimeType }: ShownImage) {
  const [state, setState] = useState<{ loaded?: { uri: string; size: Size }; error?: string }>({});
  const target = JSON.stringify(threadTarget);
  const [attempt, retry] = useReducer((count: number) => count + 1, 0);
  useEffect(() => {
    let isWanted = true;
    setState({});
    imageArtifactPreview(JSON.parse(target), artifactId, mimeType).then(
      (loaded) => isWanted && setState({ loaded }),
      (error) => isWanted && setState({ error: errorText(error, t("Could not load image")) }),
    );
    return () => {
      isWanted = false;
    };
  }, [target, artifactId, mimeType, attempt]);
  return { ...state, retry, fail: () => setState({ error: t("Could not load image") }) };
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  header: {
    height: 54,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    paddingHorizontal: 12,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  stage: { flex: 1, alignItems: "center", justifyContent: "center", overflow: "hidden" },
});
