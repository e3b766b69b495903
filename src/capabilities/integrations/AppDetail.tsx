/** One app: the accounts that are connected, and what bots can do with it. */
import { type ReactNode, useState } from "react";
import { Pressable, StyleSheet, Text, TextInput, View } from "react-native";
import { rpcQuery } from "@/client/cache/queryCache";
import { useLoaded } from "@/client/screen/useLoaded";
import { useStoredOnLeave } from "@/client/screen/useStoredOnLeave";
import type { Connection, ConnectionCatalogItem } from "@/contract/integrations/connections";
import { CONNECTION_LABEL_MAX_LENGTH } from "@/contract/integrations/integrationValues";
import { useI18n } from "@/i18n/useI18n";
import { catalogItemKey } from "@/shared/apps/appCatalog";
import { humanizeToolName } from "@/shared/live/toolLabels";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { Chevron, NativeSymbol } from "@/ui/controls/NativeSymbol";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { LoadState } from "@/ui/layout/LoadState";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { useBackButton } from "@/ui/navigation/useBackButton";
import { confirm } from "@/ui/sheets/confirm";
import { androidRipple, native, useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { BackLink } from "./BackLink";
import { ConnectorIcon } from "./ConnectorIcon";
import type { AccountActions } from "./useAccounts";

interface Props {
  app: ConnectionCatalogItem;
  accounts: readonly Connection[];
  actions: AccountActions;
  connecting: boolean;
  onConnect: () => void;
  onClose: () => void;
  children: ReactNode;
}

export function AppDetail(props: Props) {
  const { app, accounts, actions, connecting, onConnect, onClose, children } = props;
  const { t } = useI18n();
  useBackButton(true, onClose);
  const { link, foreground } = useMobileTokens();
  const { name, logo } = app;
  const uninstalling = actions.busy === catalogItemKey(app);
  const uninstall = () => {
    if (accounts.length === 0) return onClose();
    const message = t("Its accounts are disconnected, and bots can no longer use it.");
    confirm({ title: t("Uninstall {name}?", { name }), message, action: t("Uninstall") }, () =>
      actions.uninstall(app, accounts, onClose),
    );
  };
  return (
    <SettingsPage>
      {children}
      <BackLink onPress={onClose} />
      <View style={styles.header}>
        <ConnectorIcon name={name} logo={logo} size={48} />
        <Text
          accessibilityRole="header"
          numberOfLines={1}
          style={[typeScale.title, styles.name, { color: foreground }]}
        >
          {name}
        </Text>
        <NativeActionButton
          label={uninstalling ? t("Working…") : t("Uninstall")}
          prominence="destructive"
          fill={false}
          size="compact"
          style={styles.centered}
          disabled={uninstalling || connecting}
          onPress={uninstall}
        />
      </View>
      <SettingsGroup label={t("Accounts")}>
        {accounts.map((account) => (
          <AccountRow
            key={account.id}
            account={account}
            actions={actions}
            disabled={uninstalling}
          />
        ))}
        <SettingsRow
          title={connecting ? t("Working…") : t("Add another")}
          accessibilityLabel={t("Add another {name}", { name })}
          tinted
          leading={<NativeSymbol android="add" color={link} />}
          disabled={connecting || uninstalling}
          dimmed={connecting || uninstalling}
          onPress={onConnect}
        />
      </SettingsGroup>
      <Tools app={app} accounts={accounts} />
    </SettingsPage>
  );
}

interface RowProps {
  account: Connection;
  actions: AccountActions;
  disabled: boolean;
}

function AccountRow({ account, actions, disabled }: RowProps) {
  const { t } = useI18n();
  const { displayName: name, id, status } = account;
  const [label, setLabel] = useState(name);
  const removing = actions.busy === id;
  const field = useStoredOnLeave(() => {
    if (!removing && !disabled) void actions.renameAccount(account, label, setLabel);
  });
  const remove = () => {
    const message = t("Bots can no longer use this account.");
    confirm({ title: t("Remove {name}?", { name }), message, action: t("Remove") }, () =>
      actions.revokeAccount(account),
    );
  };
  return (
    <View style={styles.account}>
      <View style={styles.name}>
        <TextInput
          {...field}
          accessibilityLabel={t("Account label")}
          maxLength={CONNECTION_LABEL_MAX_LENGTH}
          returnKeyType="done"
          value={label}
          onChangeText={setLabel}
          style={[styles.label, { color: native.label }]}
        />
        {status === "pending" && (
          <Text style={[styles.pending, { color: native.secondaryLabel }]}>
            {t("Connection pending")}
          </Text>
        )}
      </View>
      <NativeActionButton
        label={removing ? t("Working…") : t("Remove")}
        accessibilityLabel={t("Remove {name}", { name })}
        prominence="destructive"
        fill={false}
        size="compact"
        style={styles.centered}
        disabled={removing || disabled}
        onPress={remove}
      />
    </View>
  );
}

/** An app's tools may differ with its accounts, so each change of those asks anew. */
function Tools({ app, accounts }: Pick<Props, "app" | "accounts">) {
  const { t } = useI18n();
  const [isOpen, setOpen] = useState(true);
  const { connectorId, slug: provider } = app;
  const query = rpcQuery("connections/tools", { connectorId, provider });
  const queryKey = [...query.queryKey, accounts.map(({ id, status }) => [id, status])];
  const {
    data: tools,
    error,
    reload,
  } = useLoaded({ ...query, queryKey }, t("Could not load tools"));
  const count = tools?.length;
  const title =
    count === undefined ? t("Tools") : count === 1 ? t("1 tool") : t("{count} tools", { count });
  return (
    <SettingsGroup>
      <Pressable
        accessibilityRole="button"
        aria-expanded={isOpen}
        android_ripple={androidRipple()}
        onPress={() => setOpen(!isOpen)}
        style={styles.toggle}
      >
        <Text style={[typeScale.body, styles.name, { color: native.label }]}>{title}</Text>
        <Chevron expanded={isOpen} />
      </Pressable>
      {isOpen && !tools && (
        <View style={styles.tools}>
          <LoadState error={error} reload={reload} label={t("Loading tools…")} />
        </View>
      )}
      {isOpen && tools && (
        <View style={styles.tools}>
          {tools.length === 0 && <ToolLine>{t("No tools available.")}</ToolLine>}
          {tools.map(({ name }) => (
            <ToolLine key={name}>{humanizeToolName(name)}</ToolLine>
          ))}
        </View>
      )}
    </SettingsGroup>
  );
}

const ToolLine = ({ children }: { children: string }) => (
  <Text style={[typeScale.secondary, { color: native.secondaryLabel }]}>{children}</Text>
);

const styles = StyleSheet.create({
  header: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: 12 },
  name: { flexGrow: 1, flexShrink: 1 },
  account: { flexDirection: "row", alignItems: "center", gap: 8, paddingEnd: 12 },
  label: { minWidth: 0, minHeight: 52, paddingHorizontal: 16, fontSize: 17 },
  pending: { ...typeScale.caption, marginTop: -10, paddingHorizontal: 16, paddingBottom: 12 },
  centered: { alignSelf: "center" },
  toggle: { flexDirection: "row", alignItems: "center", minHeight: 52, paddingHorizontal: 16 },
  tools: { paddingHorizontal: 16, paddingVertical: 12, gap: 10 },
});
