/** What the app is built from, and under which terms. */
import { FlatList, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { accountQuery, seldomChanged } from "@/client/cache/queryCache";
import { useLoaded } from "@/client/screen/useLoaded";
import { useI18n } from "@/i18n/useI18n";
import { SettingsLabel } from "@/ui/controls/SettingsGroup";
import { useStackedSettings } from "@/ui/controls/textScaling";
import { column } from "@/ui/layout/column";
import { LoadState } from "@/ui/layout/LoadState";
import { useSideInsets } from "@/ui/layout/useSplitView";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { type LegalNotices, noticeSections } from "./noticeSections";

type Section = ReturnType<typeof noticeSections>[number];

export function LegalNoticesScreen() {
  useI18n();
  const { background } = useMobileTokens();
  const { bottom } = useSafeAreaInsets();
  const { data: notices, ...loading } = useLoaded({
    ...accountQuery("legal notices", loadNotices),
    ...seldomChanged,
  });
  return (
    <FlatList
      keyboardShouldPersistTaps="handled"
      data={notices && noticeSections(notices)}
      initialNumToRender={6}
      keyExtractor={({ key }) => key}
      renderItem={({ item }) => <NoticeSection section={item} />}
      ListEmptyComponent={<LoadState {...loading} />}
      style={[styles.page, { backgroundColor: background }, useSideInsets()]}
      contentContainerStyle={[styles.content, { paddingBottom: bottom + 32 }]}
    />
  );
}

/** The notices are large, and few people read them. */
const loadNotices = async () =>
  (await import("./legalNotices.json")).default as unknown as LegalNotices;

function NoticeSection({ section: { key, heading, body } }: { section: Section }) {
  const { foreground, mutedForeground } = useMobileTokens();
  const paddingHorizontal = useStackedSettings() ? 12 : 16;
  const look = key === "intro" ? [styles.intro, { color: foreground }] : styles.text;
  return (
    <View style={styles.section}>
      {heading && <SettingsLabel>{heading}</SettingsLabel>}
      <Text selectable style={[{ color: mutedForeground, paddingHorizontal }, look]}>
        {body}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { ...column, padding: 16, gap: 24 },
  section: { gap: 7 },
  intro: { fontSize: 15, lineHeight: 22 },
  text: { fontSize: 13, lineHeight: 18 },
});
