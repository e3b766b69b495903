/** The parent's children and PIN, read anew on each visit. */
import { useLoaded } from "@/client/useLoaded";
import { kidsApi } from "./kidsApi";

export function useKidsSummary() {
  const { data: summary, error, reload } = useLoaded(() => kidsApi.summary());
  return { summary, failed: error !== undefined, reload };
}
