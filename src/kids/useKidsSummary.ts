/** The parent's children and PIN. */
import { accountQuery } from "@/client/cache/queryCache";
import { useLoaded } from "@/client/screen/useLoaded";
import { kidsApi } from "./kidsApi";

export function useKidsSummary() {
  const query = accountQuery("kids/summary", kidsApi.summary);
  const { data: summary, error, reload } = useLoaded(query);
  return { summary, failed: error !== undefined, reload };
}
