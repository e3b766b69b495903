import { StyleSheet, Text } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { AlertView } from "@/ui/controls/AlertView";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { fontWeight, typeScale } from "@/ui/tokens/tokens";
import type { ComputerControl } from "./useComputerControl";

interface Props {
  control: ComputerControl;
  isRunning: boolean;
}

/** Why the computer did not start, or did not do what it should. Nothing while all is well. */
export function ComputerFailure({ control, isRunning }: Props) {
  const { t } = useI18n();
  const { destructive, foreground, mutedForeground } = useMobileTokens();
  const { message, bootComputer, isBooting } = control;
  const bootFailed = control.bootFailed && !isBooting;
  if (!bootFailed && !message) return null;
  const usual = t("Something went wrong while it was starting. Try again in a moment.");
  const muted = { color: mutedForeground };
  return (
    <AlertView style={styles.failure}>
      {bootFailed && !isRunning ? (
        <>
          <Text style={[styles.title, { color: destructive }]}>
            {t("Couldn't start the computer")}
          </Text>
          <Text style={[typeScale.secondary, { color: foreground }]}>{usual}</Text>
          {message && <Text style={[typeScale.footnote, muted]}>{message}</Text>}
        </>
      ) : (
        <Text style={[typeScale.secondary, muted]}>{message ?? usual}</Text>
      )}
      {bootFailed && (
        <NativeActionButton
          label={t("Try again")}
          onPress={() => void bootComputer({ showProgress: true, force: true }).catch(() => {})}
          style={styles.retry}
        />
      )}
    </AlertView>
  );
}

const styles = StyleSheet.create({
  failure: { gap: 6 },
  title: { ...typeScale.cardTitle, fontWeight: fontWeight.semibold },
  retry: { marginTop: 10 },
});
