/** The first page of the settings: everything about the account and the app, in the order of the page. */
import { useLocalSearchParams } from "expo-router";
import { fetchAccountSecurity } from "@/client/auth/account";
import { accountQuery, rpcQuery, seldomChanged } from "@/client/cache/queryCache";
import { together, useLoaded } from "@/client/screen/useLoaded";
import { useOneAtATime } from "@/client/screen/useOneAtATime";
import { useModelSettingsVisible } from "@/client/server/hostedService";
import { UI_LOCALE_LABELS, type UiLocale } from "@/i18n/uiLocales";
import { useI18n } from "@/i18n/useI18n";
import { SettingsGroup } from "@/ui/controls/SettingsGroup";
import { LateGroups } from "@/ui/layout/LateGroups";
import { PageError } from "@/ui/layout/PageMessages";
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
  const account = useLoaded(rpcQuery("me"));
  const usage = useLoaded(rpcQuery("usage/summary"));
  const security = useLoaded({
    ...accountQuery("auth/account-security", fetchAccountSecurity),
    ...seldomChanged,
  });
  const { reload } = together({ account, usage, security });
  const showsUsage = useModelSettingsVisible() && !isAboutUsage;
  /** Signing out, linking another service and deleting the account keep out of each other's way. */
  const turn = useOneAtATime();
  return (
    <SettingsPage>
      {isAboutUsage && <UsageGroups usage={usage.data} />}
      <ProfileGroup account={account}>{showsUsage && <UsageRow usage={usage.data} />}</ProfileGroup>
      <LateGroups>
        <SecurityGroup security={security.data} turn={turn} />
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
      <LinksGroup hasWallet={Boolean(account.data?.paymentWalletProvider)} disabled={turn.busy} />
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
      <PageError onRetry={() => void reload()}>{account.error}</PageError>
    </SettingsPage>
  );
}
