/** What the lists of a chat are drawn from. */
import type { ReactElement, ReactNode } from "react";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import type { PinnedListHandlers, ThreadListScroll } from "../types";
import type { ListedItem } from "./callRows";
import type { RenderMessageRow } from "./useThreadRows";

export interface MessageListProps {
  scroll: ThreadListScroll;
  pinnedListHandlers: PinnedListHandlers;
  headerClearance: { padding: number; anchor: number; minHeight: number };
  bottomInset: number;
  /** Nothing is known yet of what the chat holds. */
  isLoading: boolean;
  visibleMessages: ThreadMessage[];
  liveItems: ListedItem[];
  renderItem: (item: ListedItem) => ReactElement;
  renderMessageRow: RenderMessageRow;
  loadEarlierControl: ReactElement | null;
  failedSendBubbles: readonly ReactElement[];
  errorNotice: ReactNode;
  workingFooter: ReactNode;
  loadingNewer: boolean;
  showLatest: () => void;
}
