/** The parent's way into kids mode: the children, and room for one more. */
import { router } from "expo-router";
import { StyleSheet, Text, View } from "react-native";
import { adoptTimeZone, differentTimeZone } from "@/client/adoptTimeZone";
import { rpcQuery } from "@/client/cache/queryCache";
import { useNewAlerts } from "@/client/kidsAlerts";
import { rpc } from "@/client/rpc/rpc";
import { useAction } from "@/client/screen/useAction";
import { useLoaded } from "@/client/screen/useLoaded";
import type { ChildProfile } from "@/contract/kids/profiles";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { Mascot } from "@/ui/brand/Mascot";
import { CountBadge } from "@/ui/controls/CountBadge";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { LateGroups } from "@/ui/layout/LateGroups";
import { PageError } from "@/ui/layout/PageMessages";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { native, useMobileTokens } from "@/ui/theme/useTheme";
import { KidsAvatar } from "../KidsAvatar";
import { useKidsSummary } from "../useKidsSummary";
import { KidsLoadState } from "./KidsLoadState";

const copy = kidsCopy.entry;

export function KidsScreen() {
  const { summary, failed, reload } = useKidsSummary();
  const countAlerts = useNewAlerts();
  const add = (
    <SettingsRow
      prominent
      title={copy.add}
      chevron="right"
      onPress={() => router.push("/kids-add")}
    />
  );
  if (!summary) {
    return (
      <SettingsPage>
        <KidsLoadState failed={failed} reload={reload} />
      </SettingsPage>
    );
  }
  if (summary.profiles.length === 0) {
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
      <LateGroups>
        <TimeZone isSet={summary.timezoneSet} />
        <SettingsGroup>
          {summary.profiles.map((profile) => (
            <ChildRow key={profile.id} profile={profile} alerts={countAlerts(profile.id)} />
          ))}
        </SettingsGroup>
      </LateGroups>
      <SettingsGroup>{add}</SettingsGroup>
    </SettingsPage>
  );
}

function ChildRow({ profile, alerts }: { profile: ChildProfile; alerts: number }) {
  const { id, name, ageBand } = profile;
  const params = alerts > 0 ? { id, tab: "alerts" } : { id };
  return (
    <SettingsRow
      leading={<KidsAvatar profile={profile} size={40} />}
      title={name}
      detail={kidsCopy.bandLabel[ageBand]}
      trailing={<CountBadge count={alerts} label={copy.newAlerts(alerts)} />}
      chevron="right"
      onPress={() => router.push({ pathname: "/kids-profile", params })}
    />
  );
}

/** The time zone decides what a day is, and when a child has to rest. */
function TimeZone({ isSet }: { isSet: boolean }) {
  const { data: me } = useLoaded(rpcQuery("me"));
  const { busy, error, run } = useAction();
  const timezone = differentTimeZone(me?.timezone);
  if (isSet && !timezone) return null;
  const adopt = async () => {
    const sent = timezone
      ? rpc("preferences/update", { timezone })
      : adoptTimeZone({ timezone: null });
    await sent.catch(() => {
      throw new Error(kidsCopy.states.error);
    });
  };
  return (
    <>
      <SettingsGroup>
        <SettingsRow title={isSet ? copy.otherTimeZone : copy.noTimeZone} />
        <SettingsRow
          tinted
          title={copy.adoptTimeZone}
          disabled={busy}
          onPress={() => void run(adopt)}
        />
      </SettingsGroup>
      <PageError>{error}</PageError>
    </>
  );
}

function Invitation() {
  const { foreground } = useMobileTokens();
  return (
    <View style={styles.invitation}>
      <Mascot size={138} />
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
