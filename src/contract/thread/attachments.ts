/** What can be attached to a message, how much of it, and when a message may be sent at all. */

export const ATTACHMENT_MAX_BYTES = 10 * 1024 * 1024;
export const ATTACHMENT_MAX_COUNT = 4;
/** Holds whatever a server allows an account. */
export const ATTACHMENT_COUNT_CEILING = 100;
/** Base64 writes four characters for every started group of three bytes. */
export const ATTACHMENT_MAX_BASE64_LENGTH = Math.ceil(ATTACHMENT_MAX_BYTES / 3) * 4;

/** Larger photos are scaled down before they are uploaded. */
export const ATTACHMENT_IMAGE_MAX_EDGE = 1600;
export const ATTACHMENT_IMAGE_QUALITY = 0.7;

export const ARTIFACT_NAME_MAX_LENGTH = 255;
export const ARTIFACT_DESCRIPTION_MAX_LENGTH = 280;

export const ATTACHMENT_IMAGE_MIME_TYPES: readonly string[] = [
  "image/jpeg",
  "image/png",
  "image/webp",
  "image/gif",
];

export const ATTACHMENT_AUDIO_MIME_TYPES: readonly string[] = [
  "audio/mpeg",
  "audio/wav",
  "audio/ogg",
  "audio/mp4",
];

export const ATTACHMENT_FILE_MIME_TYPES: readonly string[] = [
  ...ATTACHMENT_AUDIO_MIME_TYPES,
  "video/mp4",
  "application/pdf",
  "text/plain",
  "text/markdown",
  "text/csv",
  "application/vnd.ms-excel",
  "application/vnd.openxmlformats-officedocument.spreadsheetml.sheet",
  "application/vnd.openxmlformats-officedocument.wordprocessingml.document",
  "application/vnd.openxmlformats-officedocument.presentationml.presentation",
  "application/vnd.oasis.opendocument.text",
  "application/rtf",
  "text/html",
  "application/json",
  "application/zip",
];

export const ATTACHMENT_ALLOWED_MIME_TYPES: readonly string[] = [
  ...ATTACHMENT_IMAGE_MIME_TYPES,
  ...ATTACHMENT_FILE_MIME_TYPES,
];

export function isAttachmentImageMimeType(type: string): boolean {
  return ATTACHMENT_IMAGE_MIME_TYPES.includes(type);
}

export function isAttachmentAudioMimeType(type: string): boolean {
  return ATTACHMENT_AUDIO_MIME_TYPES.includes(type);
}

export function isAllowedAttachmentMimeType(type: string): boolean {
  return ATTACHMENT_ALLOWED_MIME_TYPES.includes(type);
}

/** The limits of the signed-in account, where the server has set any. */
interface AttachmentLimits {
  maxUploadSizeBytes?: number;
  maxAttachmentsPerMessage?: number;
}

export function attachmentMaxBytes(account?: AttachmentLimits | null): number {
  return account?.maxUploadSizeBytes ?? ATTACHMENT_MAX_BYTES;
}

export function attachmentMaxCount(account?: AttachmentLimits | null): number {
  return account?.maxAttachmentsPerMessage ?? ATTACHMENT_MAX_COUNT;
}

export function attachmentSizeLabel(bytes: number): string {
  return `${bytes / (1024 * 1024)} MiB`;
}

/** A message says something or brings something. */
export function validateThreadsSendInput(input: {
  text?: string;
  artifactIds?: readonly string[];
}): boolean {
  return Boolean(input.text?.trim() || input.artifactIds?.length);
}
