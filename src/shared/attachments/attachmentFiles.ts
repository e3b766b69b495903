/** Which files can be attached to a message, as what, and how their content arrives. */

import {
  ATTACHMENT_COUNT_CEILING,
  ATTACHMENT_MAX_BYTES,
  ATTACHMENT_MAX_COUNT,
  attachmentSizeLabel,
  isAllowedAttachmentMimeType,
  isAttachmentImageMimeType,
} from "@/contract/thread/attachments";
import type { MessageBlock } from "@/contract/thread/messageBlocks";

/** The first extension is the one that stored files get. */
const EXTENSIONS: readonly (readonly [type: string, ...extensions: string[]])[] = [
  ["image/jpeg", ".jpg", ".jpeg"],
  ["image/png", ".png"],
  ["image/webp", ".webp"],
  ["image/gif", ".gif"],
  ["audio/mpeg", ".mp3"],
  ["audio/wav", ".wav"],
  ["audio/ogg", ".ogg"],
  ["audio/mp4", ".m4a"],
  ["video/mp4", ".mp4"],
  ["application/pdf", ".pdf"],
  ["text/plain", ".txt"],
  ["text/markdown", ".md", ".markdown"],
  ["text/csv", ".csv"],
  ["application/vnd.ms-excel", ".xls"],
  ["application/vnd.openxmlformats-officedocument.spreadsheetml.sheet", ".xlsx"],
  ["application/vnd.openxmlformats-officedocument.wordprocessingml.document", ".docx"],
  ["application/vnd.openxmlformats-officedocument.presentationml.presentation", ".pptx"],
  ["application/vnd.oasis.opendocument.text", ".odt"],
  ["application/rtf", ".rtf"],
  ["text/html", ".html", ".htm"],
  ["application/json", ".json"],
  ["application/zip", ".zip"],
];

const extensionOfType = new Map(EXTENSIONS.map(([type, extension = ""]) => [type, extension]));
const typeOfExtension = new Map(
  EXTENSIONS.flatMap(([type, ...extensions]) => extensions.map((each) => [each, type] as const)),
);

/** Some devices report a type under an older name. */
const ALIASES = new Map([
  ["application/x-zip-compressed", "application/zip"],
  ["application/x-zip", "application/zip"],
  ["multipart/x-zip", "application/zip"],
  ["audio/mp3", "audio/mpeg"],
  ["audio/x-wav", "audio/wav"],
  ["audio/wave", "audio/wav"],
  ["audio/vnd.wave", "audio/wav"],
  ["audio/x-m4a", "audio/mp4"],
]);

/** Null for a file that can't be attached. */
export function inferAttachmentMimeType(fileName: string, reported?: string): string | null {
  const renamed = ALIASES.get(reported ?? "");
  if (renamed) return renamed;
  const dot = fileName.lastIndexOf(".");
  const named = dot < 0 ? undefined : typeOfExtension.get(fileName.slice(dot).toLowerCase());
  // Devices take Markdown for plain text.
  if (named === "text/markdown" && (!reported || reported === "text/plain")) return named;
  return reported && isAllowedAttachmentMimeType(reported) ? reported : (named ?? null);
}

/** With its dot, or nothing for a type that can't be attached. */
export function attachmentExtensionForMimeType(type: string): string {
  return extensionOfType.get(type) ?? "";
}

export function attachmentKindForMimeType(type: string): "image" | "file" {
  return isAttachmentImageMimeType(type) ? "image" : "file";
}

export class AttachmentValidationError extends Error {
  override name = "AttachmentValidationError";
}

export function validateAttachmentMimeType(type: string): void {
  if (isAllowedAttachmentMimeType(type)) return;
  throw new AttachmentValidationError(`Unsupported attachment type: ${type}`);
}

export function decodeAttachmentBase64(
  content: string,
  maxBytes = ATTACHMENT_MAX_BYTES,
): Uint8Array {
  const base64 = content.trim();
  if (!base64) throw new AttachmentValidationError("Attachment content is empty");
  // Before anything is decoded: whoever sends too much shall not get it held twice.
  if (base64.length > 4 * Math.ceil(maxBytes / 3)) throw tooLarge(maxBytes);
  if (base64.length % 4 !== 0 || !/^[A-Za-z0-9+/]+={0,2}$/.test(base64)) {
    throw new AttachmentValidationError("Attachment content is not valid base64");
  }
  const binary = atob(base64);
  if (binary.length > maxBytes) throw tooLarge(maxBytes);
  // `Uint8Array.from` would first make a text of each byte, and a server does nothing else meanwhile.
  const bytes = new Uint8Array(binary.length);
  for (let at = 0; at < binary.length; at++) bytes[at] = binary.charCodeAt(at);
  return bytes;
}

const tooLarge = (maxBytes: number) =>
  new AttachmentValidationError(`Attachment exceeds the ${attachmentSizeLabel(maxBytes)} limit`);

type Environment = Readonly<Record<string, string | undefined>>;

/** How many files a server lets a message bring. */
export function attachmentCountFromEnv(env: Environment): number {
  const count = wholeNumber(env.MAX_ATTACHMENTS_PER_MESSAGE, ATTACHMENT_COUNT_CEILING);
  if (count !== null) return count ?? ATTACHMENT_MAX_COUNT;
  const range = `from 1 to ${ATTACHMENT_COUNT_CEILING}`;
  throw new Error(`MAX_ATTACHMENTS_PER_MESSAGE must be an integer ${range}`);
}

const MEBIBYTE = 1024 * 1024;
/** Twice the bytes can still be counted exactly. */
const MAX_MEBIBYTES = Math.floor(Number.MAX_SAFE_INTEGER / (2 * MEBIBYTE));

/** How many bytes a server lets one file have. */
export function uploadSizeFromEnv(env: Environment): number {
  const size = wholeNumber(env.MAX_UPLOAD_SIZE_MB, MAX_MEBIBYTES);
  if (size !== null) return size === undefined ? ATTACHMENT_MAX_BYTES : size * MEBIBYTE;
  throw new Error(
    "MAX_UPLOAD_SIZE_MB must be a positive integer number of MiB within the safe byte range",
  );
}

/** Nothing when the setting is empty, and null when it is no number from 1 to the maximum. */
function wholeNumber(setting: string | undefined, max: number): number | null | undefined {
  const text = setting?.trim();
  if (!text) return undefined;
  const value = /^\d+$/.test(text) ? Number(text) : 0;
  return value >= 1 && value <= max ? value : null;
}

type ArtifactBlock = Extract<MessageBlock, { kind: "image" | "file" }>;

export function messageBlockForArtifact(artifact: {
  id: string;
  mimeType: string;
  name: string;
  size: number;
}): ArtifactBlock {
  const { id: artifactId, mimeType, name, size } = artifact;
  return isAttachmentImageMimeType(mimeType)
    ? { kind: "image", artifactId, mimeType, name }
    : { kind: "file", artifactId, mimeType, name, size };
}

/** Attachments that wait to be sent are kept in one list for all chats. */
export function attachmentsForThread<A extends { threadKey: string }>(
  attachments: readonly A[],
  threadKey: string | undefined,
): A[] {
  return threadKey ? attachments.filter((each) => each.threadKey === threadKey) : [];
}

export function attachmentsForBot<A extends { botId?: string }>(
  attachments: readonly A[],
  botId: string | undefined,
): A[] {
  return botId ? attachments.filter((each) => each.botId === botId) : [];
}
