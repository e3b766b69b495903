/** Lets the user choose the chat that gets what another app has shared. Nothing is sent here. */
import { Image } from "expo-image";
import { router, useNavigation } from "expo-router";
import { useEffect, useEffectEvent, useRef, useState, useSyncExternalStore } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { HomeSession } from "@/home/session/HomeSession";
import { useI18n } from "@/i18n/useI18n";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import {
  addressIncomingShare,
  cancelIncomingShare,
  getIncomingShare,
  hasIncomingShare,
  type IncomingShare,
  receiveIncomingShare,
  subscribeIncomingShare,
} from "@/ui/navigation/incomingShare";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { fontWeight, typeScale } from "@/ui/tokens/tokens";
import { CallRoom } from "@/voice/BelowCall";
import { sharePreview } from "./sharePreview";

export function ShareRoute() {
  const { t } = useI18n();
  const { background, foreground, accent } = useMobileTokens();
  const { top } = useSafeAreaInsets();
  useState(receiveOnce);
  const pending = useSyncExternalStore(subscribeIncomingShare, getIncomingShare);
  const { close, choose } = useShareScreen(pending);
  return (
    <View style={[styles.page, { backgroundColor: background, paddingTop: top + 8 }]}>
      <View style={styles.header}>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={t("Close")}
          testID="share-close"
          onPress={close}
          style={[styles.close, { backgroundColor: accent }]}
        >
          <NativeSymbol android="close" size={20} color={foreground} />
        </Pressable>
        <Text accessibilityRole="header" style={[styles.title, { color: foreground }]}>
          {t("Share to")}
        </Text>
      </View>
      <CallRoom />
      {pending && <Preview shared={pending} />}
      <View style={styles.page}>
        <HomeSession onShareSelect={choose} />
      </View>
    </View>
  );
}

/** A browser opens this page by its address, and nobody has looked at what came along. */
function receiveOnce() {
  if (!hasIncomingShare()) receiveIncomingShare(true, false);
}

/** Leaving the screen drops the share, unless a chat was chosen or somebody has to sign in first. */
function useShareScreen(pending: IncomingShare | undefined) {
  const navigation = useNavigation();
  const isSettled = useRef(false);

  const close = () => {
    if (isSettled.current) return;
    isSettled.current = true;
    cancelIncomingShare();
    router.dismissTo("/");
  };
  const closeWithoutShare = useEffectEvent(close);
  const hasShare = pending !== undefined;
  useEffect(() => {
    if (!hasShare) closeWithoutShare();
  }, [hasShare]);
  useEffect(
    () =>
      navigation.addListener("beforeRemove", (event) => {
        if (isSettled.current || leadsToSignIn(event.data.action)) return;
        event.preventDefault();
        closeWithoutShare();
      }),
    [navigation],
  );
  const choose = ({ id, name }: { id: string; name: string }) => {
    if (!getIncomingShare()) return;
    isSettled.current = true;
    addressIncomingShare(id);
    router.dismissTo("/");
    router.push({ pathname: "/thread", params: { botId: id, name } });
  };
  return { close, choose };
}

/** A session that has ended clears the whole stack first. The user's own ways back never do. */
const leadsToSignIn = ({ type, payload }: { type: string; payload?: object | undefined }) =>
  type === "POP_TO_TOP" || (payload as { name?: string } | undefined)?.name === "sign-in";

function Preview({ shared }: { shared: IncomingShare }) {
  const { t } = useI18n();
  const { foreground, mutedForeground } = useMobileTokens();
  const { text, images, extraImages, fileCount, fileName } = sharePreview(shared);
  return (
    <View style={styles.preview}>
      {text !== "" && (
        <Text numberOfLines={2} style={[typeScale.secondary, { color: foreground }]}>
          {text}
        </Text>
      )}
      {images.length > 0 && (
        <View style={styles.row}>
          {images.map(({ uri }) => (
            <Image key={uri} source={uri} contentFit="cover" style={styles.image} />
          ))}
          {extraImages > 0 && (
            <Text style={[typeScale.secondary, { color: mutedForeground }]}>+{extraImages}</Text>
          )}
        </View>
      )}
      {fileCount > 0 && (
        <View style={styles.row}>
          <NativeSymbol android="document-outline" size={18} color={mutedForeground} />
          <Text numberOfLines={1} style={[typeScale.secondary, styles.file, { color: foreground }]}>
            {fileName ?? t("{count} files", { count: String(fileCount) })}
          </Text>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  header: { flexDirection: "row", alignItems: "center", gap: 12, paddingHorizontal: 16 },
  close: {
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: "center",
    justifyContent: "center",
  },
  title: { ...typeScale.cardTitle, fontWeight: fontWeight.semibold },
  preview: { gap: 8, padding: 16 },
  row: { flexDirection: "row", alignItems: "center", gap: 8 },
  image: { width: 48, height: 48, borderRadius: 10 },
  file: { flexShrink: 1 },
});
