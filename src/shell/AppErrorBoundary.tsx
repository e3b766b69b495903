/** Catches what fails while any screen is drawn, and offers a fresh start. */
import { Component, type ReactNode } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import { forgetUnusedAnswers } from "@/client/cache/queryCache";
import { RENDER_ERROR, reportMobileError } from "@/client/monitoring/errorReporter";
import { completeMobileStartup } from "@/client/monitoring/startupWatchdog";
import { t } from "@/i18n/translate";
import { splash } from "@/platform/splash";
import { mobileTokens } from "@/ui/theme/appearanceStore";

interface Props {
  children: ReactNode;
  /** Stands above the button. */
  message?: string;
}

export class AppErrorBoundary extends Component<Props, { failed: boolean }> {
  override state = { failed: false };

  static getDerivedStateFromError() {
    return { failed: true };
  }

  override componentDidCatch(error: unknown) {
    reportMobileError(error, RENDER_ERROR);
    // The failure may have come before the first screen, which would have hidden the splash.
    splash.hide().then(completeMobileStartup, () => {});
  }

  private readonly tryAgain = () => {
    forgetUnusedAnswers();
    this.setState({ failed: false });
  };

  override render() {
    const { children, message } = this.props;
    if (!this.state.failed) return children;
    const { background, foreground, primary, primaryForeground } = mobileTokens();
    return (
      <View style={[styles.page, { backgroundColor: background }]}>
        {message && (
          <Text accessibilityRole="alert" style={[styles.message, { color: foreground }]}>
            {message}
          </Text>
        )}
        <Pressable
          accessibilityRole="button"
          onPress={this.tryAgain}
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
  page: { flex: 1, alignItems: "center", justifyContent: "center", gap: 16, padding: 24 },
  message: { fontSize: 16, lineHeight: 22, textAlign: "center" },
  button: { borderRadius: 12, paddingHorizontal: 20, paddingVertical: 14 },
  pressed: { opacity: 0.7 },
  label: { fontSize: 16, fontWeight: "600" },
});
