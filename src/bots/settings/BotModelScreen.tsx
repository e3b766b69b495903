import { router, useLocalSearchParams } from "expo-router";
import { useMemo } from "react";
import { ModelSettingsGate } from "@/capabilities/models/ModelSettingsGate";
import { ModelPickerList } from "@/capabilities/models/picker/ModelPickerList";
import { useModelRecords } from "@/capabilities/models/useModelRecords";
import { useI18n } from "@/i18n/useI18n";
import { LoadState } from "@/ui/layout/LoadState";
import { chatModelPickerChoices } from "./botModel";

/** Picks a bot's model from a long list, for the bot's settings below this screen. */
export function BotModelScreen() {
  return (
    <ModelSettingsGate>
      <Models />
    </ModelSettingsGate>
  );
}

function Models() {
  const { t } = useI18n();
  const { botId = "", value = "" } = useLocalSearchParams<{ botId?: string; value?: string }>();
  const { loaded, me, catalog, connections } = useModelRecords();
  const isRead = loaded.data !== undefined;
  const choices = useMemo(
    () => (isRead ? chatModelPickerChoices({ me, catalog, connections }, value, t) : undefined),
    [isRead, me, catalog, connections, value, t],
  );
  // Any other way back would lose what is not saved there yet.
  const choose = (model: string) =>
    router.dismissTo({ pathname: "/bot-settings", params: { botId, model } });
  return (
    <ModelPickerList
      choices={choices}
      selectedKey={value}
      waiting={<LoadState {...loaded} />}
      onSelect={({ key }) => choose(key)}
    />
  );
}
