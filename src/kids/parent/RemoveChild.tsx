/** Deletes a child with everything that is kept of it, once the parent has typed its name. */
import { useState } from "react";
import { StyleSheet, Text, TextInput, View } from "react-native";
import { useOneAtATime } from "@/client/useOneAtATime";
import { useVisit } from "@/client/useVisit";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { goBack } from "@/ui/navigation/goBack";
import { native, useMobileTokens } from "@/ui/theme/useTheme";
import { kidsApi } from "../kidsApi";
import type { TabProps } from "./useDashboard";

const copy = kidsCopy.remove;

export function RemoveChild({ dashboard, data: { profile } }: TabProps) {
  const { foreground, border } = useMobileTokens();
  const [isOpen, setOpen] = useState(false);
  const [typed, setTyped] = useState("");
  const { busy, run } = useOneAtATime();
  const visit = useVisit();
  const confirmName = typed.trim();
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
      <SettingsRow
        destructive
        title={kidsCopy.dash.delete}
        aria-expanded={isOpen}
        onPress={() => setOpen(!isOpen)}
      />
      {isOpen && (
        <View style={styles.panel}>
          <Text style={[styles.title, { color: foreground }]}>{copy.title(profile.name)}</Text>
          <Text style={[styles.text, { color: native.secondaryLabel }]}>
            {`${copy.body} ${copy.confirm}`}
          </Text>
          <TextInput
            autoFocus
            accessibilityLabel={copy.confirm}
            autoCapitalize="none"
            autoCorrect={false}
            value={typed}
            onChangeText={setTyped}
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
      )}
    </SettingsGroup>
  );
}

const styles = StyleSheet.create({
  panel: { gap: 12, padding: 16 },
  title: { fontSize: 17, fontWeight: "600" },
  text: { fontSize: 15, lineHeight: 21 },
  field: { minHeight: 48, borderWidth: 1, borderRadius: 12, paddingHorizontal: 14, fontSize: 17 },
});
