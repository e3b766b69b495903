import { useMemo, useRef, useState } from "react";
import { rpc } from "@/client/rpc/rpc";
import { useHostedService } from "@/client/server/hostedService";
import { isAnswered, useLoaded } from "@/client/useLoaded";
import type { ThinkingLevel } from "@/contract/base/records";
import type { Bot } from "@/contract/bots/bots";
import { useI18n } from "@/i18n/useI18n";
import { modelOptionKey } from "@/shared/models/modelIds";
import {
  botModelChanges,
  botThinkingLevels,
  chatModelPickerChoices,
  chosenModel,
  type ModelRecords,
} from "./botModel";

const UNKNOWN: ModelRecords = { catalog: [], connections: [] };

/** The hosted service brings its own models, and offers none to choose. */
async function readModels(): Promise<ModelRecords> {
  const me = await rpc("me");
  if (me.hosted) return { ...UNKNOWN, me };
  const [catalog, connections] = await Promise.all([rpc("models/list"), rpc("models/credentials")]);
  return { me, catalog, connections };
}

/** Holds what was picked for a bot until it is saved. */
export function useBotModel(bot: Bot) {
  const { t } = useI18n();
  const isHosted = useHostedService();
  const loaded = useLoaded(readModels, t("Could not load model settings"));
  const { data, error, reload } = loaded;
  const [picked, setPicked] = useState<{ key: string; level: ThinkingLevel | null }>();
  const { modelProvider, modelId, thinkingLevel } = bot;
  const {
    key: wanted = modelProvider && modelId ? modelOptionKey(modelProvider, modelId) : "",
    level = thinkingLevel ?? null,
  } = picked ?? {};
  const wasRead = useRef(false);
  wasRead.current ||= isAnswered(loaded);
  const records = data ?? UNKNOWN;
  const chosen = useMemo(() => chosenModel(wanted, records.catalog), [wanted, records]);
  const key = chosen ? modelOptionKey(chosen.provider, chosen.modelId) : "";
  const levels = useMemo(() => botThinkingLevels(records, chosen), [records, chosen]);
  const choices = useMemo(() => chatModelPickerChoices(records, key, t), [records, key, t]);
  return {
    isOffered: !isHosted,
    /** Nothing is known yet of how many there are, and so of how they are offered. */
    isReading: !wasRead.current,
    error,
    reload,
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
    changes: isHosted ? {} : botModelChanges(bot, chosen, level, data && levels),
  };
}
