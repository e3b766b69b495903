import type { PluginCategory } from "@/shared/plugins/pluginCategories";

const LABELS: Record<PluginCategory, string> = {
  productivity: "Productivity",
  communication: "Communication",
  sales: "Sales & CRM",
  marketing: "Marketing",
  finance: "Finance",
  people: "Recruiting & HR",
  design: "Design",
  code: "Developer",
  data: "Data",
  ops: "Security & Ops",
};

/** Everything without a category stands under "More". */
export const categoryLabel = (category: PluginCategory | "other") =>
  category === "other" ? "More" : LABELS[category];
