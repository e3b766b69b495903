import {
  ActivityIndicator,
  Pressable,
  StyleSheet,
  Text,
  useWindowDimensions,
  View,
} from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { androidRipple, useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { ScreenWebView } from "./screen/ScreenWebView";
import type { BotComputer } from "./useBotComputer";

/** On a phone that lies on its side, what can be done with the computer stays in view. */
const previewHeight = (window: number) => Math.min(360, Math.max(220, window * 0.5));

/** The computer's screen to look at. A press opens it large. */
export function ComputerPreview({ computer }: { computer: BotComputer }) {
  const { now, control, screen, url, isWindowOpen, placeholder } = computer;
  const { t } = useI18n();
  const { card, mutedForeground } = useMobileTokens();
  const { height } = useWindowDimensions();
  const { isBooting } = control;
  const isSeen = url && now.isWatched && now.isRunning && !screen.error && !isWindowOpen;
  return (
    <View style={[styles.box, { backgroundColor: card, height: previewHeight(height) }]}>
      {isSeen ? (
        <ScreenWebView key={screen.version} url={url} {...screen.events} />
      ) : (
        <>
          <View style={styles.wheel}>
            {isBooting && !isWindowOpen && <ActivityIndicator color={mutedForeground} />}
          </View>
          <Text style={[typeScale.secondary, styles.text, { color: mutedForeground }]}>
            {isWindowOpen ? t("Open in full window") : placeholder}
          </Text>
          <View style={styles.wheel} />
        </>
      )}
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={isBooting ? placeholder : t("Open computer")}
        aria-busy={isBooting}
        disabled={isBooting}
        onPress={() => void computer.open(false)}
        android_ripple={androidRipple()}
        style={StyleSheet.absoluteFill}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    borderRadius: 20,
    overflow: "hidden",
    alignItems: "center",
    justifyContent: "center",
    gap: 12,
  },
  // One above the text and one below, so that it stays in the middle.
  wheel: { height: 20 },
  text: { textAlign: "center", paddingHorizontal: 24 },
});
