/** Reads what the user chooses, takes or drops. Each source is given how many files there are already. */
import { ATTACHMENT_IMAGE_MAX_EDGE, ATTACHMENT_IMAGE_QUALITY } from "@/contract/thread/attachments";
import { t } from "@/i18n/translate";
import { type DroppedFile, fileDrop } from "@/platform/fileDrop";
import { files } from "@/platform/files";
import { type PickedPhoto, pickers } from "@/platform/pickers";
import type { Place } from "@/platform/place";
import { inferAttachmentMimeType } from "@/shared/attachments/attachmentFiles";
import {
  type AttachmentLimits,
  attachmentSkipCause,
  type Picked,
  type ReadFile,
  sortIn,
} from "./attachmentRules";

export type AttachmentSource = (taken: number, limits: AttachmentLimits) => Promise<Picked>;

const nothing = (): Picked => ({ attachments: [], skipped: [] });

export const pickFromLibrary: AttachmentSource = async (taken, limits) => {
  const picked = nothing();
  for (const photo of await pickers.photos()) {
    const hasRoom = taken + picked.attachments.length < limits.maxCount;
    const name = photo.name ?? `photo-${photo.id ?? Date.now()}.jpg`;
    const file = hasRoom ? await readPhoto(photo, name, limits) : unread(name);
    sortIn(picked, file, taken, limits);
  }
  return picked;
};

export const takePhoto: AttachmentSource = async (taken, limits) => {
  const picked = nothing();
  const photo = await pickers.takePhoto();
  if (photo === "denied") {
    picked.skipped.push({ name: t("Camera"), cause: "permission denied" });
  } else if (photo) {
    const name = photo.name ?? `photo-${Date.now()}.jpg`;
    sortIn(picked, await readPhoto(photo, name, limits), taken, limits);
  }
  return picked;
};

export const pickDocuments: AttachmentSource = async (taken, limits) => {
  const picked = nothing();
  for (const { uri, name = "file", mimeType } of await pickers.documents()) {
    const hasRoom = taken + picked.attachments.length < limits.maxCount;
    const file = hasRoom
      ? {
          ...(await readUriAsBase64(uri, limits)),
          name,
          mimeType: inferAttachmentMimeType(name, mimeType),
        }
      : unread(name);
    sortIn(picked, file, taken, limits);
  }
  return picked;
};

/** `refused`: files that the device did not take in, because they were too many. */
export const readDroppedFiles =
  (dropped: readonly DroppedFile[], refused: readonly string[]): AttachmentSource =>
  async (taken, limits) => {
    const picked = nothing();
    for (const name of refused) picked.skipped.push({ name, cause: { max: limits.maxCount } });
    try {
      for (const file of dropped) await readDropped(file, picked, taken, limits);
    } finally {
      releaseDropped(dropped);
    }
    return picked;
  };

async function readDropped(
  { uri, name, mimeType, size = 0 }: DroppedFile,
  picked: Picked,
  taken: number,
  limits: AttachmentLimits,
) {
  const type = inferAttachmentMimeType(name, mimeType);
  const count = taken + picked.attachments.length;
  const cause = attachmentSkipCause({ size, mimeType: type }, count, limits);
  if (cause) picked.skipped.push({ name, cause });
  if (cause || !uri) return;
  try {
    const file = withPreview({ ...(await readUriAsBase64(uri, limits)), name, mimeType: type });
    sortIn(picked, file, taken, limits);
  } catch {
    picked.skipped.push({ name, cause: "permission denied" });
  }
}

export function releaseDropped(dropped: readonly DroppedFile[]) {
  for (const { uri } of dropped) {
    try {
      if (uri) fileDrop?.release(uri);
    } catch {}
  }
}

export function withPreview<File extends Pick<ReadFile, "mimeType" | "contentBase64">>(
  file: File,
): File & Pick<ReadFile, "previewUri"> {
  const { mimeType, contentBase64 } = file;
  if (!mimeType?.startsWith("image/") || !contentBase64) return file;
  return { ...file, previewUri: `data:${mimeType};base64,${contentBase64}` };
}

const unread = (name: string): ReadFile => ({ name, mimeType: null, size: 0, contentBase64: "" });

let copies = 0;

/** What is too large is not read at all. */
async function readUriAsBase64(uri: string, { maxBytes }: AttachmentLimits) {
  const { size } = await files.describe(uri);
  if (size !== null && size > maxBytes) return { size, contentBase64: "" };
  copies += 1;
  const copy: Place = { root: "cache", segments: [`attachment-${Date.now()}-${copies}`] };
  try {
    await files.copyIn(uri, copy);
    const contentBase64 = await files.readBase64(copy);
    return { size: size ?? files.size(copy), contentBase64 };
  } finally {
    files.remove(copy);
  }
}

async function readPhoto(photo: PickedPhoto, name: string, limits: AttachmentLimits) {
  const prepared = await prepareImage(photo, name);
  return { ...(await readUriAsBase64(prepared.previewUri, limits)), ...prepared };
}

/** Photos are smaller before they travel. A moving picture stays as it is. */
async function prepareImage({ uri, mimeType: reported, width, height }: PickedPhoto, name: string) {
  const mimeType = inferAttachmentMimeType(name, reported);
  const asPicked = { name, mimeType, previewUri: uri };
  const moves = mimeType === "image/gif" || mimeType === "image/webp";
  if (moves || Math.max(width, height) <= ATTACHMENT_IMAGE_MAX_EDGE) return asPicked;
  const format = mimeType === "image/png" ? "png" : "jpeg";
  const edge =
    width >= height ? { width: ATTACHMENT_IMAGE_MAX_EDGE } : { height: ATTACHMENT_IMAGE_MAX_EDGE };
  try {
    const quality = ATTACHMENT_IMAGE_QUALITY;
    const previewUri = await pickers.resizePhoto(uri, { edge, format, quality });
    const stem = name.replace(/\.[^./\\]*$/, "") || "photo";
    const extension = format === "png" ? "png" : "jpg";
    return { name: `${stem}.${extension}`, mimeType: `image/${format}`, previewUri };
  } catch {
    return asPicked;
  }
}
