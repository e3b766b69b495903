/**
 * Reads what the user chooses, takes, drops or shares. Each source is given how many files there are
 * already.
 */
import { ATTACHMENT_IMAGE_MAX_EDGE, ATTACHMENT_IMAGE_QUALITY } from "@/contract/thread/attachments";
import { t } from "@/i18n/translate";
import { type DroppedFile, fileDrop } from "@/platform/fileDrop";
import { files } from "@/platform/files";
import { type PickedPhoto, pickers } from "@/platform/pickers";
import { inferAttachmentMimeType } from "@/shared/attachments/attachmentFiles";
import { readIncomingShareFile, type SharedFile } from "@/ui/navigation/incomingShare";
import {
  type AttachmentLimits,
  attachmentSkipCause,
  type Picked,
  type ReadFile,
  sortIn,
} from "./attachmentRules";

export type AttachmentSource = (taken: number, limits: AttachmentLimits) => Promise<Picked>;

interface GivenFile {
  uri: string;
  name: string;
  mimeType?: string | null | undefined;
}

type GivenPhoto = GivenFile & Pick<PickedPhoto, "width" | "height">;

const nothing = (): Picked => ({ attachments: [], skipped: [] });

export const pickFromLibrary: AttachmentSource = async (taken, limits) => {
  const photos = await pickers.photos(Math.max(1, limits.maxCount - taken));
  return readEach(photos.map(withName), readPhoto, taken, limits);
};

export const takePhoto: AttachmentSource = async (taken, limits) => {
  const photo = await pickers.takePhoto();
  if (photo === "denied") {
    return { attachments: [], skipped: [{ name: t("Camera"), cause: "permission denied" }] };
  }
  return readEach(photo ? [withName(photo)] : [], readPhoto, taken, limits);
};

const withName = (photo: PickedPhoto) => ({
  ...photo,
  name: photo.name ?? `photo-${photo.id ?? Date.now()}.jpg`,
});

export const pickDocuments: AttachmentSource = async (taken, limits) => {
  const documents = await pickers.documents();
  const named = documents.map((each) => ({ ...each, name: each.name ?? "file" }));
  return readEach(named, readFile, taken, limits);
};

/** One after the other, as far as there is room. One that can't be read leaves the others alone. */
export async function readEach<Given extends { name: string }>(
  given: readonly Given[],
  read: (each: Given, limits: AttachmentLimits) => Promise<ReadFile>,
  taken: number,
  limits: AttachmentLimits,
): Promise<Picked> {
  const picked = nothing();
  for (const each of given) {
    const unread = { name: each.name, mimeType: "", size: 0, contentBase64: "" };
    const hasRoom = taken + picked.attachments.length < limits.maxCount;
    const file = hasRoom ? await read(each, limits).catch(() => unread) : unread;
    sortIn(picked, file, taken, limits);
  }
  return picked;
}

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
    const file = await readFile({ uri, name, mimeType }, limits);
    sortIn(picked, withPreview(file), taken, limits);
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

/** The gallery shares photos as large as they are. */
export async function readSharedFile(file: SharedFile, limits: AttachmentLimits) {
  const size = file.mimeType?.startsWith("image/")
    ? await pickers.photoSize(file.uri).catch(() => undefined)
    : undefined;
  return withPreview(
    await (size ? readPhoto({ ...file, ...size }, limits) : readFile(file, limits)),
  );
}

/** What is too large is not read at all. */
async function readFile({ uri, name, mimeType }: GivenFile, { maxBytes }: AttachmentLimits) {
  const content = await readIncomingShareFile(uri, maxBytes, async (copy) => ({
    size: files.size(copy),
    contentBase64: await files.readBase64(copy),
  }));
  return {
    name,
    mimeType: inferAttachmentMimeType(name, mimeType ?? undefined),
    ...(content ?? { size: maxBytes + 1, contentBase64: "" }),
  };
}

async function readPhoto(photo: GivenPhoto, limits: AttachmentLimits) {
  const prepared = await prepareImage(photo);
  const file = await readFile({ ...prepared, uri: prepared.previewUri }, limits);
  return { ...file, ...prepared };
}

/** Photos are smaller before they travel. A moving picture stays as it is. */
async function prepareImage({ uri, name, mimeType: reported, width, height }: GivenPhoto) {
  const mimeType = inferAttachmentMimeType(name, reported ?? undefined);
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
