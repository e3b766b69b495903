import { router, useLocalSearchParams, useNavigation } from "expo-router";
import { useLayoutEffect, useState } from "react";
import { useI18n } from "@/i18n/useI18n";
import { ErrorText } from "@/ui/controls/ErrorText";
import { goBack } from "@/ui/navigation/goBack";
import { ModelSettingsGate } from "../ModelSettingsGate";
import { ModelPickerList } from "./ModelPickerList";
import { modelPickerRequest, selectPickerModel } from "./modelPickerRequests";

/** Picks a model for the screen that opened it. */
export function SettingsModelPickerScreen() {
  return (
    <ModelSettingsGate>
      <Picker />
    </ModelSettingsGate>
  );
}

function Picker() {
  const { t } = useI18n();
  const { requestId = "" } = useLocalSearchParams<{ requestId?: string }>();
  const [request] = useState(() => modelPickerRequest(requestId));
  const navigation = useNavigation();
  const title = request?.title ?? t("Model");
  useLayoutEffect(() => navigation.setOptions({ title }), [navigation, title]);
  const select = (key: string) => {
    const next = selectPickerModel(requestId, key);
    if (next === true) goBack();
    else if (next) router.replace(next);
  };
  return (
    <ModelPickerList
      {...(request ?? { choices: undefined, selectedKey: "" })}
      waiting={<ErrorText align="center">{t("Could not load model settings")}</ErrorText>}
      onSelect={({ key }) => select(key)}
    />
  );
}
