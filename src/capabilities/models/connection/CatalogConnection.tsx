/** Connects a provider of the catalogue: by a key, by signing in, or by both. */
import { View } from "react-native";
import {
  cloudflareModelRouting,
  isCloudflareAiGatewayProvider,
  isCloudflareModelProvider,
} from "@/contract/models/cloudflare";
import { useI18n } from "@/i18n/useI18n";
import { MIN_API_KEY_LENGTH } from "@/shared/models/connectionForm";
import { connectionMaxTokensField } from "@/shared/models/connections";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { SettingsFold } from "@/ui/controls/SettingsFold";
import { SettingsFooter, SettingsGroup, SettingsInputRow } from "@/ui/controls/SettingsGroup";
import { verbatim } from "@/ui/controls/verbatim";
import { GentleHeight } from "@/ui/layout/GentleHeight";
import { ConnectionStatus } from "./ConnectionStatus";
import { type ConnectionProps, MaxTokensField, SecretInput } from "./fields";
import { SignInCard } from "./SignInCard";

export function CatalogConnection(props: ConnectionProps) {
  const { t } = useI18n();
  const { account, credential, selected, request } = props.connection;
  const isHosts = account?.hostCredentialProvider === request.provider;
  const note = isHosts && (
    <SettingsFooter>
      {t("Uses this server's own {source} credentials to access {provider}.", {
        source: account.hostCredentialSource ?? "",
        provider: selected?.providerName ?? request.provider,
      })}
    </SettingsFooter>
  );
  const ways = <WaysToConnect {...props} />;
  if (!credential) {
    return (
      <>
        {note}
        {isHosts ? <SettingsFold title={t("Use your own key")}>{ways}</SettingsFold> : ways}
      </>
    );
  }
  return (
    <>
      {note}
      {ways}
      <Limits {...props} />
      <ConnectionStatus {...props} />
    </>
  );
}

function WaysToConnect(props: ConnectionProps) {
  const { t } = useI18n();
  const { connection, signIn, disabled } = props;
  const { selected, credential, request } = connection;
  if (!selected) return null;
  const { auth, signIn: way, oauthLabel } = selected;
  if (auth === "oauth" && !way && !isCloudflareModelProvider(request.provider)) {
    return (
      <SettingsFooter>
        {t(
          "This subscription sign-in is not available in Tuvi yet. Use a deployment credential or choose another provider.",
        )}
      </SettingsFooter>
    );
  }
  const { login, signingIn } = signIn;
  const label = credential ? t("Sign in again") : oauthLabel ? t(oauthLabel) : t("Sign in");
  return (
    <>
      {way && (
        <GentleHeight growsAtOnce>
          {login ? (
            <SignInCard {...signIn} login={login} />
          ) : (
            <NativeActionButton
              fill
              prominence="secondary"
              label={signingIn ? t("Starting…") : label}
              disabled={disabled}
              onPress={() => void signIn.start()}
            />
          )}
        </GentleHeight>
      )}
      {(auth !== "oauth" || isCloudflareModelProvider(request.provider)) && <KeyArea {...props} />}
    </>
  );
}

function KeyArea({ connection, disabled }: ConnectionProps) {
  const { t } = useI18n();
  const { selected, credential, form, edit, clearFeedback, busy, save } = connection;
  const { provider } = connection.request;
  const isCloudflare = isCloudflareModelProvider(provider);
  const savesIds = isCloudflare && credential !== undefined && form.apiKey.trim() === "";
  const hasNewIds =
    form.accountId.trim() !== (credential?.accountId ?? "") ||
    form.gatewayId.trim() !== (credential?.gatewayId ?? "");
  const isReady = savesIds ? hasNewIds : form.apiKey.trim().length >= MIN_API_KEY_LENGTH;
  const isSaving = busy === "connection";
  const label = savesIds ? t("Save") : credential ? t("Replace API key") : t("Connect API key");
  const ids = [
    { field: "accountId", label: t("Account ID"), isShown: isCloudflare },
    {
      field: "gatewayId",
      label: t("Gateway ID"),
      isShown: isCloudflareAiGatewayProvider(provider),
    },
  ] as const;
  return (
    <View style={{ gap: 12 }}>
      <SettingsGroup>
        {ids.map(
          ({ field, label, isShown }) =>
            isShown && (
              <SettingsInputRow
                key={field}
                {...verbatim}
                accessibilityLabel={label}
                placeholder={label}
                editable={!disabled}
                value={form[field]}
                onChangeText={(text) => {
                  edit({ [field]: text });
                  clearFeedback();
                }}
              />
            ),
        )}
      </SettingsGroup>
      {selected?.auth !== "oauth" && (
        <SettingsGroup
          label={credential || !selected?.signIn ? t("API key") : t("Or connect an API key")}
        >
          <SecretInput
            label={t("API key")}
            placeholder={credential?.hasKey ? t("Paste a replacement key") : "sk-…"}
            editable={!disabled}
            value={form.apiKey}
            onChangeText={(apiKey) => {
              edit({ apiKey });
              clearFeedback();
            }}
          />
        </SettingsGroup>
      )}
      <NativeActionButton
        fill
        prominence={credential ? "secondary" : "primary"}
        label={isSaving ? t("Saving…") : label}
        disabled={disabled || !isReady || !isRouted(provider, form)}
        onPress={() => save()}
      />
    </View>
  );
}

const isRouted = (provider: string, ids: { accountId: string; gatewayId: string }) =>
  !isCloudflareModelProvider(provider) ||
  cloudflareModelRouting({ provider, ...ids }) !== undefined;

function Limits({ connection, disabled }: ConnectionProps) {
  const { t } = useI18n();
  const { request, credential, form, busy, save } = connection;
  const stored = connectionMaxTokensField(request.provider, credential?.maxTokens);
  const isSaving = busy === "limits";
  return (
    <SettingsFold title={t("Advanced")}>
      <MaxTokensField connection={connection} disabled={disabled} />
      {form.maxTokens !== stored && (
        <NativeActionButton
          fill
          prominence="secondary"
          label={isSaving ? t("Saving…") : t("Save")}
          disabled={disabled || !isRouted(request.provider, form)}
          onPress={() => save(true)}
        />
      )}
    </SettingsFold>
  );
}
