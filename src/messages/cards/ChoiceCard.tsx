/** Offers the answers to a question. It draws nothing yet. */
import type { BlockOf } from "../bubble/bubbleRules";

export interface ChoiceCardProps {
  botId: string;
  block: BlockOf<"choice">;
  onDismissed?: (() => void) | undefined;
}

export const ChoiceCard = (_: ChoiceCardProps) => null;
