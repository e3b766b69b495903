/** Files dragged onto the app go to the chat that was on top when they were let go. */
import { useFocusEffect } from "expo-router";
import { useCallback, useEffect, useRef } from "react";
import { ATTACHMENT_MAX_BYTES, ATTACHMENT_MAX_COUNT } from "@/contract/thread/attachments";
import { type DroppedFile, fileDrop } from "@/platform/fileDrop";
import type { AttachmentLimits } from "./attachmentRules";
import { releaseDropped } from "./attachmentSources";

export interface DropLimits extends AttachmentLimits {
  enabled: boolean;
}

interface Drop {
  files: DroppedFile[];
  skipped?: string[];
}

interface Target {
  key: string;
  limits: DropLimits;
  take: (drop: Drop) => void;
}

const CLOSED: DropLimits = {
  enabled: false,
  maxBytes: ATTACHMENT_MAX_BYTES,
  maxCount: ATTACHMENT_MAX_COUNT,
};

const targets: Target[] = [];
/** For each drop that is not delivered yet, the target on top when it began. */
const started: (string | undefined)[] = [];
let subscriptions: { remove: () => void }[] = [];

function announceTop() {
  const { enabled, maxBytes, maxCount } = targets.at(-1)?.limits ?? CLOSED;
  fileDrop?.setDropTarget(enabled, maxBytes, maxCount);
}

function listen() {
  if (!fileDrop || subscriptions.length > 0) return;
  subscriptions = [
    fileDrop.addListener("onDropStarted", () => {
      const top = targets.at(-1);
      started.push(top?.limits.enabled ? top.key : undefined);
    }),
    fileDrop.addListener("onFilesDropped", (drop) => {
      const key = started.shift();
      const target = targets.findLast((each) => each.key === key);
      if (!target?.limits.enabled) releaseDropped(drop.files);
      else if (drop.files.length > 0 || drop.skipped?.length) target.take(drop);
      rest();
    }),
  ];
}

function rest() {
  if (targets.length > 0 || started.length > 0) return;
  for (const subscription of subscriptions) subscription.remove();
  subscriptions = [];
}

function addDropTarget(target: Target) {
  targets.push(target);
  listen();
  announceTop();
  return () => {
    targets.splice(targets.indexOf(target), 1);
    announceTop();
    rest();
  };
}

export function useFileDrop(
  key: string | undefined,
  take: Target["take"],
  { enabled, maxBytes, maxCount }: DropLimits,
) {
  const latest = useRef({ take, limits: CLOSED });
  latest.current = { take, limits: { enabled, maxBytes, maxCount } };
  useFocusEffect(
    useCallback(() => {
      if (!key) return;
      return addDropTarget({
        key,
        get limits() {
          return latest.current.limits;
        },
        take: (drop) => latest.current.take(drop),
      });
    }, [key]),
  );
  useEffect(announceTop, [enabled, maxBytes, maxCount]);
}
