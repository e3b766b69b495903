/**
 * The error of a run whose main model failed and whose backup models did not save it: a small JSON
 * text that says what became of each model.
 */

export interface ModelFallbackBackup {
  provider: string;
  modelId: string;
  /** The model's own error, or why it was passed over. */
  reason: string;
  status: "failed" | "skipped";
}

export interface ModelFallbackFailure {
  primaryError: string;
  backups: ModelFallbackBackup[];
}

const VERSION = 1;

export function modelFallbackFailure(
  primaryError: string,
  backups: readonly ModelFallbackBackup[],
): string {
  return JSON.stringify({ modelFallbackVersion: VERSION, primaryError, backups });
}

/** Gives nothing for a text that is any other error. */
export function parseModelFallbackFailure(text: string): ModelFallbackFailure | undefined {
  const { modelFallbackVersion, primaryError, backups } = parsedRecord(text);
  const isFallback =
    modelFallbackVersion === VERSION &&
    typeof primaryError === "string" &&
    Array.isArray(backups) &&
    backups.length > 0 &&
    backups.every(isBackup);
  return isFallback ? { primaryError, backups } : undefined;
}

function parsedRecord(text: string): Record<string, unknown> {
  const json = text.trim();
  // Most errors are sentences. Parsing those only to catch the failure would cost more.
  if (!json.startsWith("{")) return {};
  try {
    return JSON.parse(json);
  } catch {
    return {};
  }
}

function isBackup(value: unknown): value is ModelFallbackBackup {
  if (typeof value !== "object" || value === null) return false;
  const { provider, modelId, reason, status } = value as Record<string, unknown>;
  return (
    typeof provider === "string" &&
    typeof modelId === "string" &&
    typeof reason === "string" &&
    (status === "failed" || status === "skipped")
  );
}
