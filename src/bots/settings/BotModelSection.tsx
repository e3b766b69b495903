import { router } from "expo-router";
import { thinkingLevelLabel } from "@/capabilities/models/thinkingLevelLabel";
import { useI18n } from "@/i18n/useI18n";
import { MODEL_SEARCH_THRESHOLD } from "@/shared/models/modelChoices";
import { MenuPicker } from "@/ui/controls/MenuPicker";
import { SettingsGroup } from "@/ui/controls/SettingsGroup";
import type { useBotModel } from "./useBotModel";

interface Props {
  botId: string;
  model: ReturnType<typeof useBotModel>;
}

/** The model that answers for a bot. A long list of them opens as a screen of its own. */
export function BotModelSection({ botId, model }: Props) {
  const { t } = useI18n();
  const { isOffered, loaded, key, choices, levels, level, selectModel, think } = model;
  if (!isOffered) return null;
  const openList = () =>
    router.push({ pathname: "/bot-model", params: { botId, ...(key && { value: key }) } });
  return (
    <SettingsGroup label={t("Model")}>
      <MenuPicker
        label={t("Model")}
        showLabel={false}
        choices={choices}
        value={key}
        onChange={selectModel}
        // A menu that was opened before would vanish under the finger.
        disabled={!loaded.data}
        {...(choices.length > MODEL_SEARCH_THRESHOLD && { onPress: openList })}
      />
      {levels.length > 0 && (
        <MenuPicker
          label={t("Thinking")}
          choices={[
            { key: "", label: t("Default") },
            ...levels.map((each) => ({ key: each, label: thinkingLevelLabel(each, t) })),
          ]}
          value={level ?? ""}
          onChange={(next) => think(levels.find((each) => each === next) ?? null)}
        />
      )}
    </SettingsGroup>
  );
}
