/** Connects a model provider, or changes or removes a connection to one. */
import { useLocalSearchParams, useNavigation } from "expo-router";
import { useLayoutEffect, useState } from "react";
import { connectionDisplayName } from "@/contract/models/choices";
import { compatibleConnectionName } from "@/contract/models/compatibleEndpoint";
import { OPENAI_COMPATIBLE_PROVIDER_ID } from "@/contract/models/limits";
import { useI18n } from "@/i18n/useI18n";
import { ErrorText } from "@/ui/controls/ErrorText";
import { LoadState } from "@/ui/layout/LoadState";
import { PageError, PageNotice } from "@/ui/layout/PageMessages";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { ModelSettingsGate } from "../ModelSettingsGate";
import { CatalogConnection } from "./CatalogConnection";
import { CompatibleConnection } from "./CompatibleConnection";
import { type ModelConnectionRequest, modelConnectionRequest } from "./modelConnectionRequests";
import { useModelConnection } from "./useModelConnection";
import { useSubscriptionSignIn } from "./useSubscriptionSignIn";

export function ModelConnection() {
  const { t } = useI18n();
  const { requestId = "" } = useLocalSearchParams<{ requestId?: string }>();
  const [request] = useState(() => modelConnectionRequest(requestId));
  return (
    <ModelSettingsGate>
      <SettingsPage keyboardDismissMode="on-drag">
        {request ? (
          <ModelConnectionContent request={request} />
        ) : (
          <ErrorText>{t("Could not load model settings")}</ErrorText>
        )}
      </SettingsPage>
    </ModelSettingsGate>
  );
}

function ModelConnectionContent({ request }: { request: ModelConnectionRequest }) {
  const { t } = useI18n();
  const connection = useModelConnection(request);
  const signIn = useSubscriptionSignIn(connection);
  const { loaded, selected, credential, form, busy, feedback } = connection;
  const providerName = selected?.providerName ?? selected?.provider ?? "";
  const title = credential
    ? connectionDisplayName(credential, providerName)
    : compatibleConnectionName(form.baseUrl, providerName);
  const navigation = useNavigation();
  useLayoutEffect(() => {
    if (title) navigation.setOptions({ title });
  }, [navigation, title]);

  const props = { connection, signIn, disabled: busy !== undefined || signIn.signingIn };
  const isCompatible = request.provider === OPENAI_COMPATIBLE_PROVIDER_ID;
  return (
    <>
      <LoadState {...loaded} />
      <PageError>{feedback?.error}</PageError>
      <PageNotice>{feedback?.notice}</PageNotice>
      {loaded.data && !selected && <ErrorText>{t("Could not load model settings")}</ErrorText>}
      {selected &&
        (isCompatible ? <CompatibleConnection {...props} /> : <CatalogConnection {...props} />)}
    </>
  );
}
