/** A helper at work, a new bot, or an agent on another service. It draws nothing yet. */
import type { ThreadRowActions } from "@/thread/types";
import type { SpecialBlock } from "../bubble/bubbleRules";

export interface SpecialMessageCardProps {
  block: SpecialBlock;
  onOpenBot: ThreadRowActions["openBot"];
  onHelperToggle: ThreadRowActions["helperToggle"];
}

export const SpecialMessageCard = (_: SpecialMessageCardProps) => null;
