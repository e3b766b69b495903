import { ActivityIndicator, Pressable, StyleSheet, Text, View } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { androidRipple, useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { ScreenWebView } from "./screen/ScreenWebView";
import type { ScreenRecovery } from "./useScreenRecovery";

interface Props {
  /** Null while there is nothing to see. */
  url: string | null;
  screen: ScreenRecovery;
  placeholder: string;
  /** The same screen is open over the whole window. */
  isInWindow: boolean;
  isBooting: boolean;
  onOpen: () => void;
}

/** The computer's screen to look at. A press opens it large. */
export function ComputerPreview(props: Props) {
  const { url, screen, placeholder, isInWindow, isBooting, onOpen } = props;
  const { t } = useI18n();
  const { card, mutedForeground } = useMobileTokens();
  return (
    <View style={[styles.box, { backgroundColor: card }]}>
      {url && !isInWindow ? (
        <ScreenWebView key={screen.version} url={url} {...screen.events} />
      ) : (
        <>
          {isBooting && !isInWindow && <ActivityIndicator color={mutedForeground} />}
          <Text style={[typeScale.secondary, styles.text, { color: mutedForeground }]}>
            {placeholder}
          </Text>
        </>
      )}
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={isBooting ? placeholder : t("Open computer")}
        accessibilityState={{ disabled: isBooting, busy: isBooting }}
        disabled={isBooting}
        onPress={onOpen}
        android_ripple={androidRipple()}
        style={StyleSheet.absoluteFill}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    height: 360,
    minHeight: 220,
    borderRadius: 20,
    overflow: "hidden",
    alignItems: "center",
    justifyContent: "center",
    gap: 12,
  },
  text: { textAlign: "center", paddingHorizontal: 24 },
});
