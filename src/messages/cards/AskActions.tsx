/** The buttons under a question that wants a decision. They draw nothing yet. */
import type { BlockOf } from "../bubble/bubbleRules";

export interface AskActionsProps {
  ask: BlockOf<"ask">;
  onAnswer: (answer: string) => void;
}

export const AskActions = (_: AskActionsProps) => null;
