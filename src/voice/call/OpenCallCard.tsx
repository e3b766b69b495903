/** Who is on the call, what it is doing, and the buttons to steer it. */
import { router } from "expo-router";
import { type ComponentProps, useEffect, useState, useSyncExternalStore } from "react";
import {
  type LayoutChangeEvent,
  Pressable,
  StyleSheet,
  Text,
  useWindowDimensions,
  View,
} from "react-native";
import { signedInAccount } from "@/client/auth/signedInAccount";
import { queryClient, rpcQuery } from "@/client/cache/queryCache";
import { isServerReachable, subscribeServerReachable } from "@/client/rpc/reachability";
import { useStore } from "@/client/screen/useStore";
import { useHostedService } from "@/client/server/hostedService";
import type { ProcedureReply } from "@/contract/procedures/types";
import { useI18n } from "@/i18n/useI18n";
import { keepAwake } from "@/platform/keepAwake";
import { accountDisplay } from "@/shared/identity/displayName";
import { plainTextFromMarkdown } from "@/shared/text/plainText";
import { BotDot } from "@/ui/bots/BotDot";
import { GlassIconButton } from "@/ui/header/GlassIconButton";
import { useFloatingPlace } from "@/ui/layout/floatingPlace";
import { useLowWindow } from "@/ui/layout/useLowWindow";
import { openChatOnce } from "@/ui/navigation/openChatOnce";
import { mobileTokens } from "@/ui/theme/appearanceStore";
import { useMobileTokens, useThemedStyles } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { isCallInBackground } from "./callBackground";
import { type CallControls, type CallSnapshot, callCardBottom } from "./callStore";
import { Waveform } from "./Waveform";

type OpenCall = CallSnapshot & { controls: CallControls };

const NARROW = 480;

export function OpenCallCard({ call }: { call: OpenCall }) {
  const styles = useThemedStyles(createStyles);
  const place = useFloatingPlace();
  // In a low window, the card is one row.
  const isLow = useLowWindow();
  // What waits has to be readable, and needs the room of what can wait itself.
  const isNarrow = useWindowDimensions().width - place.left < NARROW;
  const isTight = isNarrow && isLow && Boolean(call.waiting || call.caption);
  useScreenOn();
  useEffect(() => () => callCardBottom.set(0), []);
  const tellBottom = ({ nativeEvent }: LayoutChangeEvent) =>
    callCardBottom.set(place.top + nativeEvent.layout.height);
  return (
    <View pointerEvents="box-none" style={[styles.place, place]}>
      <View style={[styles.card, isLow && styles.lowCard]} onLayout={tellBottom}>
        <View style={[styles.row, isLow && styles.lowRow]}>
          <Party call={call} />
          {!isTight && <Waveform phase={call.phase} isMuted={call.muted} />}
          {isLow ? <Notes call={call} isLow /> : <Initial />}
        </View>
        <Buttons call={call} isLow={isLow} isTight={isTight} />
        {!isLow && <Notes call={call} />}
        {!isLow && call.transcriptOpen && <Transcript call={call} />}
      </View>
    </View>
  );
}

function openChat({ botId, botName: name, spaceId }: CallSnapshot) {
  openChatOnce({ pathname: "/thread", params: { botId, name, ...(spaceId && { spaceId }) } });
}

function Party({ call }: { call: CallSnapshot }) {
  const { t } = useI18n();
  const styles = useThemedStyles(createStyles);
  const { botId, botName } = call;
  return (
    <>
      <BotDot color={call.botColor} identity={botId} size={10} />
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={t("On a call with {name}", { name: botName })}
        hitSlop={11}
        onPress={() => openChat(call)}
      >
        <Text numberOfLines={1} style={styles.name}>
          {botName}
        </Text>
      </Pressable>
    </>
  );
}

interface ButtonsProps {
  call: OpenCall;
  isLow: boolean;
  isTight: boolean;
}

