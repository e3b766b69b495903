/** A computer's screen over the whole window. Whoever has control works in it. */
import { useState } from "react";
import { Modal, StyleSheet, Text, View } from "react-native";
import { KeyboardAvoidingView } from "react-native-keyboard-controller";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useI18n } from "@/i18n/useI18n";
import { GlassIconButton } from "@/ui/header/GlassIconButton";
import { useLowWindow } from "@/ui/layout/useLowWindow";
import { withAlpha } from "@/ui/theme/colors";
import { useTextScale } from "@/ui/theme/useTextScale";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { fontWeight, typeScale } from "@/ui/tokens/tokens";
import { ControlActions, RetryScreen } from "./ControlActions";
import { ComputerKeyboardBar } from "./keyboard/ComputerKeyboardBar";
import { ScreenWebView } from "./screen/ScreenWebView";
import type { BotComputer } from "./useBotComputer";

interface Props {
  title: string;
  computer: BotComputer;
}

export function ComputerWindow({ title, computer }: Props) {
  const { isMine, isReleasing, keys, closeWindow } = computer;
  const { background } = useMobileTokens();
  const { top } = useSafeAreaInsets();
  const [isTyping, setIsTyping] = useState(false);
  const isLow = useLowWindow();
  return (
    <Modal
      animationType="fade"
      statusBarTranslucent
      supportedOrientations={["portrait", "landscape-left", "landscape-right"]}
      onRequestClose={closeWindow}
    >
      <KeyboardAvoidingView
        accessibilityViewIsModal
        behavior="padding"
        style={[styles.fill, { backgroundColor: background }]}
      >
        {/* Above the keyboard of a phone on its side, the screen needs all the room. */}
        {isLow && isTyping ? (
          <View style={{ height: top }} />
        ) : (
          <Header title={title} computer={computer} />
        )}
        <WindowScreen computer={computer} />
        {isMine && (
          <ComputerKeyboardBar
            active={!isReleasing}
            onCommand={keys.onCommand}
            onOpen={setIsTyping}
          />
        )}
      </KeyboardAvoidingView>
    </Modal>
  );
}

/** With less room than that, the buttons go below. */
const TITLE_WIDTH = 136;

function Header({ title, computer }: Props) {
  const { control, isMine, closeWindow } = computer;
  const { t } = useI18n();
  const { border, foreground, success } = useMobileTokens();
  const { top, left, right } = useSafeAreaInsets();
  const titles = { flexBasis: TITLE_WIDTH * useTextScale() };
  const edges = { paddingTop: top + 8, paddingLeft: left + 16, paddingRight: right + 12 };
  return (
    <View style={[styles.header, edges, { borderColor: border }]}>
      <View style={styles.wrapping}>
        <View style={[styles.titles, titles]}>
          <Text
            accessibilityRole="header"
            numberOfLines={1}
            style={[styles.title, { color: foreground }]}
          >
            {title}
          </Text>
          {isMine && (
            <View style={[styles.pill, { backgroundColor: withAlpha(success, 0.14) }]}>
              <Text style={[styles.pillText, { color: success }]}>{t("You have control")}</Text>
            </View>
          )}
        </View>
        <ControlActions
          computer={computer}
          onTake={() => void control.bootComputer({ takeControl: true }).catch(() => {})}
        />
      </View>
      <GlassIconButton
        accessibilityLabel={t("Close computer")}
        android="close"
        iconSize={20}
        color={foreground}
        onPress={closeWindow}
      />
    </View>
  );
}

function WindowScreen({ computer }: { computer: BotComputer }) {
  const { now, screen, windowUrl, isMine, keys, placeholder } = computer;
  const { mutedForeground } = useMobileTokens();
  if (now.isWatched && windowUrl) {
    return (
      <ScreenWebView
        key={screen.version}
        url={windowUrl}
        interactive={isMine}
        keyboardSession={keys.session}
        webViewRef={keys.view}
        onKeyboardMessage={keys.onMessage}
        {...screen.events}
      />
    );
  }
  return (
    <View style={styles.placeholder}>
      <Text style={[typeScale.secondary, styles.centred, { color: mutedForeground }]}>
        {placeholder}
      </Text>
      <RetryScreen computer={computer} />
    </View>
  );
}

const styles = StyleSheet.create({
  placeholder: { flex: 1, alignItems: "center", justifyContent: "center", gap: 16, padding: 24 },
  centred: { textAlign: "center" },
  fill: { flex: 1 },
  header: {
    flexDirection: "row",
    alignItems: "flex-start",
    gap: 8,
    paddingBottom: 8,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  // Long words in the buttons push them under the title.
  wrapping: {
    flex: 1,
    flexDirection: "row",
    flexWrap: "wrap",
    alignItems: "center",
    justifyContent: "flex-end",
    gap: 8,
  },
  titles: { flexGrow: 1, flexShrink: 1, alignItems: "flex-start", gap: 4 },
  title: { ...typeScale.cardTitle, fontWeight: fontWeight.semibold },
  pill: { borderRadius: 10, paddingHorizontal: 8, paddingVertical: 2 },
  pillText: typeScale.footnote,
});
