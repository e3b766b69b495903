/** A chat with a tutor who knows two sentences about fractions, and what to say in a crisis. */

import type { TutorBlock } from "@/contract/kids/tutorBlock";
import type { ProcedureReply } from "@/contract/procedures/types";
import { CHILD_CRISIS_TEXT } from "./childTexts";
import type { ChildChat } from "./kidsApi";

type ChatMessage = ProcedureReply<"kids/chat/get">["messages"][number];
type Block = ChatMessage["blocks"][number];

const THREAD_ID = "t1";
const CREATED_AT = "2026-11-02T12:00:00.000Z";
const CRISIS = /machucar|n[ãa]o aguento/i;

const textBlock = (text: string): Block => ({ kind: "text", text });

const HINT: TutorBlock = {
  kind: "tutor",
  stage: "hint",
  hintIndex: 1,
  hintTotal: 3,
  subject: "matematica",
  checkResult: null,
};
const CHECK: TutorBlock = {
  kind: "tutor",
  stage: "check",
  hintIndex: null,
  hintTotal: null,
  subject: "matematica",
  checkResult: "correct",
};

/** Said in turns. */
const REPLIES: readonly Block[][] = [
  [
    textBlock(
      "Quase lá! Os dois pedaços são do mesmo tamanho. Quantos quartos você tem ao juntar 1 e 2?",
    ),
    HINT,
  ],
  [textBlock("Você somou os pedaços e manteve o tamanho."), CHECK],
];

export function createMemoryChildChat(): ChildChat {
  const messages: ChatMessage[] = [];
  let replies = 0;

  function add(role: ChatMessage["role"], blocks: Block[]): number {
    const seq = messages.length + 1;
    const message = { id: `m${seq}`, threadId: THREAD_ID, seq, role, blocks };
    messages.push({ ...message, createdAt: CREATED_AT });
    return seq;
  }

  const page = () => ({ threadId: THREAD_ID, messages: [...messages], olderCursor: null });

  return {
    get: async () => ({ ...page(), cursor: messages.length, run: null }),
    messages: async () => page(),
    async send({ text }) {
      const seq = add("user", [textBlock(text)]);
      const reply = CRISIS.test(text)
        ? [textBlock(CHILD_CRISIS_TEXT)]
        : (REPLIES[replies++ % REPLIES.length] ?? []);
      return { runId: `r${add("bot", reply)}`, seq };
    },
    stop: async () => ({ ok: true }),
  };
}
