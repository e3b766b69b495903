/** The models of a server of one's own, as its connection's form lists them. */
import { normalizeOpenAiCompatibleBaseUrl } from "@/contract/models/compatibleEndpoint";
import type { ModelCredential } from "@/contract/models/records";

function comparableBaseUrl(text: string): string {
  try {
    return normalizeOpenAiCompatibleBaseUrl(text);
  } catch {
    return text.trim();
  }
}

/** Models were switched on for one server, and come back only for it. */
export function savedCompatibleModelIds(
  connection: ModelCredential | undefined,
  baseUrl: string,
): string[] {
  if (!connection?.enabledModelIds) return [];
  const isSame = comparableBaseUrl(connection.baseUrl ?? "") === comparableBaseUrl(baseUrl);
  return isSame ? [...connection.enabledModelIds] : [];
}

export const compatibleModelRows = (
  saved: readonly string[],
  enabled: readonly string[],
  found: readonly string[],
): string[] => [...new Set([...saved, ...enabled, ...found])];

export function toggleEnabledModelId(ids: readonly string[], id: string, isOn: boolean): string[] {
  if (!isOn) return ids.filter((each) => each !== id);
  return ids.includes(id) ? [...ids] : [...ids, id];
}

export const canUseCompatibleModelAsDefault = (
  enabled: readonly string[] | undefined,
  modelId: string,
): boolean => enabled?.includes(modelId) ?? true;
