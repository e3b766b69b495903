import type { IncomingShare } from "@/ui/navigation/incomingShare";

const SHOWN_IMAGES = 4;

/** What the share screen shows of a share: its text, its first images, and what else there is. */
export function sharePreview({ text, files }: Pick<IncomingShare, "text" | "files">) {
  const images = files.filter(({ mimeType }) => mimeType?.startsWith("image/"));
  const others = files.filter((file) => !images.includes(file));
  return {
    text,
    images: images.slice(0, SHOWN_IMAGES),
    extraImages: Math.max(0, images.length - SHOWN_IMAGES),
    fileCount: others.length,
    fileName: others.length === 1 ? others[0]?.name : undefined,
  };
}
