/** What the built-in tools of bots do. The service has these labels, too. */
import { LABELLED_TOOL_NAMES, toolLabel } from "@/shared/live/toolLabels";

export default Object.fromEntries(
  ["", ...LABELLED_TOOL_NAMES].map((name) => [toolLabel(name, "en"), toolLabel(name, "pt-BR")]),
);
