/** Where the account is signed in, and the way to end that. */
import { useFocusEffect } from "expo-router";
import { useCallback, useRef, useState } from "react";
import {
  type LoginSession,
  listAccountSessions,
  revokeAccountSession,
  revokeOtherAccountSessions,
} from "@/client/auth/accountSessions";
import { useOneAtATime } from "@/client/useOneAtATime";
import { dateLocaleForUi } from "@/i18n/activeLocale";
import { useI18n } from "@/i18n/useI18n";
import { dialogs } from "@/platform/dialogs";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { sessionLabel } from "./sessionLabel";

const WHEN = { day: "2-digit", month: "short", hour: "2-digit", minute: "2-digit" } as const;

export function SessionsScreen() {
  const { t, locale } = useI18n();
  const { sessions, busy, act } = useSessions();
  const confirm = (title: string, message: string | undefined, action: () => Promise<void>) =>
    dialogs.alert(title, message, [
      { text: t("Cancel"), style: "cancel" },
      { text: t("Sign out"), style: "destructive", onPress: () => void act(action) },
    ]);
  const time = (date: string) => {
    const isKnown = !Number.isNaN(Date.parse(date));
    return isKnown ? new Date(date).toLocaleString(dateLocaleForUi(locale), WHEN) : undefined;
  };
  if (!sessions) return <SettingsPage>{null}</SettingsPage>;
  return (
    <SettingsPage>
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
              onPress={() => confirm(t("Sign out this device?"), title, signOut)}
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
              confirm(t("Sign out other sessions"), undefined, revokeOtherAccountSessions)
            }
          />
        </SettingsGroup>
      )}
    </SettingsPage>
  );
}

function useSessions() {
  const { t } = useI18n();
  const [sessions, setSessions] = useState<LoginSession[]>();
  const { busy, run } = useOneAtATime();
  const loads = useRef(0);
  const load = useCallback(() => {
    loads.current += 1;
    const own = loads.current;
    // A slow answer must not bring back a session that has been signed out since.
    const show = (list: LoginSession[]) => {
      if (own === loads.current) setSessions(list);
    };
    listAccountSessions().then(show, () => show([]));
  }, []);
  useFocusEffect(load);
  const act = (action: () => Promise<void>) =>
    run(async () => {
      await action().catch(() => dialogs.alert(t("Could not sign out")));
      load();
    });
  return { sessions, busy, act };
}
