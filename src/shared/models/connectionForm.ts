/**
 * The form of a model connection: how it begins, whether it can be saved, and what is then sent. It
 * holds texts as they were typed.
 */
import {
  areModelHeaders,
  type ModelHeaderRow,
  modelHeadersInput,
} from "@/contract/base/customHeaders";
import type { SettingsScope, ThinkingLevel } from "@/contract/base/records";
import { isCloudflareModelProvider } from "@/contract/models/cloudflare";
import {
  openAiCompatibleConnectReady,
  savedCompatibleEndpointMatches,
} from "@/contract/models/compatibleEndpoint";
import type { ModelConnectInput } from "@/contract/models/connectInput";
import {
  DEFAULT_MODEL_CONTEXT_WINDOW,
  OPENAI_COMPATIBLE_PROVIDER_ID,
  parseModelContextWindow,
  parseModelMaxImagesPerPrompt,
  parseModelMaxTokens,
} from "@/contract/models/limits";
import type { ModelCatalogEntry, ModelCredential } from "@/contract/models/records";
import { connectionMaxTokensField } from "./connections";
import { pickCatalogModelId } from "./modelIds";
import { COMPATIBLE_THINKING_LEVELS, clampCatalogThinkingLevel } from "./thinkingLevels";

export interface ConnectionForm {
  /** Only what was typed now: stored keys are never given back. */
  apiKey: string;
  modelId: string;
  /** Further models of a server of one's own. */
  enabledModelIds: string[];
  baseUrl: string;
  /** Null leaves the stored headers as they are. */
  headerRows: ModelHeaderRow[] | null;
  reasoning: boolean;
  /** Null leaves the level to the provider. */
  thinkingLevel: ThinkingLevel | null;
  maxTokens: string;
  contextWindow: string;
  supportsImages: boolean;
  maxImagesPerPrompt: string;
  accountId: string;
  gatewayId: string;
}

const isCompatible = (provider: string) => provider === OPENAI_COMPATIBLE_PROVIDER_ID;

export const MIN_API_KEY_LENGTH = 8;

/** The levels between which the user can choose; absent when nothing is known about the model. */
export function connectionThinkingLevels(
  catalog: readonly ModelCatalogEntry[],
  { provider, modelId, reasoning }: { provider: string; modelId: string; reasoning: boolean },
): readonly ThinkingLevel[] | undefined {
  if (isCompatible(provider)) return reasoning ? COMPATIBLE_THINKING_LEVELS : [];
  return catalog.find((entry) => entry.provider === provider && entry.id === modelId)
    ?.thinkingLevels;
}

interface Defaults {
  defaultProvider: string | null;
  defaultModel: string | null;
}

export function connectionFormModelId(given: {
  catalog: readonly ModelCatalogEntry[];
  provider: string;
  credential: ModelCredential | undefined;
  defaults: Defaults | undefined;
}): string {
  const { catalog, provider, credential, defaults } = given;
  if (isCompatible(provider)) return credential?.modelId ?? "";
  const usual = defaults?.defaultProvider === provider ? defaults.defaultModel : undefined;
  return pickCatalogModelId(catalog, provider, credential?.modelId ?? usual ?? undefined);
}

export function connectionFormFields(given: {
  catalog: readonly ModelCatalogEntry[];
  provider: string;
  modelId: string;
  credential: ModelCredential | undefined;
  /** Proposed by whoever opened the form. */
  presetBaseUrl: string | undefined;
}): Omit<ConnectionForm, "apiKey" | "modelId" | "headerRows"> {
  const { catalog, provider, modelId, credential, presetBaseUrl = "" } = given;
  const reasoning = credential?.reasoning ?? false;
  const levels = connectionThinkingLevels(catalog, { provider, modelId, reasoning });
  return {
    enabledModelIds: credential?.enabledModelIds ?? [],
    baseUrl: isCompatible(provider) ? (credential?.baseUrl ?? presetBaseUrl) : "",
    reasoning,
    thinkingLevel: storedThinkingLevel(credential, modelId, levels),
    maxTokens: connectionMaxTokensField(provider, credential?.maxTokens),
    contextWindow: String(credential?.contextWindow ?? DEFAULT_MODEL_CONTEXT_WINDOW),
    supportsImages: credential?.supportsImages ?? false,
    maxImagesPerPrompt: String(credential?.maxImagesPerPrompt ?? ""),
    accountId: credential?.accountId ?? "",
    gatewayId: credential?.gatewayId ?? "",
  };
}

/** The level belongs to the stored model, and to no other one. */
export const storedThinkingLevel = (
  credential: ModelCredential | undefined,
  modelId: string,
  levels: readonly ThinkingLevel[] | undefined,
): ThinkingLevel | null =>
  credential?.modelId === modelId
    ? clampCatalogThinkingLevel(credential.thinkingLevel, levels)
    : null;

