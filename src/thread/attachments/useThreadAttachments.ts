/** The files that go along with the next message: chosen, taken with the camera, or dropped. */
import { type RefObject, useEffect, useMemo, useRef, useState } from "react";
import { measurePicture } from "@/client/files/knownPictures";
import { useStore } from "@/client/screen/useStore";
import { attachmentMaxBytes, attachmentMaxCount } from "@/contract/thread/attachments";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import type { ThreadIds } from "@/messages/types";
import { files } from "@/platform/files";
import { attachmentsForThread } from "@/shared/attachments/attachmentFiles";
import type { MenuAction } from "@/ui/controls/menuActions";
import { composerDraftScope } from "../composer/composerDrafts";
import { type AttachmentLimits, type Picked, type Skipped, skippedNotice } from "./attachmentRules";
import {
  type AttachmentSource,
  pickDocuments,
  pickFromLibrary,
  readDroppedFiles,
  takePhoto,
  withPreview,
} from "./attachmentSources";
import { useFileDrop } from "./dropTargets";
import {
  type PendingAttachment,
  pendingInAllChats,
  restorePendingAttachments,
  setPendingAttachments,
} from "./pendingAttachments";
import { pickFor } from "./waitingPhotos";

export interface ThreadAttachments {
  pendingAttachments: PendingAttachment[];
  setPendingAttachments: typeof setPendingAttachments;
  /** The files of the open chat. */
  activePendingAttachments: PendingAttachment[];
  attachmentNotice: string | undefined;
  setAttachmentNotice: (notice: string | undefined) => void;
  attachActions: readonly MenuAction[];
  attachFrom: (sourceId: string) => void;
  limits: AttachmentLimits;
  /** Adds what a source has read, as far as there is still room. */
  take: (threadKey: string, picked: Picked) => void;
  /** Something shared from another app is being read. */
  importingShare: RefObject<boolean>;
  shareImporting: boolean;
  setShareImporting: (importing: boolean) => void;
}

const SOURCES: Record<string, AttachmentSource> = {
  library: pickFromLibrary,
  camera: takePhoto,
  file: pickDocuments,
};

interface AttachmentOptions extends ThreadIds {
  readOnly: boolean;
  /** Whose files these are. */
  userId?: string;
  /** Until the account is known, the usual limits hold, and then its own. */
  account: Parameters<typeof attachmentMaxBytes>[0];
}

export function useThreadAttachments(options: AttachmentOptions): ThreadAttachments {
  const { botId, groupId, readOnly, account, userId } = options;
  const pendingAttachments = useStore(pendingInAllChats);
  const [attachmentNotice, setAttachmentNotice] = useState<string>();
  const importingShare = useRef(false);
  const [shareImporting, setShareImporting] = useState(false);
  const threadKey = groupId ?? botId;
  const maxBytes = attachmentMaxBytes(account);
  const maxCount = attachmentMaxCount(account);
  const limits = useMemo(() => ({ maxBytes, maxCount }), [maxBytes, maxCount]);

  const draft = useMemo(() => composerDraftScope(userId, botId, groupId), [userId, botId, groupId]);
  useEffect(() => {
    if (threadKey && draft) restorePendingAttachments(threadKey, draft).catch(() => {});
  }, [threadKey, draft]);

  const countIn = (key: string) => attachmentsForThread(pendingInAllChats.get(), key).length;

  const take = (key: string, { attachments, skipped }: Picked) => {
    const room = Math.max(0, maxCount - countIn(key));
    const added = attachments.slice(0, room).map((each) => ({ ...each, threadKey: key, draft }));
    const beyond = attachments
      .slice(room)
      .map(({ name }): Skipped => ({ name, cause: { max: maxCount } }));
    for (const each of added) {
      const uri = each.previewUri ?? withPreview(each).previewUri;
      if (uri) measurePicture(each.id, uri);
    }
    if (added.length > 0) setPendingAttachments((pending) => [...pending, ...added]);
    setAttachmentNotice(skippedNotice([...skipped, ...beyond]));
  };
  const addAttachments = async (source: AttachmentSource) => {
    if (!threadKey) return;
    // A picker that fails adds nothing, and leaves the notice as it was.
    const picked = await source(countIn(threadKey), limits).catch(() => undefined);
    if (picked) take(threadKey, picked);
    const isMissing = !picked || picked.skipped.some(({ cause }) => cause === "could not read");
    if (isMissing && files.room() < maxBytes) setAttachmentNotice(t("No room left on this device"));
  };
  useFileDrop(
    threadKey,
    ({ files, skipped = [] }) => void addAttachments(readDroppedFiles(files, skipped)),
    {
      ...limits,
      enabled: !readOnly && threadKey !== undefined,
    },
  );
  return {
    pendingAttachments,
    setPendingAttachments,
    activePendingAttachments: useMemo(
      () => attachmentsForThread(pendingAttachments, threadKey),
      [pendingAttachments, threadKey],
    ),
    attachmentNotice,
    setAttachmentNotice,
    attachActions: useAttachActions(),
    attachFrom(sourceId) {
      const source = SOURCES[sourceId];
      if (!source || !threadKey || importingShare.current) return;
      void pickFor(threadKey, () => addAttachments(source));
    },
    limits,
    take,
    importingShare,
    shareImporting,
    setShareImporting,
  };
}

function useAttachActions(): readonly MenuAction[] {
  const { t, locale } = useI18n();
  return useMemo(
    () => [
      { id: "library", title: t("Photo library"), image: "photo.on.rectangle" },
      { id: "camera", title: t("Camera"), image: "camera" },
      { id: "file", title: t("File"), image: "doc" },
    ],
    [t, locale],
  );
}
