import { StyleSheet, View } from "react-native";
import type { KidsAlert } from "@/shared/kids/kidsApi";
import { alertReason, kidsCopy } from "@/shared/kids/kidsCopy";
import { dateText } from "@/shared/locale/dateText";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { confirm } from "@/ui/sheets/confirm";
import { HelpLines } from "../HelpLines";
import { kidsApi } from "../kidsApi";
import type { TabProps } from "./useDashboard";

const copy = kidsCopy.dash;
const WHEN = {
  day: "2-digit",
  month: "2-digit",
  year: "numeric",
  hour: "2-digit",
  minute: "2-digit",
} as const;

const LINES = [
  ["188", "CVV 188"],
  ["190", "190"],
  ["192", "192"],
  ["100", "Disque 100"],
] as const;

export function AlertsTab(props: TabProps) {
  const { alerts } = props.data;
  return (
    <SettingsGroup>
      {alerts.length === 0 && <SettingsRow title={copy.noAlerts} />}
      {alerts.map((alert) => (
        <AlertRows key={alert.id} alert={alert} {...props} />
      ))}
    </SettingsGroup>
  );
}

/** No line parts an alert from what can be done about it. */
function AlertRows({ alert, dashboard: { act, busy }, data }: TabProps & { alert: KidsAlert }) {
  const { id: alertId, at, severity, acknowledgedAt } = alert;
  const time = dateText(new Date(at), "pt-BR", WHEN);
  const remove = () => act(() => kidsApi.alerts.delete({ alertId }));
  return (
    <View>
      <SettingsRow title={alertReason(alert)} detail={`${data.profile.name} · ${time}`} />
      {severity === "critical" && <HelpLines lines={LINES} style={styles.lines} />}
      {acknowledgedAt === null ? (
        <SettingsRow
          tinted
          title={copy.markRead}
          disabled={busy}
          onPress={() => void act(() => kidsApi.alerts.acknowledge({ alertId }))}
        />
      ) : (
        <SettingsRow
          destructive
          title={copy.deleteAlert}
          disabled={busy}
          onPress={() =>
            confirm(
              {
                title: copy.deleteAlertTitle,
                message: copy.deleteAlertBody,
                action: copy.deleteAlert,
                cancel: kidsCopy.add.cancel,
              },
              remove,
            )
          }
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ lines: { paddingHorizontal: 16, paddingVertical: 4 } });
