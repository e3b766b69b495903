/** How the hub words what the runs have used. */
import type { ProcedureReply } from "@/contract/procedures/types";
import { dateLocaleForUi } from "@/i18n/activeLocale";
import { t } from "@/i18n/translate";

export type UsageSummary = ProcedureReply<"usage/summary">;
export type ModelUsage = NonNullable<UsageSummary["models"]>[number];

const number = (value: number) => new Intl.NumberFormat(dateLocaleForUi()).format(value);
const tokens = (count: number | null | undefined) => (count == null ? "—" : number(count));

export const runsText = ({ runs, totalTokens }: UsageSummary) =>
  t("{runs} runs, {tokens} tokens", { runs: number(runs), tokens: tokens(totalTokens) });

export const callsText = ({ modelCalls, totalTokens }: ModelUsage) =>
  t("{calls} calls, {tokens} tokens", {
    calls: number(modelCalls),
    tokens: tokens(totalTokens),
  });

const ONE_CENT = 0.01;

/** Something that was paid never shows as nothing. */
export function costText(cost: number | null | undefined): string | undefined {
  if (cost == null) return undefined;
  const money = new Intl.NumberFormat(dateLocaleForUi(), { style: "currency", currency: "USD" });
  return cost > 0 && cost < ONE_CENT ? `<${money.format(ONE_CENT)}` : money.format(cost);
}
