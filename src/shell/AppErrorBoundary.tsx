/** Catches what fails while any screen is drawn, and offers a fresh start. */
import { Component, type ReactNode } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import { RENDER_ERROR, reportMobileError } from "@/client/monitoring/errorReporter";
import { completeMobileStartup } from "@/client/monitoring/startupWatchdog";
import { t } from "@/i18n/translate";
import { splash } from "@/platform/splash";
import { mobileTokens } from "@/ui/theme/appearanceStore";

export class AppErrorBoundary extends Component<{ children: ReactNode }, { failed: boolean }> {
  override state = { failed: false };

  static getDerivedStateFromError() {
    return { failed: true };
  }

  override componentDidCatch(error: unknown) {
    reportMobileError(error, RENDER_ERROR);
    // The failure may have come before the first screen, which would have done this.
    splash.hide().then(completeMobileStartup, () => {});
  }

  override render() {
    if (!this.state.failed) return this.props.children;
    const { background, primary, primaryForeground } = mobileTokens();
    return (
      <View style={[styles.page, { backgroundColor: background }]}>
        <Pressable
          accessibilityRole="button"
          onPress={() => this.setState({ failed: false })}
          style={({ pressed }) => [
            styles.button,
            { backgroundColor: primary },
            pressed && styles.pressed,
          ]}
        >
          <Text style={[styles.label, { color: primaryForeground }]}>{t("Try again")}</Text>
        </Pressable>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: "center", justifyContent: "center" },
  button: { borderRadius: 12, paddingHorizontal: 20, paddingVertical: 14 },
  pressed: { opacity: 0.7 },
  label: { fontSize: 16, fontWeight: "600" },
});
