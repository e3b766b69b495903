import { StyleSheet, Text } from "react-native";
import { isYoungerChildBand } from "@/shared/kids/bandLimits";
import { kidsCopy, subjectLabel } from "@/shared/kids/kidsCopy";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { confirm } from "@/ui/sheets/confirm";
import { native, useMobileTokens } from "@/ui/theme/useTheme";
import { kidsApi } from "../kidsApi";
import type { TabProps } from "./useDashboard";

const copy = kidsCopy.dash;

export function ActivityTab({ dashboard, data }: TabProps) {
  useMobileTokens();
  const { profile, activity } = data;
  const clear = () => dashboard.act(() => kidsApi.activity.clear({ profileId: profile.id }));
  return (
    <>
      {!isYoungerChildBand(profile.ageBand) && (
        <Text style={[styles.note, { color: native.secondaryLabel }]}>{copy.summaryNote}</Text>
      )}
      <SettingsGroup>
        {activity.items.length === 0 && <SettingsRow title={copy.noChats} />}
        {activity.items.map(({ id, text, summary, subject, minutes }) => (
          <SettingsRow
            key={id}
            title={text ?? summary ?? ""}
            value={
              (subject ? subjectLabel(subject) : "") +
              (minutes ? ` · ${minutes}\u00a0${kidsCopy.controls.minutes}` : "")
            }
          />
        ))}
        <SettingsRow
          destructive
          title={copy.clearChats}
          disabled={dashboard.busy}
          onPress={() =>
            confirm(
              {
                title: copy.clearChatsTitle(profile.name),
                message: copy.clearChatsBody,
                action: copy.clearChats,
                cancel: kidsCopy.add.cancel,
              },
              clear,
            )
          }
        />
      </SettingsGroup>
    </>
  );
}

const styles = StyleSheet.create({ note: { fontSize: 14, lineHeight: 20, paddingHorizontal: 16 } });
