/** A bot's computer: how it stands, what its screen shows, and a way to work there oneself. */
import { useLocalSearchParams, useNavigation } from "expo-router";
import { type ReactNode, useLayoutEffect } from "react";
import { ScrollView, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useI18n } from "@/i18n/useI18n";
import { displayName } from "@/shared/identity/displayName";
import { useStackedSettings } from "@/ui/controls/textScaling";
import { LateGroups } from "@/ui/layout/LateGroups";
import { useSideInsets } from "@/ui/layout/useSplitView";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { ComputerFailure } from "./ComputerFailure";
import { ComputerModePicker } from "./ComputerModePicker";
import { ComputerPreview } from "./ComputerPreview";
import { ComputerWindow } from "./ComputerWindow";
import { ControlActions, RetryScreen } from "./ControlActions";
import { computerLabel, controlLabel } from "./computerLabels";
import { ComputerMaintenanceActions } from "./maintenance/ComputerMaintenanceActions";
import { useBotComputer } from "./useBotComputer";

export function Computer() {
  const { botId = "", name } = useLocalSearchParams<{ botId?: string; name?: string }>();
  // Nothing of one bot's computer may show under another.
  return <BotComputer key={botId} botId={botId} name={name} />;
}

function BotComputer({ botId, name: given }: { botId: string; name: string | undefined }) {
  const { t } = useI18n();
  const name = displayName(given, t("Bot"));
  const computer = useBotComputer(botId, name);
  const { now, control, open } = computer;
  const { status, refresh } = now;
  const title = computerLabel(status?.mode, name);
  const navigation = useNavigation();
  useLayoutEffect(() => navigation.setOptions({ title }), [navigation, title]);
  return (
    <Page>
      {/* Below, a small window would hide them. */}
      <LateGroups gap={GAP}>
        <ComputerFailure control={control} isRunning={now.isRunning} />
        <RetryScreen computer={computer} />
      </LateGroups>
      <ComputerPreview computer={computer} />
      <ComputerMaintenanceActions
        botId={botId}
        computer={status}
        onChanged={() => refresh.refresh()}
      >
        <ControlLine label={controlLabel(status, name, botId)}>
          <ControlActions computer={computer} onTake={() => void open(true)} />
        </ControlLine>
      </ComputerMaintenanceActions>
      <ComputerModePicker
        value={status?.mode}
        disabled={control.isSwitching || control.isBooting}
        onChange={(mode) => void control.setComputerMode(mode)}
      />
      {computer.isWindowOpen && <ComputerWindow title={title} computer={computer} />}
    </Page>
  );
}

function Page({ children }: { children: ReactNode }) {
  const { background } = useMobileTokens();
  const { bottom } = useSafeAreaInsets();
  return (
    <ScrollView
      // The window belongs to this page, which else takes all presses there while a keyboard is open.
      keyboardShouldPersistTaps="handled"
      style={[{ backgroundColor: background }, useSideInsets()]}
      contentContainerStyle={[styles.page, { paddingBottom: bottom + 24 }]}
    >
      {children}
    </ScrollView>
  );
}

/** Who has the computer, and what can be done about it. */
function ControlLine({ label, children }: { label: string; children: ReactNode }) {
  const { mutedForeground } = useMobileTokens();
  const isStacked = useStackedSettings();
  return (
    <View style={isStacked ? styles.stacked : styles.line}>
      <Text style={[typeScale.secondary, styles.label, { color: mutedForeground }]}>{label}</Text>
      {children}
    </View>
  );
}

const GAP = 16;

const styles = StyleSheet.create({
  page: { width: "100%", maxWidth: 760, alignSelf: "center", padding: 16, gap: GAP },
  line: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: 12 },
  stacked: { alignItems: "flex-start", gap: 12 },
  label: { flexGrow: 1 },
});
