/** Lets a bot use the tools of a server. It draws nothing yet. */
import type { BlockOf } from "../bubble/bubbleRules";

export interface McpApprovalCardProps {
  botId: string;
  threadId: string;
  block: BlockOf<"mcp_approval">;
}

export const McpApprovalCard = (_: McpApprovalCardProps) => null;
