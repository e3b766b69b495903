/** The parent's way into kids mode: the children, and room for one more. */
import { router } from "expo-router";
import { StyleSheet, Text, View } from "react-native";
import { useLoaded } from "@/client/useLoaded";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { Mascot } from "@/ui/brand/Mascot";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { LoadState } from "@/ui/layout/LoadState";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { native, useMobileTokens } from "@/ui/theme/useTheme";
import { KidsAvatar } from "../KidsAvatar";
import { kidsApi } from "../kidsApi";

const copy = kidsCopy.entry;

export function KidsScreen() {
  const loaded = useLoaded(() => kidsApi.summary(), kidsCopy.states.error);
  const { data } = loaded;
  const add = (
    <SettingsRow
      prominent
      title={copy.add}
      chevron="right"
      onPress={() => router.push("/kids-add")}
    />
  );
  if (!data) {
    return (
      <SettingsPage>
        <LoadState {...loaded} />
      </SettingsPage>
    );
  }
  if (data.profiles.length === 0) {
    return (
      <SettingsPage>
        <SettingsGroup>
          <Invitation />
          {add}
        </SettingsGroup>
      </SettingsPage>
    );
  }
  return (
    <SettingsPage>
      <SettingsGroup>
        {data.profiles.map((profile) => (
          <SettingsRow
            key={profile.id}
            leading={<KidsAvatar profile={profile} size={40} />}
            title={profile.name}
            detail={kidsCopy.bandLabel[profile.ageBand]}
            chevron="right"
            onPress={() => router.push({ pathname: "/kids-profile", params: { id: profile.id } })}
          />
        ))}
      </SettingsGroup>
      <SettingsGroup>{add}</SettingsGroup>
    </SettingsPage>
  );
}

function Invitation() {
  const { foreground } = useMobileTokens();
  return (
    <View style={styles.invitation}>
      <Mascot size={130} />
      <Text style={[styles.title, { color: foreground }]}>{copy.emptyTitle}</Text>
      <Text style={[styles.body, { color: native.secondaryLabel }]}>{copy.emptyBody}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  invitation: { alignItems: "center", gap: 6, padding: 24 },
  title: { fontSize: 18, fontWeight: "600", textAlign: "center" },
  body: { fontSize: 15, lineHeight: 21, textAlign: "center" },
});
