/** Who is on the call, what it is doing, and the buttons to steer it. */
import { router } from "expo-router";
import { type ComponentProps, useEffect, useState, useSyncExternalStore } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { isServerReachable, subscribeServerReachable } from "@/client/rpc/reachability";
import { rpc } from "@/client/rpc/rpc";
import { useHostedService } from "@/client/server/hostedService";
import { currentSessionGeneration } from "@/client/session/sessionGeneration";
import { useStore } from "@/client/useStore";
import { useI18n } from "@/i18n/useI18n";
import { keepAwake } from "@/platform/keepAwake";
import { accountDisplay } from "@/shared/identity/displayName";
import { plainTextFromMarkdown } from "@/shared/text/plainText";
import { BotDot } from "@/ui/bots/BotDot";
import { GlassIconButton } from "@/ui/header/GlassIconButton";
import { mobileTokens } from "@/ui/theme/appearanceStore";
import { useMobileTokens, useThemedStyles } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { isCallInBackground } from "./callBackground";
import type { CallControls, CallSnapshot } from "./callStore";
import { Waveform } from "./Waveform";

export function OpenCallCard({ call }: { call: CallSnapshot & { controls: CallControls } }) {
  const { t } = useI18n();
  const styles = useThemedStyles(createStyles);
  const { top } = useSafeAreaInsets();
  const { destructiveFill, destructiveForeground, destructive } = useMobileTokens();
  const isHosted = useHostedService();
  const { botId, botName, muted, transcriptOpen, controls } = call;
  const openChat = () => router.navigate({ pathname: "/thread", params: chatOf(call) });
  useScreenOn();
  return (
    <View pointerEvents="box-none" style={[StyleSheet.absoluteFill, { paddingTop: top + 52 }]}>
      <View style={styles.card}>
        <View style={styles.row}>
          <BotDot color={call.botColor} identity={botId} size={10} />
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={t("On a call with {name}", { name: botName })}
            hitSlop={11}
            onPress={openChat}
          >
            <Text numberOfLines={1} style={styles.name}>
              {botName}
            </Text>
          </Pressable>
          <Waveform phase={call.phase} />
          <Initial />
        </View>
        <View style={[styles.row, styles.buttons]}>
          {!isHosted && (
            <RoundButton
              accessibilityLabel={t("Settings")}
              android="settings-outline"
              onPress={() => router.navigate("/voice")}
            />
          )}
          <RoundButton
            accessibilityLabel={t("Transcript")}
            android="chatbox-ellipses-outline"
            selected={transcriptOpen}
            onPress={() => controls.toggleTranscript()}
          />
          <RoundButton
            accessibilityLabel={muted ? t("Unmute") : t("Mute")}
            android={muted ? "mic-off" : "mic-outline"}
            selected={muted}
            onPress={() => controls.toggleMute()}
          />
          <RoundButton
            accessibilityLabel={t("Hang up")}
            android="call"
            color={destructiveForeground}
            fallbackStyle={{
              backgroundColor: destructiveFill,
              borderColor: destructive,
              // The receiver lies down.
              transform: [{ rotate: "135deg" }],
            }}
            onPress={() => controls.end()}
          />
        </View>
        {call.waiting && (
          <Pressable accessibilityRole="button" hitSlop={12} onPress={openChat}>
            <Text style={styles.awaited}>{t("Something waits for you in the chat")}</Text>
          </Pressable>
        )}
        <Words call={call} />
      </View>
    </View>
  );
}

const chatOf = ({ botId, botName: name, spaceId }: CallSnapshot) => ({
  botId,
  name,
  ...(spaceId && { spaceId }),
});

function RoundButton(props: Omit<ComponentProps<typeof GlassIconButton>, "size" | "iconSize">) {
  const { foreground } = useMobileTokens();
  const styles = useThemedStyles(createStyles);
  return (
    <GlassIconButton
      color={foreground}
      {...props}
      size={44}
      iconSize={20}
      fallbackStyle={[styles.button, props.fallbackStyle]}
    />
  );
}

