import { StyleSheet, Text, View } from "react-native";
import { kidsCopy, subjectLabel } from "@/shared/kids/kidsCopy";
import { dateText } from "@/shared/locale/dateText";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { confirm } from "@/ui/sheets/confirm";
import { native, useMobileTokens } from "@/ui/theme/useTheme";
import { kidsApi } from "../kidsApi";
import type { TabProps } from "./useDashboard";

const copy = kidsCopy.dash;
const DAY = { day: "numeric", month: "long", timeZone: "UTC" } as const;

export function ReportTab({ dashboard, data: { report } }: TabProps) {
  useMobileTokens();
  if (!report) {
    return <Text style={[styles.note, { color: native.secondaryLabel }]}>{copy.noReport}</Text>;
  }
  const { id: reportId, periodStart, totalMinutes, safetyAlertCount, subjects, summaries } = report;
  const remove = () => dashboard.act(() => kidsApi.report.delete({ reportId }));
  return (
    <SettingsGroup label={copy.reportTitle(dateText(new Date(periodStart), "pt-BR", DAY))}>
      <WeekChart days={report.days} totalMinutes={totalMinutes} />
      <SettingsRow
        title={`${Math.floor(totalMinutes / 60)} h ${totalMinutes % 60} min`}
        value={`${copy.tabs.alerts}: ${safetyAlertCount}`}
      />
      {subjects.map(({ subject, count }) => (
        <SettingsRow key={subject} title={subjectLabel(subject)} value={String(count)} />
      ))}
      {summaries?.map((text) => (
        <SettingsRow key={text} title={text} />
      ))}
      <SettingsRow
        destructive
        title={copy.deleteReport}
        disabled={dashboard.busy}
        onPress={() =>
          confirm(
            {
              title: copy.deleteReportTitle,
              message: copy.deleteReportBody,
              action: copy.deleteReport,
              cancel: kidsCopy.add.cancel,
            },
            remove,
          )
        }
      />
    </SettingsGroup>
  );
}

interface ChartProps {
  days: readonly { date: string; minutes: number }[];
  totalMinutes: number;
}

const TALLEST = 72;
const SHORTEST = 4;

function WeekChart({ days, totalMinutes }: ChartProps) {
  const { foreground } = useMobileTokens();
  const most = Math.max(1, ...days.map(({ minutes }) => minutes));
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={`${totalMinutes} ${kidsCopy.controls.minutes}`}
      style={styles.chart}
    >
      {days.map(({ date, minutes }) => (
        <View
          key={date}
          style={[
            styles.bar,
            { height: Math.max(SHORTEST, (minutes / most) * TALLEST), backgroundColor: foreground },
          ]}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  note: { fontSize: 15, lineHeight: 21, paddingHorizontal: 16 },
  chart: {
    height: 80 + 24,
    flexDirection: "row",
    alignItems: "flex-end",
    gap: 10,
    paddingHorizontal: 16,
    paddingVertical: 12,
  },
  bar: { flex: 1, borderRadius: 4 },
});
