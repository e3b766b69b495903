/** A small player for an attached sound. */
import { useEffect, useRef, useState } from "react";
import {
  ActivityIndicator,
  type ColorValue,
  Pressable,
  StyleSheet,
  Text,
  View,
} from "react-native";
import { audioArtifactUri } from "@/client/files/artifactCache";
import type { ThreadTarget } from "@/client/files/artifactRequests";
import { useI18n } from "@/i18n/useI18n";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { useMobileTokens } from "@/ui/theme/useTheme";
import type { MessageActionProps } from "../row/messageActions";
import {
  createAttachmentAudioPlayer,
  INITIAL_ATTACHMENT_AUDIO_STATE,
} from "./attachmentAudioPlayer";
import { shareArtifact } from "./openArtifact";

export interface AudioAttachmentProps {
  target: ThreadTarget;
  artifactId: string;
  name: string;
  mimeType: string;
  labelColor?: ColorValue | undefined;
  actionProps?: MessageActionProps | undefined;
}

export function AudioAttachment(props: AudioAttachmentProps) {
  const { target, artifactId, name, mimeType, labelColor, actionProps } = props;
  const { t } = useI18n();
  const tokens = useMobileTokens();
  const color = labelColor ?? tokens.foreground;
  const { state, toggle } = usePlayer(props);
  const { onLongPress, ...accessibility } = actionProps ?? {};
  return (
    <Pressable
      accessible={false}
      onLongPress={onLongPress}
      style={[styles.card, { backgroundColor: tokens.secondary }]}
    >
      <Text numberOfLines={1} style={[styles.name, { color }]} {...accessibility}>
        {name}
      </Text>
      <View style={styles.row}>
        {state.loading ? (
          <ActivityIndicator color={color} style={styles.button} />
        ) : (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={state.playing ? t("Pause") : t("Play")}
            hitSlop={2}
            onPress={toggle}
            style={[styles.button, { backgroundColor: tokens.accent }]}
          >
            <NativeSymbol android={state.playing ? "pause" : "play"} size={18} color={color} />
          </Pressable>
        )}
        <Text style={[styles.time, { color }]}>
          {clock(state.currentTime)} / {clock(state.duration)}
        </Text>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={t("Share {name}", { name })}
          hitSlop={12}
          onPress={() =>
            shareArtifact({ target, artifactId, name, mimeType }, t("Could not share file"))
          }
        >
          <NativeSymbol android="share-outline" size={20} color={color} />
        </Pressable>
      </View>
      {state.error && (
        <Text
          accessibilityRole="alert"
          accessibilityLiveRegion="assertive"
          style={{ color: labelColor ?? tokens.destructive, fontSize: 13 }}
        >
          {t("Could not play that clip.")}
        </Text>
      )}
    </Pressable>
  );
}

function usePlayer({ target, artifactId, mimeType }: AudioAttachmentProps) {
  const [state, setState] = useState(INITIAL_ATTACHMENT_AUDIO_STATE);
  const player = useRef<ReturnType<typeof createAttachmentAudioPlayer>>(undefined);
  const targetKey = JSON.stringify(target);
  useEffect(() => {
    const loadUri = () => audioArtifactUri(JSON.parse(targetKey), artifactId, mimeType);
    const own = createAttachmentAudioPlayer(loadUri, setState);
    player.current = own;
    setState(INITIAL_ATTACHMENT_AUDIO_STATE);
    return own.dispose;
  }, [targetKey, artifactId, mimeType]);
  return { state, toggle: () => void player.current?.toggle() };
}

function clock(time: number): string {
  const seconds = Number.isFinite(time) ? Math.max(0, Math.floor(time)) : 0;
  return `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, "0")}`;
}

const styles = StyleSheet.create({
  card: { borderRadius: 14, padding: 12, gap: 8, minWidth: 220 },
  name: { fontSize: 15 },
  row: { flexDirection: "row", alignItems: "center", gap: 12 },
  button: {
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: "center",
    justifyContent: "center",
  },
  time: { flex: 1, fontSize: 13, fontVariant: ["tabular-nums"] },
});
