/** Takes over what another app has shared, in the chat that the user has chosen for it. */
import { type RefObject, useEffectEvent, useLayoutEffect, useRef, useState } from "react";
import { attachmentsForThread } from "@/shared/attachments/attachmentFiles";
import {
  isIncomingShareCurrent,
  retryIncomingShare,
  type SharedFile,
  takeIncomingShare,
} from "@/ui/navigation/incomingShare";
import type { ComposerHandle } from "../composer/ThreadComposer";
import type { AttachmentLimits } from "./attachmentRules";
import { readEach, readSharedFile } from "./attachmentSources";
import type { ThreadAttachments } from "./useThreadAttachments";

interface ImportOptions {
  attachments: ThreadAttachments;
  composerRef: RefObject<ComposerHandle | null>;
  readOnly: boolean;
  threadKey: string | undefined;
  /** Until the account is known, the usual limits hold, and then its own. */
  account: object | undefined;
}

export function useIncomingShareImport(options: ImportOptions) {
  const { readOnly, threadKey, account } = options;
  const latest = useRef(options);
  latest.current = options;
  const isOpen = useRef<() => boolean>(() => false);
  const [runs, setRuns] = useState(0);

  const importShare = async (isStillOpen: () => boolean) => {
    const { attachments, composerRef } = latest.current;
    if (!threadKey || readOnly || attachments.importingShare.current) return;
    const share = takeIncomingShare(threadKey);
    if (!share) return;
    attachments.importingShare.current = true;
    attachments.setShareImporting(true);
    try {
      const taken = attachmentsForThread(attachments.pendingAttachments, threadKey).length;
      const left: SharedFile[] = [];
      const read = async (file: SharedFile, limits: AttachmentLimits) => {
        left.push(file);
        const content = await readSharedFile(file, limits);
        // The account may allow more.
        if (account || content.size <= limits.maxBytes) left.pop();
        return content;
      };
      const picked = await readEach(share.files, read, taken, attachments.limits);
      if (!isStillOpen() || !isIncomingShareCurrent(share)) return;
      if (left.length > 0) retryIncomingShare({ ...share, text: "", files: left });
      attachments.take(threadKey, picked);
      if (share.text) composerRef.current?.insert(share.text);
    } finally {
      attachments.importingShare.current = false;
      attachments.setShareImporting(false);
      if (!isStillOpen()) retryIncomingShare(share);
      // The chat was opened again meanwhile, or its limits have become known.
      if (!isStillOpen() || latest.current.account !== account) setRuns((count) => count + 1);
    }
  };
  // Ends in the same step in which the composer goes.
  useLayoutEffect(() => {
    let isHere = true;
    isOpen.current = () => isHere;
    return () => {
      isHere = false;
    };
  }, [threadKey, readOnly]);
  const look = useEffectEvent(() => importShare(isOpen.current));
  useLayoutEffect(() => {
    void look();
  }, [threadKey, readOnly, account, runs]);
}
