import { StyleSheet, View } from "react-native";
import { links } from "@/platform/links";
import { alertReason, kidsCopy } from "@/shared/kids/kidsCopy";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { confirm } from "@/ui/sheets/confirm";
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

const HELP_LINES = [
  ["188", "CVV 188"],
  ["190", "190"],
  ["192", "192"],
  ["100", "Disque 100"],
] as const;

export function AlertsTab({ dashboard, data }: TabProps) {
  const { alerts, profile } = data;
  const { act, busy } = dashboard;
  return (
    <SettingsGroup>
      {alerts.length === 0 && <SettingsRow title={copy.noAlerts} />}
      {alerts.flatMap((alert) => {
        const { id: alertId, at, severity, acknowledgedAt } = alert;
        const time = new Date(at).toLocaleString("pt-BR", WHEN);
        return [
          <SettingsRow
            key={alertId}
            title={alertReason(alert)}
            detail={`${profile.name} · ${time}`}
          />,
          severity === "critical" && <HelpLines key={`${alertId} help`} />,
          acknowledgedAt === null ? (
            <SettingsRow
              key={`${alertId} read`}
              tinted
              title={copy.markRead}
              disabled={busy}
              onPress={() => void act(() => kidsApi.alerts.acknowledge({ alertId }))}
            />
          ) : (
            <SettingsRow
              key={`${alertId} delete`}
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
                  () =>
                    act(() => kidsApi.alerts.delete({ alertId }), {
                      ...data,
                      alerts: alerts.filter(({ id }) => id !== alertId),
                    }),
                )
              }
            />
          ),
        ];
      })}
    </SettingsGroup>
  );
}

const HelpLines = () => (
  <View style={styles.lines}>
    {HELP_LINES.map(([number, label]) => (
      <NativeActionButton
        key={number}
        label={label}
        prominence="secondary"
        fill={false}
        onPress={() => void links.open(`tel:${number}`).catch(() => {})}
      />
    ))}
  </View>
);

const styles = StyleSheet.create({
  lines: { flexDirection: "row", flexWrap: "wrap", gap: 8, padding: 12 },
});
