import type { MessageBlock } from "@/contract/thread/messageBlocks";
import { peerConversations } from "./peerHistory";

const received = (text: string, at: string, more = {}) => ({
  id: `received ${text}`,
  role: "bot" as const,
  createdAt: at,
  blocks: [
    { kind: "bot_message_received", fromBotId: "p", fromBotName: "Milo", text, ...more },
  ] as MessageBlock[],
});
const sent = (text: string, at: string, toBotId = "p") => ({
  id: `sent ${text}`,
  role: "bot" as const,
  createdAt: at,
  blocks: [{ kind: "bot_message_sent", toBotId, toBotName: "Milo", text }] as MessageBlock[],
});

test("a reply shows once, whether it was sent back or only written", () => {
  const written = (text: string, at: string) => ({
    id: `written ${text}`,
    role: "bot" as const,
    createdAt: at,
    runId: "run",
    blocks: [{ kind: "text", text }] as MessageBlock[],
  });
  const messages = [
    { ...received("A poem?", "1"), runId: "run" },
    written("Roses", "2"),
    { ...sent("Roses", "3"), runId: "run" },
    written("Violets", "4"),
  ];
  const [conversation] = peerConversations(messages);
  expect(conversation?.messages.map(({ direction, text }) => `${direction} ${text}`)).toEqual([
    "received A poem?",
    "sent Roses",
    "sent Violets",
  ]);
});

test("conversations are told apart by the other bot, and equal times keep their order", () => {
  const messages = [sent("b", "2"), sent("a", "2"), sent("c", "1"), sent("z", "3", "q")];
  expect(peerConversations(messages).map((each) => each.messages.map(({ text }) => text))).toEqual([
    ["z"],
    ["c", "b", "a"],
  ]);
});
