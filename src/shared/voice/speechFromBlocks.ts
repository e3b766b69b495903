/** What is read aloud of a message. Like all spoken inserts it is in English. */
import type { MessageBlock } from "@/contract/thread/messageBlocks";

export function speechFromBlocks(blocks: readonly MessageBlock[]): string {
  return blocks.map(spokenText).filter(Boolean).join("\n");
}

function spokenText(block: MessageBlock): string {
  switch (block.kind) {
    case "text":
    case "progress":
    case "meta":
    case "ask":
    case "computer":
      return block.text;
    case "card":
      return block.lines.map(({ k, v }) => `${k}: ${v}`).join(". ");
    case "cloud_agent":
      return `${block.title}: ${block.status}${block.prUrl ? ` ${block.prUrl}` : ""}`;
    case "subagent":
      if (block.status === "running") return `${block.name} is working on ${block.task}`;
      if (block.status === "failed") return `${block.name} failed`;
      return block.result || `${block.name} finished`;
    case "choice":
    case "app_connect":
    case "connect":
    case "voice_call":
    case "call_request":
    case "steps":
    case "child_bot":
    case "skill_draft":
    case "chart":
    case "mcp_approval":
    case "import_setup":
    case "image":
    case "file":
    case "handoff":
    case "channel_message":
    case "bot_message_sent":
    case "bot_message_received":
      return "";
  }
}
