/** Says who is being read aloud, on every screen, and pauses or stops it. */
import type { ComponentProps } from "react";
import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from "react-native";
import { useStore } from "@/client/screen/useStore";
import { useI18n } from "@/i18n/useI18n";
import { readableOn } from "@/shared/bots/personaColors";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { GentleHeight } from "@/ui/layout/GentleHeight";
import { mobileTokens } from "@/ui/theme/appearanceStore";
import { useMobileTokens, useThemedStyles } from "@/ui/theme/useTheme";
import { fontWeight } from "@/ui/tokens/tokens";
import {
  getVoicePlaybackState,
  pauseVoicePlayback,
  resumeVoicePlayback,
  stopVoicePlayback,
  subscribeVoicePlayback,
} from "./speech/playback";

const playback = { get: getVoicePlaybackState, subscribe: subscribeVoicePlayback };

interface BarProps {
  style?: StyleProp<ViewStyle>;
}

/** The bar comes and goes by itself with every reply, and the whole screen makes room for it. */
export function VoicePlayerBar(props: BarProps) {
  const { status } = useStore(playback);
  return <GentleHeight>{status !== "idle" && <Bar {...props} />}</GentleHeight>;
}

function Bar({ style }: BarProps) {
  const { t } = useI18n();
  const { foreground, glassFill } = useMobileTokens();
  const styles = useThemedStyles(createStyles);
  const { status, canPause, speaker } = useStore(playback);
  const color = speaker ? readableOn(glassFill, speaker.color) : foreground;
  return (
    <View style={[styles.bar, style]}>
      <NativeSymbol android="pulse-outline" size={16} color={color} />
      <Text numberOfLines={1} style={[styles.name, { color }]}>
        {speaker?.name || t("Bot")}
      </Text>
      {status === "paused" ? (
        <VoiceControlButton label={t("Play")} android="play" onPress={resumeVoicePlayback} />
      ) : (
        canPause && (
          <VoiceControlButton label={t("Pause")} android="pause" onPress={pauseVoicePlayback} />
        )
      )}
      <VoiceControlButton label={t("Stop")} android="stop" onPress={stopVoicePlayback} />
    </View>
  );
}

interface ControlProps extends Pick<ComponentProps<typeof NativeSymbol>, "android"> {
  label: string;
  onPress: () => void;
}

function VoiceControlButton({ label, android, onPress }: ControlProps) {
  const styles = useThemedStyles(createStyles);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      hitSlop={5}
      onPress={onPress}
      style={({ pressed }) => [styles.button, pressed && styles.pressed]}
    >
      <NativeSymbol android={android} size={14} />
    </Pressable>
  );
}

function createStyles() {
  const { background, border, glassFill, glassStroke } = mobileTokens();
  return StyleSheet.create({
    bar: {
      flexDirection: "row",
      alignItems: "center",
      alignSelf: "center",
      width: "92%",
      maxWidth: 480,
      gap: 10,
      paddingVertical: 6,
      paddingStart: 16,
      paddingEnd: 8,
      borderRadius: 24,
      borderWidth: 1,
      borderColor: glassStroke,
      backgroundColor: glassFill,
    },
    name: { flex: 1, fontSize: 13, fontWeight: fontWeight.semibold },
    button: {
      width: 34,
      height: 34,
      borderRadius: 17,
      alignItems: "center",
      justifyContent: "center",
      borderWidth: 1,
      borderColor: border,
      backgroundColor: background,
    },
    pressed: { opacity: 0.6 },
  });
}
