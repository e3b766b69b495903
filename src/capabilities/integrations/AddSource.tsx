/** The form for a tool server, an interface, or a service that offers its tools in this way. */
import { StyleSheet, View } from "react-native";
import type { CapabilityInstall } from "@/contract/integrations/marketplace";
import { useI18n } from "@/i18n/useI18n";
import { MenuPicker } from "@/ui/controls/MenuPicker";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsGroup, SettingsInputRow } from "@/ui/controls/SettingsGroup";
import { verbatim } from "@/ui/controls/verbatim";
import { PageError } from "@/ui/layout/PageMessages";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { useUnsaved } from "@/ui/navigation/unsavedScreens";
import { useBackButton } from "@/ui/navigation/useBackButton";
import { askToDiscard } from "@/ui/navigation/useLeaveQuestion";
import { BackLink } from "./BackLink";
import { type Authentication, type SourceKind, wantsToken } from "./sourceForm";
import { useAddSource } from "./useAddSource";

const TITLES: Record<SourceKind, string> = {
  mcp: "Remote MCP server",
  api: "OpenAPI JSON",
  graphql: "GraphQL endpoint",
  executor: "Connect Executor",
  treg: "Connect Treg",
};

const EXAMPLES: Record<SourceKind, string> = {
  mcp: "https://example.com/mcp",
  executor: "https://example.com/mcp",
  treg: "https://example.com/mcp",
  api: "https://example.com/openapi.json",
  graphql: "https://example.com/graphql",
};

const AUTHENTICATIONS: Record<Authentication, string> = {
  none: "No auth",
  bearer: "Bearer",
  header: "API key",
  oauth: "OAuth",
};

interface Props {
  kind: SourceKind;
  installs: readonly CapabilityInstall[] | undefined;
  onAdded: (serverId?: string) => void;
  onClose: () => void;
}

/** A form that covers the apps until it is sent, or given up. */
export function AddSource({ kind, installs, onAdded, onClose }: Props) {
  const { t } = useI18n();
  const source = useAddSource({ kind, installs, onAdded });
  const { form, isFilled, change, busy, error, addSource } = source;
  const close = () => (isFilled ? askToDiscard(onClose) : onClose());
  useUnsaved(isFilled);
  useBackButton(true, close);
  const { authentication } = form;
  const choices = (["none", "bearer", "header", "oauth"] as const)
    .filter((key) => key !== "oauth" || kind === "mcp")
    .map((key) => ({ key, label: t(AUTHENTICATIONS[key]) }));
  return (
    <SettingsPage>
      <BackLink onPress={close} />
      <PageError>{error}</PageError>
      <SettingsGroup label={t(TITLES[kind])}>
        <SettingsInputRow
          accessibilityLabel={t("Display name")}
          placeholder={t("Display name")}
          maxLength={120}
          value={form.name}
          onChangeText={(name) => change({ name })}
        />
        {kind !== "treg" && (
          <SettingsInputRow
            {...verbatim}
            accessibilityLabel={t("Address")}
            placeholder={t(EXAMPLES[kind])}
            keyboardType="url"
            maxLength={2048}
            value={form.endpoint}
            onChangeText={(endpoint) => change({ endpoint })}
          />
        )}
        {!wantsToken(kind) && (
          <MenuPicker
            label={t("Authentication")}
            choices={choices}
            value={authentication}
            onChange={(key) => change({ authentication: key as Authentication })}
          />
        )}
        {authentication === "header" && (
          <SettingsInputRow
            {...verbatim}
            accessibilityLabel={t("API key header name")}
            placeholder="x-api-key"
            value={form.headerName}
            onChangeText={(headerName) => change({ headerName })}
          />
        )}
        {(authentication === "bearer" || authentication === "header") && (
          <SettingsInputRow
            {...verbatim}
            accessibilityLabel={t(secretLabel(kind, authentication))}
            placeholder={t(secretLabel(kind, authentication))}
            secureTextEntry
            importantForAutofill="no"
            maxLength={16_384}
            value={form.credential}
            onChangeText={(credential) => change({ credential })}
          />
        )}
      </SettingsGroup>
      <View style={styles.buttons}>
        <NativeActionButton
          label={t("Verify and add")}
          prominence="secondary"
          disabled={form.endpoint.trim() === ""}
          busy={busy}
          onPress={() => void addSource()}
        />
        <NativeActionButton
          label={t("Cancel")}
          prominence="secondary"
          disabled={busy}
          onPress={close}
        />
      </View>
    </SettingsPage>
  );
}

function secretLabel(kind: SourceKind, authentication: Authentication): string {
  if (kind === "treg") return "Treg token";
  if (kind === "executor") return "Executor token";
  return authentication === "header" ? "API key" : "Bearer token";
}

const styles = StyleSheet.create({
  buttons: { flexDirection: "row", flexWrap: "wrap", gap: 12 },
});
