/** The first page of the settings: who is signed in, and what can be changed. */
import { type Href, router, useFocusEffect } from "expo-router";
import { useCallback, useEffect, useState } from "react";
import { StyleSheet, Text, View } from "react-native";
import { fetchAccountSecurity, signOut } from "@/client/auth/account";
import {
  loadTrustedLinkSites,
  removeTrustedLinkSite,
  useTrustedLinkSites,
} from "@/client/cache/trustedLinkSites";
import { archivedChatCounts, loadArchivedChats } from "@/client/chats/archivedChats";
import { errorText } from "@/client/errors/errorText";
import { rpc } from "@/client/rpc/rpc";
import type { AccountSecurity } from "@/contract/account/signIn";
import type { ProcedureReply } from "@/contract/procedures/types";
import { UI_LOCALE_LABELS, type UiLocale } from "@/i18n/uiLocales";
import { useI18n } from "@/i18n/useI18n";
import { dialogs } from "@/platform/dialogs";
import { links } from "@/platform/links";
import { AppMark } from "@/ui/brand/AppMark";
import { ErrorText } from "@/ui/controls/ErrorText";
import { MenuView } from "@/ui/controls/MenuView";
import { NameDialog } from "@/ui/controls/NameDialog";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { useMobileTokens, useResolvedAppearance } from "@/ui/theme/useTheme";
import { formatUpdateLabel, nativeVersion, runningUpdate } from "../info/appVersion";
import { replaceWithSignIn } from "../signIn/signInRoute";
import { DeleteAccount } from "./DeleteAccount";
import { AdvancedGroup, AppearanceSection } from "./DisplaySettings";
import { useAccountName } from "./useAccountName";

const HELP_URL = `${process.env.EXPO_PUBLIC_SITE_URL ?? "https://example.com"}/docs/`;

export function Account() {
  const { t, locale } = useI18n();
  const { account, setAccount, security } = useAccountRecords();
  const name = useAccountName(account, setAccount);
  const archived = useArchivedTotal();
  const canChangePassword = security?.hasPassword && security.passwordChangeEnabled !== false;
  return (
    <SettingsPage>
      <SettingsGroup>
        <SettingsRow
          prominent
          title={name.label}
          detail={name.email}
          accessibilityLabel={t("Edit name")}
          accessibilityValue={{ text: [name.label, name.email].filter(Boolean).join(", ") }}
          chevron="right"
          disabled={!account}
          dimmed={name.saving}
          onPress={name.edit}
        />
      </SettingsGroup>
      <SettingsGroup>
        {canChangePassword && <LinkRow title={t("Change password")} href="/change-password" />}
      </SettingsGroup>
      <TrustedSites />
      <AppearanceSection />
      <SettingsGroup>
        <LinkRow
          title={t("Language")}
          value={UI_LOCALE_LABELS[locale as UiLocale]}
          href="/language"
        />
      </SettingsGroup>
      <SettingsGroup>
        <LinkRow title={t("Sessions")} href="/sessions" />
      </SettingsGroup>
      <AdvancedGroup />
      <SignOutSection />
      <SettingsGroup>
        {archived > 0 && (
          <LinkRow title={t("Archived")} value={String(archived)} href="/archived-bots" />
        )}
      </SettingsGroup>
      <SettingsGroup label={t("Support")}>
        <SettingsRow
          title={t("Help center")}
          chevron="right"
          onPress={() => void links.open(HELP_URL).catch(() => {})}
        />
        <LinkRow title={t("Send feedback")} href="/feedback" />
        <LinkRow title={t("About")} href="/about" />
      </SettingsGroup>
      <VersionFooter />
      <DeleteAccount />
      {name.draft !== undefined && (
        <NameDialog
          draft={name.draft}
          error={name.error}
          saving={name.saving}
          onChange={name.type}
          onSave={(text) => void name.save(text)}
          onClose={name.close}
        />
      )}
    </SettingsPage>
  );
}

/** What fails to load leaves its rows out, or still. */
function useAccountRecords() {
  const [account, setAccount] = useState<ProcedureReply<"me">>();
  const [security, setSecurity] = useState<AccountSecurity>();
  useEffect(() => {
    rpc("me").then(setAccount, () => {});
    fetchAccountSecurity().then(setSecurity, () => {});
  }, []);
  return { account, setAccount, security };
}

function useArchivedTotal(): number {
  const [counts, setCounts] = useState({ bots: 0, groups: 0 });
  useFocusEffect(
    useCallback(() => {
      let isFocused = true;
      loadArchivedChats().then((result) => {
        if (isFocused) setCounts((before) => archivedChatCounts(before, result));
      });
      return () => {
        isFocused = false;
      };
    }, []),
  );
  return counts.bots + counts.groups;
}

interface LinkProps {
  title: string;
  value?: string | undefined;
  href: Href;
}

const LinkRow = ({ title, value, href }: LinkProps) => (
  <SettingsRow
    title={title}
    value={value}
    accessibilityLabel={title}
    accessibilityValue={{ text: value }}
    chevron="right"
    onPress={() => router.push(href)}
  />
);

function TrustedSites() {
  const { t } = useI18n();
  const colorScheme = useResolvedAppearance();
  const sites = useTrustedLinkSites();
  useFocusEffect(
    useCallback(() => {
      loadTrustedLinkSites().catch(() => {});
    }, []),
  );
  const remove = (site: string) =>
    removeTrustedLinkSite(site).catch((error) =>
      dialogs.alert(t("Could not continue"), errorText(error, t("Try again."))),
    );
  return (
    <SettingsGroup label={t("Trusted sites")} accessibilityLabel={t("Trusted sites")}>
      {sites.map((site) => (
        <MenuView
          key={site}
          colorScheme={colorScheme}
          actions={[{ id: "remove", title: t("Remove"), attributes: { destructive: true } }]}
          onPressAction={() => void remove(site)}
        >
          <SettingsRow title={site} accessibilityRole="button" />
        </MenuView>
      ))}
    </SettingsGroup>
  );
}

function SignOutSection() {
  const { t } = useI18n();
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState<string>();
  const leave = async () => {
    setBusy(true);
    setError(undefined);
    try {
      await signOut();
      replaceWithSignIn();
    } catch (failure) {
      setError(errorText(failure, t("Could not sign out")));
      setBusy(false);
    }
  };
  return (
    <View style={styles.section}>
      <NativeActionButton
        fill
        label={t("Sign out")}
        prominence="secondary"
        disabled={busy}
        onPress={() => void leave()}
      />
      <ErrorText align="center">{error}</ErrorText>
    </View>
  );
}

function VersionFooter() {
  const { mutedForeground } = useMobileTokens();
  const lines = [nativeVersion(), formatUpdateLabel(runningUpdate())].filter(Boolean);
  return (
    <View style={styles.footer}>
      <AppMark />
      <View accessible accessibilityRole="summary" accessibilityLabel={lines.join(". ")}>
        {lines.map((line) => (
          <Text key={line} style={[styles.version, { color: mutedForeground }]}>
            {line}
          </Text>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: 8 },
  footer: { alignItems: "center", gap: 8, paddingTop: 12 },
  version: { fontSize: 13, lineHeight: 18, textAlign: "center" },
});
