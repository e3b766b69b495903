/**
 * The files that go along with the next message. Nothing offers any yet: the menu of sources is
 * empty, and the composer shows no button for it.
 */
import {
  type Dispatch,
  type RefObject,
  type SetStateAction,
  useMemo,
  useRef,
  useState,
} from "react";
import type { SendAttachment } from "@/client/outbox/unsentSend";
import { attachmentsForThread } from "@/shared/attachments/attachmentFiles";
import type { MenuAction } from "@/ui/controls/menuActions";
import type { ThreadIds } from "../types";

export interface PendingAttachment extends SendAttachment {
  /** The group, else the bot, in whose chat it was attached. */
  threadKey: string;
}

export interface ThreadAttachments {
  pendingAttachments: PendingAttachment[];
  setPendingAttachments: Dispatch<SetStateAction<PendingAttachment[]>>;
  /** Those of the open chat. */
  activePendingAttachments: PendingAttachment[];
  attachmentNotice: string | undefined;
  setAttachmentNotice: (notice: string | undefined) => void;
  attachActions: readonly MenuAction[];
  attachFrom: (sourceId: string) => void;
  /** Something shared from another app is being read. */
  importingShare: RefObject<boolean>;
  shareImporting: boolean;
}

const NO_SOURCES: readonly MenuAction[] = [];

export function useThreadAttachments({ botId, groupId }: ThreadIds): ThreadAttachments {
  const [pendingAttachments, setPendingAttachments] = useState<PendingAttachment[]>([]);
  const [attachmentNotice, setAttachmentNotice] = useState<string>();
  const importingShare = useRef(false);
  const threadKey = groupId ?? botId;
  const activePendingAttachments = useMemo(
    () => attachmentsForThread(pendingAttachments, threadKey),
    [pendingAttachments, threadKey],
  );
  return {
    pendingAttachments,
    setPendingAttachments,
    activePendingAttachments,
    attachmentNotice,
    setAttachmentNotice,
    attachActions: NO_SOURCES,
    attachFrom: () => {},
    importingShare,
    shareImporting: false,
  };
}
