/** Connects an app that a bot asks for. It draws nothing yet. */
import type { BlockOf } from "../bubble/bubbleRules";

export interface AppConnectCardProps {
  botId: string;
  threadId: string;
  messageId: string;
  block: BlockOf<"app_connect">;
}

export const AppConnectCard = (_: AppConnectCardProps) => null;
