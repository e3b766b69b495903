/** Where the account is signed in, and the way to end that. */
import {
  type LoginSession,
  listAccountSessions,
  revokeAccountSession,
  revokeOtherAccountSessions,
} from "@/client/auth/accountSessions";
import { accountQuery } from "@/client/cache/queryCache";
import { useLoaded } from "@/client/screen/useLoaded";
import { useOneAtATime } from "@/client/screen/useOneAtATime";
import { dayAndClock } from "@/i18n/relativeTime";
import { useI18n } from "@/i18n/useI18n";
import { dialogs } from "@/platform/dialogs";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { LoadState } from "@/ui/layout/LoadState";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { sessionLabel } from "./sessionLabel";

export function SessionsScreen() {
  const { t } = useI18n();
  const { busy, act, ...loaded } = useSessions();
  const { data: sessions = [] } = loaded;
  const confirm = (
    title: string,
    message: string | undefined,
    action: () => Promise<void>,
    staysSignedIn: (session: LoginSession) => boolean,
  ) => {
    const onPress = () => void act(action, staysSignedIn);
    dialogs.alert(title, message, [
      { text: t("Cancel"), style: "cancel" },
      { text: t("Sign out"), style: "destructive", onPress },
    ]);
  };
  const time = (date: string) => {
    const isKnown = !Number.isNaN(Date.parse(date));
    return isKnown ? dayAndClock(new Date(date)) : undefined;
  };
  return (
    <SettingsPage>
      <LoadState {...loaded} />
      <SettingsGroup>
        {sessions.map(({ id, userAgent, updatedAt, current }) => {
          const title = sessionLabel(userAgent) ?? t("Unknown device");
          if (current) return <SettingsRow key={id} title={title} detail={t("This device")} />;
          const signOut = () => revokeAccountSession(id);
          return (
            <SettingsRow
              key={id}
              title={title}
              detail={time(updatedAt)}
              value={t("Sign out")}
              chevron="right"
              disabled={busy}
              onPress={() =>
                confirm(t("Sign out this device?"), title, signOut, (other) => other.id !== id)
              }
            />
          );
        })}
      </SettingsGroup>
      {sessions.some(({ current }) => !current) && (
        <SettingsGroup>
          <SettingsRow
            destructive
            title={t("Sign out other sessions")}
            disabled={busy}
            onPress={() =>
              confirm(
                t("Sign out other sessions"),
                undefined,
                revokeOtherAccountSessions,
                (session) => session.current,
              )
            }
          />
        </SettingsGroup>
      )}
    </SettingsPage>
  );
}

function useSessions() {
  const { t } = useI18n();
  const loaded = useLoaded(accountQuery("auth/sessions", listAccountSessions));
  const { busy, run } = useOneAtATime();
  const act = (action: () => Promise<void>, staysSignedIn: (session: LoginSession) => boolean) =>
    run(() =>
      loaded
        .save((sessions) => sessions.filter(staysSignedIn), action)
        .catch(() => dialogs.alert(t("Could not sign out"))),
    );
  return { ...loaded, busy, act };
}
