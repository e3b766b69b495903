/** What is read aloud of a message. Like all spoken inserts it is in English. */
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import { inWords, wordsOf } from "../thread/blockWords";

export const speechFromBlocks = (blocks: readonly MessageBlock[]): string =>
  inWords(blocks, (block) => wordsOf(block).spoken(block));
