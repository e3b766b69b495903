/** The model of one bot: which ones it can have, how hard it can think, and what is then stored. */
import type { ThinkingLevel } from "@/contract/base/records";
import type { Bot } from "@/contract/bots/bots";
import type { ModelCatalogEntry, ModelCredential } from "@/contract/models/records";
import type { ProcedureReply } from "@/contract/procedures/types";
import type { t as translate } from "@/i18n/translate";
import { credentialForModel } from "@/shared/models/connections";
import {
  chatModelChoices,
  connectedModelChoices,
  type ModelChoice,
} from "@/shared/models/modelChoices";
import { modelIdResolver, parseModelOptionKey } from "@/shared/models/modelIds";

export interface ModelRecords {
  me?: Pick<ProcedureReply<"me">, "defaultProvider" | "defaultModel"> | undefined;
  catalog: readonly ModelCatalogEntry[];
  connections: readonly ModelCredential[];
}

/** The space's default comes first, and then whatever the bot has now. */
export function chatModelPickerChoices(
  { me, catalog, connections }: ModelRecords,
  selectedKey: string,
  t: typeof translate,
): ModelChoice[] {
  const { defaultProvider, defaultModel } = me ?? {};
  const entry = catalog.find(
    ({ provider, id }) => provider === defaultProvider && id === defaultModel,
  );
  const detail = entry?.label ?? defaultModel ?? undefined;
  const title = t("Space default");
  const usual = { label: detail ? `${title} (${detail})` : title, images: entry?.images };
  const offered = connectedModelChoices(connections, catalog);
  const [first, ...others] = chatModelChoices(offered, selectedKey, usual);
  return first ? [{ ...first, title, detail }, ...others] : others;
}

interface ChosenModel {
  provider: string;
  modelId: string;
}

/** Finds a model by its id in the catalogue. The empty key is the space's default. */
export function chosenModel(
  key: string,
  catalog: readonly ModelCatalogEntry[],
): ChosenModel | undefined {
  const parsed = parseModelOptionKey(key);
  if (!parsed) return undefined;
  const { provider, modelId } = parsed;
  return { provider, modelId: modelIdResolver(catalog)(provider, modelId) };
}

/** The levels of the model that answers, be it the bot's own or the space's default. */
export function botThinkingLevels(
  { me, catalog, connections }: ModelRecords,
  chosen: ChosenModel | undefined,
): ThinkingLevel[] {
  const provider = chosen?.provider ?? me?.defaultProvider ?? undefined;
  const modelId = chosen?.modelId ?? me?.defaultModel ?? undefined;
  const resolve = modelIdResolver(catalog);
  const entry = catalog.find(
    (each) => each.provider === provider && resolve(each.provider, each.id) === modelId,
  );
  const connection = credentialForModel(connections, provider, modelId);
  const levels = connection?.thinkingLevels ?? entry?.thinkingLevels ?? [];
  return levels.filter((level) => level !== "off");
}

type BotModel = Pick<Bot, "modelProvider" | "modelId" | "thinkingLevel">;

/** What differs from the stored bot. `levels` are absent while nothing is known about the models. */
export function botModelChanges(
  bot: BotModel,
  chosen: ChosenModel | undefined,
  thinkingLevel: ThinkingLevel | null,
  levels: readonly ThinkingLevel[] | undefined,
): Partial<BotModel> {
  const { provider: modelProvider = null, modelId = null } = chosen ?? {};
  const isOther =
    modelProvider !== (bot.modelProvider ?? null) || modelId !== (bot.modelId ?? null);
  const thinksOtherwise = thinkingLevel !== (bot.thinkingLevel ?? null);
  return {
    ...(isOther && { modelProvider, modelId }),
    ...(levels &&
      (isOther || thinksOtherwise) && { thinkingLevel: levels.length > 0 ? thinkingLevel : null }),
  };
}
