/** Deletes a child with everything that is kept of it, once the parent has typed its name. */
import { StyleSheet, Text, TextInput, View } from "react-native";
import { useOneAtATime } from "@/client/screen/useOneAtATime";
import { useVisit } from "@/client/screen/useVisit";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsGroup } from "@/ui/controls/SettingsGroup";
import { goBack } from "@/ui/navigation/goBack";
import { native, useMobileTokens } from "@/ui/theme/useTheme";
import { kidsApi } from "../kidsApi";
import type { TabProps } from "./useDashboard";

const copy = kidsCopy.remove;
const KEYBOARD_OPEN_MS = 300;

export function RemovalPanel({ dashboard, data: { profile }, kept, keep, scrollToEnd }: TabProps) {
  const { foreground, border } = useMobileTokens();
  const { busy, run } = useOneAtATime();
  const visit = useVisit();
  const { typedName = "" } = kept;
  const confirmName = typedName.trim();
  const remove = async () => {
    const isHere = visit();
    try {
      await kidsApi.profile.delete({ profileId: profile.id, confirmName });
      if (isHere()) goBack();
    } catch {
      dashboard.setFailure(kidsCopy.states.error);
    }
  };
  return (
    <SettingsGroup>
      <View style={styles.panel}>
        <Text style={[styles.title, { color: foreground }]}>{copy.title(profile.name)}</Text>
        <Text style={[styles.text, { color: native.secondaryLabel }]}>
          {`${copy.body} ${copy.confirm}`}
        </Text>
        <TextInput
          accessibilityLabel={copy.confirm}
          autoCapitalize="none"
          autoCorrect={false}
          value={typedName}
          onChangeText={(text) => keep({ typedName: text })}
          onFocus={() => scrollToEnd(KEYBOARD_OPEN_MS)}
          style={[styles.field, { color: foreground, borderColor: border }]}
        />
        <NativeActionButton
          label={copy.action}
          prominence="destructive"
          disabled={confirmName !== profile.name}
          busy={busy}
          onPress={() => void run(remove)}
        />
      </View>
    </SettingsGroup>
  );
}

const styles = StyleSheet.create({
  panel: { gap: 12, padding: 16 },
  title: { fontSize: 17, fontWeight: "600" },
  text: { fontSize: 15, lineHeight: 21 },
  field: { minHeight: 48, borderWidth: 1, borderRadius: 12, paddingHorizontal: 14, fontSize: 17 },
});
