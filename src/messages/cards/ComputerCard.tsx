/** Says what a bot's computer is doing, and opens it. It draws nothing yet. */
import type { BlockOf } from "../bubble/bubbleRules";

export interface ComputerCardProps {
  block: BlockOf<"computer">;
  onOpen?: (() => void) | undefined;
}

export const ComputerCard = (_: ComputerCardProps) => null;
