/** What may go along with a message, and how the user hears of what may not. */
import { newClientId } from "@/client/clientId";
import type { SendAttachment } from "@/client/outbox/unsentSend";
import { attachmentSizeLabel } from "@/contract/thread/attachments";
import { t } from "@/i18n/translate";

export interface AttachmentLimits {
  maxBytes: number;
  maxCount: number;
}

export interface ReadFile {
  name: string;
  /** Null for a kind of file that can't be attached. */
  mimeType: string | null;
  size: number;
  /** Empty when the file is, or when it is too large to be read. */
  contentBase64: string;
  previewUri?: string;
}

export type SkipCause =
  "permission denied" | "unsupported type" | "could not read" | { over: string } | { max: number };

export interface Skipped {
  name: string;
  cause: SkipCause;
}

export interface Picked {
  attachments: SendAttachment[];
  skipped: Skipped[];
}

/** `taken`: how many files the message has already. */
export function attachmentSkipCause(
  { size, mimeType }: Pick<ReadFile, "size" | "mimeType">,
  taken: number,
  { maxBytes, maxCount }: AttachmentLimits,
): SkipCause | undefined {
  if (taken >= maxCount) return { max: maxCount };
  if (size > maxBytes) return { over: attachmentSizeLabel(maxBytes) };
  return mimeType === null ? "unsupported type" : undefined;
}

/** Takes a file in, or notes why not. */
export function sortIn(picked: Picked, file: ReadFile, taken: number, limits: AttachmentLimits) {
  const { name, mimeType, contentBase64, previewUri } = file;
  const cause = attachmentSkipCause(file, taken + picked.attachments.length, limits);
  // The service refuses an empty file, and the whole message with it.
  if (cause || !mimeType || !contentBase64) {
    picked.skipped.push({ name, cause: cause ?? "could not read" });
    return;
  }
  picked.attachments.push({
    id: newClientId(),
    name,
    mimeType,
    contentBase64,
    ...(previewUri && { previewUri }),
  });
}

export function skippedNotice(skipped: readonly Skipped[]): string | undefined {
  if (skipped.length === 0) return undefined;
  return t("Skipped {items}", { items: skipped.map(formatAttachmentSkip).join(", ") });
}

function formatAttachmentSkip({ name, cause }: Skipped): string {
  if (cause === "permission denied") return t("{name} (permission denied)", { name });
  if (cause === "unsupported type") return t("{name} (unsupported type)", { name });
  if (cause === "could not read") return `${name} (${t("could not read")})`;
  if ("over" in cause) return t("{name} (over {limit})", { name, limit: cause.over });
  return t("{name} (max {count} attachments)", { name, count: String(cause.max) });
}
