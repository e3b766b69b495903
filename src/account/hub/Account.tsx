/** The first page of the settings: everything about the account and the app, in the order of the page. */
import { useFocusEffect, useLocalSearchParams } from "expo-router";
import { useCallback, useRef, useState } from "react";
import { fetchAccountSecurity } from "@/client/auth/account";
import { rpc } from "@/client/rpc/rpc";
import { useModelSettingsVisible } from "@/client/server/hostedService";
import { useLastState } from "@/client/useLastShown";
import { useOneAtATime } from "@/client/useOneAtATime";
import { UI_LOCALE_LABELS, type UiLocale } from "@/i18n/uiLocales";
import { useI18n } from "@/i18n/useI18n";
import { SettingsGroup } from "@/ui/controls/SettingsGroup";
import { LateGroups } from "@/ui/layout/LateGroups";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { AdvancedGroup } from "./AdvancedGroup";
import { AppearanceSection } from "./AppearanceSection";
import { ArchivedGroup } from "./ArchivedGroup";
import { DeleteAccount } from "./DeleteAccount";
import { ExportGroup } from "./ExportGroup";
import { HubLink } from "./HubLink";
import { LinksGroup } from "./LinksGroup";
import { NotificationsGroup } from "./NotificationsGroup";
import { PasskeysGroup } from "./PasskeysGroup";
import { ProfileGroup } from "./ProfileGroup";
import { SecurityGroup } from "./SecurityGroup";
import { SignOut } from "./SignOut";
import { SupportGroup } from "./SupportGroup";
import { TrustedSites } from "./TrustedSites";
import { UsageGroups, UsageRow } from "./Usage";
import { VersionFooter } from "./VersionFooter";

export function Account() {
  const { t, locale } = useI18n();
  const isAboutUsage = useLocalSearchParams<{ focus?: string }>().focus === "usage";
  const [account, setAccount] = useReadOnce("account", () => rpc("me"));
  const [usage] = useReadOnce("usage", () => rpc("usage/summary"));
  const [security, , loadSecurity] = useReadOnce("security", fetchAccountSecurity);
  const showsUsage = useModelSettingsVisible() && !isAboutUsage;
  /** Signing out, linking another service and deleting the account keep out of each other's way. */
  const turn = useOneAtATime();
  return (
    <SettingsPage>
      {isAboutUsage && <UsageGroups usage={usage} />}
      <ProfileGroup account={account} onChange={setAccount}>
        {showsUsage && <UsageRow usage={usage} />}
      </ProfileGroup>
      <LateGroups>
        <SecurityGroup security={security} reload={loadSecurity} turn={turn} />
        <PasskeysGroup />
        <TrustedSites />
      </LateGroups>
      <AppearanceSection />
      <SettingsGroup>
        <HubLink
          title={t("Language")}
          value={UI_LOCALE_LABELS[locale as UiLocale]}
          href="/language"
        />
      </SettingsGroup>
      <NotificationsGroup />
      <LinksGroup hasWallet={Boolean(account?.paymentWalletProvider)} disabled={turn.busy} />
      <AdvancedGroup />
      <SignOut turn={turn} />
      <LateGroups>
        <ArchivedGroup />
      </LateGroups>
      <SupportGroup />
      <SettingsGroup>
        <HubLink title={t("Legal notices")} href="/legal-notices" />
      </SettingsGroup>
      <ExportGroup isLeaving={turn.busy} />
      <VersionFooter />
      <DeleteAccount turn={turn} />
    </SettingsPage>
  );
}

/**
 * Read when the page opens. What fails leaves its rows out, or still, and is tried again when the
 * user comes back to the page.
 */
function useReadOnce<T>(name: string, read: () => Promise<T>) {
  const [data, setData] = useLastState<T>(name);
  const [load] = useState(() => async () => setData(await read()));
  const isDue = useRef(true);
  useFocusEffect(
    useCallback(() => {
      if (!isDue.current) return;
      isDue.current = false;
      load().catch(() => {
        isDue.current = true;
      });
    }, [load]),
  );
  return [data, setData, load] as const;
}
