/** What a child reads after reporting a problem or disputing a refusal, and what the parent reads. */
import type { REPORT_CATEGORIES } from "@/contract/kids/safety";

export const CHILD_REPORT_ACK_TEXT = "Recebemos sua denúncia. A equipe vai revisar.";
export const CHILD_CONTEST_ACK_TEXT = "Recebemos seu pedido. Vamos revisar esta recusa.";

type ReportCategory = (typeof REPORT_CATEGORIES)[number];

const REPORT_REASONS: ReadonlyMap<string, string> = new Map<ReportCategory, string>([
  ["inappropriate_content", "Denúncia: conteúdo impróprio"],
  ["security_problem", "Denúncia: problema de segurança"],
  ["other", "Denúncia: outro"],
]);

export const reportAlertReason = (category: string) => REPORT_REASONS.get(category);

export const contestAlertReason = (code: string): string => `Pediu revisão de uma recusa (${code})`;