function Buttons({ call, isLow, isTight }: ButtonsProps) {
  const { t } = useI18n();
  const styles = useThemedStyles(createStyles);
  const { destructiveFill, destructiveForeground, destructive } = useMobileTokens();
  const isHosted = useHostedService();
  const { muted, transcriptOpen, controls } = call;
  return (
    <View style={[styles.row, styles.buttons, isLow && styles.lowButtons]}>
      {!isHosted && !isTight && (
        <RoundButton
          accessibilityLabel={t("Settings")}
          android="settings-outline"
          onPress={() => router.push("/voice", { dangerouslySingular: true })}
        />
      )}
      {!isLow && (
        <RoundButton
          accessibilityLabel={t("Transcript")}
          android="chatbox-ellipses-outline"
          selected={transcriptOpen}
          onPress={() => controls.toggleTranscript()}
        />
      )}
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
  );
}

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

/** What went wrong, and what waits for the user. */
function Notes({ call, isLow = false }: { call: CallSnapshot; isLow?: boolean }) {
  const { t } = useI18n();
  const styles = useThemedStyles(createStyles);
  const isReachable = useSyncExternalStore(subscribeServerReachable, isServerReachable);
  const problem = call.caption || (isReachable ? "" : t("Could not reach the server"));
  if (!problem && !call.waiting) return null;
  return (
    <View style={isLow ? styles.lowNotes : styles.notes}>
      {problem !== "" && (
        <Text
          accessibilityLiveRegion="polite"
          numberOfLines={isLow ? (call.waiting ? 1 : 2) : 3}
          style={[styles.note, isLow && styles.lowNote, styles.quiet]}
        >
          {problem}
        </Text>
      )}
      {call.waiting && (
        <Pressable accessibilityRole="button" hitSlop={12} onPress={() => openChat(call)}>
          <Text
            numberOfLines={problem && isLow ? 1 : 2}
            style={[styles.note, isLow && styles.lowNote, styles.waiting]}
          >
            {t("Something waits for you in the chat")}
          </Text>
        </Pressable>
      )}
    </View>
  );
}

const SHOWN_EXCHANGES = 4;

/** The last words, and those that the user is saying. */
function Transcript({ call: { exchanges, heard } }: { call: CallSnapshot }) {
  const styles = useThemedStyles(createStyles);
  const lines = exchanges.slice(-SHOWN_EXCHANGES);
  return (
    <View style={styles.transcript}>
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
      {/* The line keeps its room, or the screen below would move with each word of the user. */}
      <Text numberOfLines={1} style={[styles.line, styles.quiet]}>
        {heard || " "}
      </Text>
    </View>
  );
}

function Initial() {
  const { t } = useI18n();
  const styles = useThemedStyles(createStyles);
  const { queryKey } = rpcQuery("me");
  const [account, setAccount] = useState(queryClient.getQueryData<ProcedureReply<"me">>(queryKey));
  useEffect(() => {
    signedInAccount().then(setAccount, () => {});
  }, []);
  return (
    <View aria-hidden style={styles.initial}>
      <Text allowFontScaling={false} style={styles.initialText}>
        {account && accountDisplay(account, t("You")).initial}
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
    place: { position: "absolute", right: 0, bottom: 0 },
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
    lowCard: { width: 600, flexDirection: "row", padding: 2, paddingStart: 16 },
    row: { flexDirection: "row", alignItems: "center", gap: 10 },
    lowRow: { flex: 1 },
    buttons: { justifyContent: "center", gap: 16 },
    lowButtons: { gap: 8 },
    name: { ...typeScale.cardTitle, color: foreground, maxWidth: 110 },
    button: { borderWidth: StyleSheet.hairlineWidth, borderColor: border },
    notes: { gap: 6 },
    lowNotes: { flexShrink: 1 },
    note: { ...typeScale.secondary, textAlign: "center" },
    lowNote: typeScale.footnote,
    waiting: { color: warning },
    transcript: {
      gap: 6,
      paddingTop: 12,
      borderTopWidth: StyleSheet.hairlineWidth,
      borderTopColor: border,
    },
    line: { ...typeScale.secondary, color: foreground },
    quiet: { color: mutedForeground },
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
