/** What a child reads after reporting a problem or disputing a refusal, and what the parent reads. */
import type { REPORT_CATEGORIES } from "@/contract/kids/safety";

export const CHILD_REPORT_ACK_TEXT = "Recebemos sua denúncia. A equipe vai revisar.";
export const CHILD_CONTEST_ACK_TEXT = "Recebemos seu pedido. Vamos revisar esta recusa.";

const REPORT_REASONS: Readonly<Record<(typeof REPORT_CATEGORIES)[number], string>> = {
  inappropriate_content: "Denúncia: conteúdo impróprio",
  security_problem: "Denúncia: problema de segurança",
  other: "Denúncia: outro",
};

export const reportAlertReason = (category: keyof typeof REPORT_REASONS): string =>
  REPORT_REASONS[category];

export const contestAlertReason = (code: string): string => `Pediu revisão de uma recusa (${code})`;
