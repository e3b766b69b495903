/** Reads back in a chat until there is something more to see, or until the chat begins. */
import type { ProcedureInput } from "@/contract/procedures/types";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import type { ThreadMessagePage } from "@/contract/thread/snapshots";
import { rpc } from "../rpc/rpc";

export async function readBack(
  input: ProcedureInput<"threads/messages">,
  showsMore: (messages: ThreadMessage[]) => boolean,
  signal?: AbortSignal,
): Promise<ThreadMessagePage> {
  const pages: ThreadMessage[][] = [];
  let { before } = input;
  for (;;) {
    const place = before === undefined ? {} : { before };
    const page = await rpc("threads/messages", { ...input, ...place }, signal && { signal });
    pages.unshift(page.messages);
    const { olderCursor } = page;
    const isLast = olderCursor === null || olderCursor >= (before ?? Number.POSITIVE_INFINITY);
    if (isLast || showsMore(page.messages)) return { ...page, messages: pages.flat() };
    before = olderCursor;
  }
}