const SHOWN_EXCHANGES = 4;

/** The last words on request. What went wrong shows in any case. */
function Words({ call: { transcriptOpen, exchanges, caption, heard } }: { call: CallSnapshot }) {
  const { t } = useI18n();
  const styles = useThemedStyles(createStyles);
  const lines = transcriptOpen ? exchanges.slice(-SHOWN_EXCHANGES) : [];
  const isReachable = useSyncExternalStore(subscribeServerReachable, isServerReachable);
  const problem = caption || (isReachable ? "" : t("Could not reach the server"));
  const last = problem || (transcriptOpen ? heard : "");
  if (lines.length === 0 && !last) return null;
  return (
    <View style={styles.words}>
      {lines.map(({ role, text }, at) => (
        <Text
          // The lines move up, and have nothing else to tell them apart.
          key={exchanges.length - lines.length + at}
          numberOfLines={1}
          style={[styles.line, role === "user" && styles.quiet]}
        >
          {plainTextFromMarkdown(text)}
        </Text>
      ))}
      {last !== "" && (
        <Text
          // What the user is saying grows word by word, and the microphone would hear it read out.
          accessibilityLiveRegion={problem ? "polite" : "none"}
          numberOfLines={problem ? 3 : 1}
          style={[styles.line, styles.quiet]}
        >
          {last}
        </Text>
      )}
    </View>
  );
}

/** Whoever signs in next has another one. */
let known: { session: number; initial: string } | undefined;

function Initial() {
  const { t } = useI18n();
  const styles = useThemedStyles(createStyles);
  const session = currentSessionGeneration();
  const [initial, setInitial] = useState(known?.session === session ? known.initial : undefined);
  useEffect(() => {
    if (known?.session === session) return;
    const show = (account: Parameters<typeof accountDisplay>[0]) => {
      known = { session, initial: accountDisplay(account, t("You")).initial ?? "" };
      setInitial(known.initial);
    };
    rpc("me").then(show, () => {});
  }, [t, session]);
  return (
    <View aria-hidden style={styles.initial}>
      <Text allowFontScaling={false} style={styles.initialText}>
        {initial}
      </Text>
    </View>
  );
}

const AWAKE_TAG = "tuvi-call";

/** A call that the system doesn't let go on in the background keeps the screen on. */
function useScreenOn() {
  const maySleep = useStore(isCallInBackground);
  useEffect(() => {
    if (maySleep) return;
    keepAwake.start(AWAKE_TAG);
    return () => keepAwake.stop(AWAKE_TAG);
  }, [maySleep]);
}

function createStyles() {
  const { border, foreground, glassFill, glassStroke, mutedForeground, secondary, warning } =
    mobileTokens();
  return StyleSheet.create({
    card: {
      width: 320,
      maxWidth: "94%",
      alignSelf: "center",
      gap: 14,
      padding: 16,
      borderRadius: 28,
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: glassStroke,
      backgroundColor: glassFill,
      boxShadow: "0 8px 28px rgba(0, 0, 0, 0.16)",
    },
    row: { flexDirection: "row", alignItems: "center", gap: 10 },
    buttons: { justifyContent: "center", gap: 16 },
    name: { ...typeScale.cardTitle, color: foreground, maxWidth: 110 },
    button: { borderWidth: StyleSheet.hairlineWidth, borderColor: border },
    words: {
      gap: 6,
      paddingTop: 12,
      borderTopWidth: StyleSheet.hairlineWidth,
      borderTopColor: border,
    },
    line: { ...typeScale.secondary, color: foreground },
    quiet: { color: mutedForeground },
    awaited: { ...typeScale.secondary, color: warning, textAlign: "center" },
    initial: {
      width: 26,
      height: 26,
      borderRadius: 13,
      alignItems: "center",
      justifyContent: "center",
      backgroundColor: secondary,
    },
    initialText: { fontSize: 12, fontWeight: "600", color: foreground },
  });
}