export function compatibleConnectionReady(
  form: Pick<ConnectionForm, "apiKey" | "baseUrl" | "modelId" | "headerRows">,
  credential: ModelCredential | undefined,
): boolean {
  const { apiKey, baseUrl, modelId, headerRows } = form;
  if (headerRows && !areModelHeaders(headerRows)) return false;
  const hasStoredKey =
    credential?.hasKey === true && savedCompatibleEndpointMatches(baseUrl, credential.baseUrl);
  const key = apiKey || (hasStoredKey ? "stored" : "");
  return openAiCompatibleConnectReady({ baseUrl, modelId, apiKey: key });
}

export type LimitField = "maxTokens" | "maxImagesPerPrompt" | "contextWindow";

export type ModelConnectRequest =
  /** Nothing to send yet, and nothing to say about it. */
  | { status: "incomplete" }
  | { status: "invalid"; field: LimitField }
  | {
      status: "ready";
      /** No key is sent: the connection stays, and only its settings change. */
      savingLimitOnly: boolean;
      activeModelId: string;
      input: ModelConnectInput;
    };

interface ConnectWish {
  form: ConnectionForm;
  selected: ModelCatalogEntry;
  /** The stored connection that is edited. */
  credential: ModelCredential | undefined;
  credentialId: string | null;
  /** Saves the limits alone, whatever stands in the field for the key. */
  settingsOnly: boolean;
  makeDefault: { makeDefault: boolean; scope: SettingsScope };
}

export function modelConnectRequest(wish: ConnectWish): ModelConnectRequest {
  return isCompatible(wish.selected.provider) ? compatibleRequest(wish) : catalogRequest(wish);
}

const labelOf = ({ providerName, provider }: ModelCatalogEntry) => providerName ?? provider;

function catalogRequest(wish: ConnectWish): ModelConnectRequest {
  const { form, selected, credential, credentialId, settingsOnly, makeDefault } = wish;
  const { provider, id: modelId } = selected;
  const apiKey = settingsOnly ? "" : form.apiKey.trim();
  const savingLimitOnly = apiKey === "";
  if (savingLimitOnly ? !credential : apiKey.length < MIN_API_KEY_LENGTH) {
    return { status: "incomplete" };
  }
  const isUnlimited = form.maxTokens.trim() === "";
  const maxTokens = isUnlimited ? null : parseModelMaxTokens(form.maxTokens);
  if (maxTokens === undefined) return { status: "invalid", field: "maxTokens" };

  const thinkingLevel = clampCatalogThinkingLevel(form.thinkingLevel, selected.thinkingLevels);
  const keepsLevel =
    savingLimitOnly &&
    credential?.modelId === modelId &&
    (form.thinkingLevel ?? null) === (credential.thinkingLevel ?? null);
  const input: ModelConnectInput = {
    provider,
    ...(apiKey && { apiKey }),
    ...(isCloudflareModelProvider(provider) && {
      accountId: form.accountId.trim(),
      gatewayId: form.gatewayId.trim(),
    }),
    modelId,
    ...(!keepsLevel && { thinkingLevel }),
    ...makeDefault,
    maxTokens,
    // A stored connection keeps the name that it was given.
    ...(credentialId === null && { label: labelOf(selected) }),
    credentialId,
  };
  return { status: "ready", savingLimitOnly, activeModelId: modelId, input };
}

function compatibleRequest(wish: ConnectWish): ModelConnectRequest {
  const { form, selected, credentialId, settingsOnly, makeDefault } = wish;
  const { reasoning, supportsImages } = form;
  const baseUrl = form.baseUrl.trim();
  const modelId = form.modelId.trim();
  if (!baseUrl || !modelId) return { status: "incomplete" };

  const maxTokens = parseModelMaxTokens(form.maxTokens);
  if (maxTokens === undefined) return { status: "invalid", field: "maxTokens" };
  const limitsImages = supportsImages && form.maxImagesPerPrompt.trim() !== "";
  const imageLimit = parseModelMaxImagesPerPrompt(form.maxImagesPerPrompt, limitsImages);
  if (limitsImages && !imageLimit) return { status: "invalid", field: "maxImagesPerPrompt" };
  const contextWindow = parseModelContextWindow(form.contextWindow);
  if (contextWindow === undefined) return { status: "invalid", field: "contextWindow" };

  const levels = reasoning ? COMPATIBLE_THINKING_LEVELS : [];
  const headers = modelHeadersInput(form.headerRows);
  const apiKey = settingsOnly ? "" : form.apiKey.trim();
  const input: ModelConnectInput = {
    provider: selected.provider,
    baseUrl,
    ...(headers && { headers }),
    modelId,
    enabledModelIds: form.enabledModelIds.filter((id) => id !== modelId),
    reasoning,
    thinkingLevel: clampCatalogThinkingLevel(form.thinkingLevel, levels),
    maxTokens,
    contextWindow,
    supportsImages,
    ...(supportsImages && { maxImagesPerPrompt: imageLimit ?? null }),
    ...makeDefault,
    ...(apiKey && { apiKey }),
    // A stored connection keeps the name that it was given.
    ...(credentialId === null && { label: labelOf(selected) }),
    credentialId,
  };
  return { status: "ready", savingLimitOnly: false, activeModelId: modelId, input };
}
