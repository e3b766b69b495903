import { useMemo, useState } from "react";
import { useModelRecords } from "@/capabilities/models/useModelRecords";
import { useHostedService } from "@/client/server/hostedService";
import type { ThinkingLevel } from "@/contract/base/records";
import type { Bot } from "@/contract/bots/bots";
import { useI18n } from "@/i18n/useI18n";
import { modelOptionKey } from "@/shared/models/modelIds";
import {
  botModelChanges,
  botThinkingLevels,
  chatModelPickerChoices,
  chosenModel,
} from "./botModel";

/** Holds what was picked for a bot until it is saved. */
export function useBotModel(bot: Bot) {
  const { t } = useI18n();
  const isHosted = useHostedService();
  const { loaded, me, catalog, connections } = useModelRecords();
  const records = useMemo(() => ({ me, catalog, connections }), [me, catalog, connections]);
  const [picked, setPicked] = useState<{ key: string; level: ThinkingLevel | null }>();
  const { modelProvider, modelId, thinkingLevel } = bot;
  const {
    key: wanted = modelProvider && modelId ? modelOptionKey(modelProvider, modelId) : "",
    level = thinkingLevel ?? null,
  } = picked ?? {};
  const chosen = useMemo(() => chosenModel(wanted, records.catalog), [wanted, records]);
  const key = chosen ? modelOptionKey(chosen.provider, chosen.modelId) : "";
  const levels = useMemo(() => botThinkingLevels(records, chosen), [records, chosen]);
  const choices = useMemo(() => chatModelPickerChoices(records, key, t), [records, key, t]);
  return {
    isOffered: !isHosted,
    loaded,
    isPicked: picked !== undefined,
    key,
    choices,
    levels,
    level,
    /** Another model begins with its own way of thinking. */
    selectModel: (next: string) => {
      if (next !== key) setPicked({ key: next, level: null });
    },
    think: (next: ThinkingLevel | null) => setPicked({ key: wanted, level: next }),
    changes: isHosted ? {} : botModelChanges(bot, chosen, level, loaded.data && levels),
  };
}
