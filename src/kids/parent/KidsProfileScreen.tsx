/** A parent's page for one child. Nothing of it shows under another. */
import { router, useLocalSearchParams } from "expo-router";
import { useRef, useState } from "react";
import { type ScrollView, StyleSheet, Text, View } from "react-native";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { AlertView } from "@/ui/controls/AlertView";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { NativeSegmentedControl } from "@/ui/controls/NativeSegmentedControl";
import { LateGroups } from "@/ui/layout/LateGroups";
import { PageError } from "@/ui/layout/PageMessages";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { native, useMobileTokens } from "@/ui/theme/useTheme";
import { KidsAvatar } from "../KidsAvatar";
import { ActivityTab } from "./ActivityTab";
import { AlertsTab } from "./AlertsTab";
import { ControlsTab } from "./ControlsTab";
import { KidsLoadState } from "./KidsLoadState";
import { ReportTab } from "./ReportTab";
import { type Kept, type TabProps, useDashboard } from "./useDashboard";

const copy = kidsCopy.dash;

const TABS = {
  activity: ActivityTab,
  controls: ControlsTab,
  alerts: AlertsTab,
  reports: ReportTab,
};
type Tab = keyof typeof TABS;

export function KidsProfileScreen() {
  const { id = "", tab } = useLocalSearchParams<{ id?: string; tab?: string }>();
  const first = tab === "alerts" ? tab : "activity";
  return <Profile key={`${id} ${first}`} id={id} first={first} />;
}

function Profile({ id, first }: { id: string; first: Tab }) {
  const dashboard = useDashboard(id);
  const { data, reload } = dashboard;
  const list = useRef<ScrollView>(null);
  const scrollToEnd = (afterMs: number) =>
    void setTimeout(() => list.current?.scrollToEnd({ animated: true }), afterMs);
  return (
    <SettingsPage ref={list}>
      {data ? (
        <Child dashboard={dashboard} data={data} scrollToEnd={scrollToEnd} first={first} />
      ) : (
        <KidsLoadState failed={dashboard.error !== undefined} reload={reload} />
      )}
    </SettingsPage>
  );
}

interface ChildProps extends Omit<TabProps, "kept" | "keep"> {
  first: Tab;
}

function Child({ dashboard, data, scrollToEnd, first }: ChildProps) {
  const { foreground } = useMobileTokens();
  const [tab, setTab] = useState(first);
  const [kept, setKept] = useState<Kept>({});
  const keep = (change: Kept) => setKept((held) => ({ ...held, ...change }));
  const { profile, alerts } = data;
  const unread = alerts.filter(({ acknowledgedAt }) => acknowledgedAt === null).length;
  const Content = TABS[tab];
  return (
    <>
      <View style={styles.header}>
        <KidsAvatar profile={profile} size={56} />
        <View style={styles.names}>
          <Text accessibilityRole="header" style={[styles.name, { color: foreground }]}>
            {profile.name}
          </Text>
          <Text style={[styles.band, { color: native.secondaryLabel }]}>
            {kidsCopy.bandLabel[profile.ageBand]}
          </Text>
        </View>
      </View>
      <NativeActionButton
        label={copy.openAs(profile.name)}
        onPress={() => router.push({ pathname: "/kids-pin", params: { id: profile.id } })}
      />
      <NativeSegmentedControl
        accessibilityLabel={kidsCopy.entry.section}
        value={tab}
        onChange={setTab}
        options={[
          { value: "activity", label: copy.tabs.activity },
          { value: "controls", label: copy.tabs.controls },
          { value: "alerts", label: copy.tabs.alerts + (unread > 0 ? ` (${unread})` : "") },
          { value: "reports", label: copy.tabs.reports },
        ]}
      />
      <LateGroups>
        {dashboard.isStale && (
          <AlertView style={styles.stale}>
            <Text style={[styles.band, { color: foreground }]}>{kidsCopy.controls.stale}</Text>
            <NativeActionButton
              label={kidsCopy.controls.refresh}
              prominence="secondary"
              fill={false}
              onPress={() => void dashboard.reload()}
            />
          </AlertView>
        )}
      </LateGroups>
      <PageError>{dashboard.failure}</PageError>
      <Content
        dashboard={dashboard}
        data={data}
        kept={kept}
        keep={keep}
        scrollToEnd={scrollToEnd}
      />
    </>
  );
}

const styles = StyleSheet.create({
  header: { flexDirection: "row", alignItems: "center", gap: 14 },
  names: { flex: 1 },
  name: { fontSize: 24, lineHeight: 31, fontWeight: "700" },
  band: { fontSize: 15, lineHeight: 21 },
  stale: { gap: 8 },
});
