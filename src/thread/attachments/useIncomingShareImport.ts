/** Takes over what another app has shared, in the chat that the user has chosen for it. */
import { type RefObject, useEffectEvent, useLayoutEffect, useRef, useState } from "react";
import { files } from "@/platform/files";
import {
  attachmentsForThread,
  inferAttachmentMimeType,
} from "@/shared/attachments/attachmentFiles";
import {
  type IncomingShare,
  isIncomingShareCurrent,
  readIncomingShareFile,
  retryIncomingShare,
  type SharedFile,
  takeIncomingShare,
} from "@/ui/navigation/incomingShare";
import type { ComposerHandle } from "../composer/ThreadComposer";
import { type AttachmentLimits, attachmentSkipCause, type Picked, sortIn } from "./attachmentRules";
import { withPreview } from "./attachmentSources";
import type { ThreadAttachments } from "./useThreadAttachments";

interface ImportOptions {
  attachments: ThreadAttachments;
  composerRef: RefObject<ComposerHandle | null>;
  readOnly: boolean;
  threadKey: string | undefined;
  /** The account's limits have to be known first. */
  account: object | undefined;
}

export function useIncomingShareImport(options: ImportOptions) {
  const { readOnly, threadKey, account } = options;
  /** Put back by a run that was overtaken. Only the same share is taken up again. */
  const deferred = useRef<number | undefined>(undefined);
  const [runs, setRuns] = useState(0);

  const importShare = useEffectEvent(async (isCancelled: () => boolean) => {
    const { attachments, composerRef } = options;
    if (!threadKey || readOnly || !account || attachments.importingShare.current) return;
    const share = takeIncomingShare();
    if (!share) return;
    const expected = deferred.current;
    deferred.current = undefined;
    if (expected !== undefined && expected !== share.generation) return retryIncomingShare(share);

    attachments.importingShare.current = true;
    attachments.setShareImporting(true);
    try {
      const taken = attachmentsForThread(attachments.pendingAttachments, threadKey).length;
      const { failedFiles, ...picked } = await readSharedFiles(
        share.files,
        taken,
        attachments.limits,
      );
      if (isCancelled() || !isIncomingShareCurrent(share)) return;
      if (failedFiles.length > 0) retryIncomingShare({ ...share, text: "", files: failedFiles });
      attachments.take(threadKey, picked);
      if (share.text) composerRef.current?.insert(share.text);
    } finally {
      attachments.importingShare.current = false;
      attachments.setShareImporting(false);
      if (isCancelled()) tryAgainLater(share);
    }
  });
  const tryAgainLater = (share: IncomingShare) => {
    if (!isIncomingShareCurrent(share)) return;
    deferred.current = share.generation;
    retryIncomingShare(share);
    setRuns((count) => count + 1);
  };
  // Ends in the same step in which the composer becomes another chat's.
  useLayoutEffect(() => {
    let cancelled = false;
    void importShare(() => cancelled);
    return () => {
      cancelled = true;
    };
  }, [threadKey, readOnly, account, runs]);
}

async function readSharedFiles(
  shared: readonly SharedFile[],
  taken: number,
  limits: AttachmentLimits,
) {
  const picked: Picked = { attachments: [], skipped: [] };
  const failedFiles: SharedFile[] = [];
  for (const file of shared) {
    const full = attachmentSkipCause(
      { size: 0, mimeType: "text/plain" },
      taken + picked.attachments.length,
      limits,
    );
    if (full) {
      picked.skipped.push({ name: file.name, cause: full });
      continue;
    }
    try {
      const read = await readOne(file, limits);
      sortIn(picked, read, taken, limits);
    } catch {
      picked.skipped.push({ name: file.name, cause: "could not read" });
      failedFiles.push(file);
    }
  }
  return { ...picked, failedFiles };
}

async function readOne(file: SharedFile, { maxBytes }: AttachmentLimits) {
  const read = await readIncomingShareFile(file.uri, maxBytes, async (copy, name, reported) =>
    withPreview({
      name,
      mimeType: inferAttachmentMimeType(name, reported ?? file.mimeType ?? undefined),
      size: files.size(copy),
      contentBase64: await files.readBase64(copy),
    }),
  );
  // Nothing was read of a file that is too large.
  return read ?? { name: file.name, mimeType: null, size: maxBytes + 1, contentBase64: "" };
}
