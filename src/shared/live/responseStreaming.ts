/** Whether the user wants to watch replies being written. */

export type ResponseStreamingPreference = "on" | "off";

export const RESPONSE_STREAMING_STORAGE_KEY = "tuvi.responseStreaming";

export function normalizeResponseStreamingPreference(
  stored: string | null | undefined,
): ResponseStreamingPreference {
  return stored?.trim().toLowerCase() === "on" ? "on" : "off";
}

export function responseStreamingEnabled(preference: ResponseStreamingPreference = "off"): boolean {
  return preference === "on";
}
