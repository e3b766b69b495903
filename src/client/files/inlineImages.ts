/** Which images show in a message, and how large. */
import type { MessageBlock } from "@/contract/thread/messageBlocks";

/** Vector pictures could carry anything, and no view here draws them. */
export function isInlineImageMimeType(mimeType: string | undefined): boolean {
  const type = (mimeType ?? "").toLowerCase().split(";", 1)[0]?.trim() ?? "";
  return type.startsWith("image/") && type !== "image/svg+xml";
}

type ImageBlock = Extract<MessageBlock, { kind: "image" }>;

export const isInlineImageBlock = (block: MessageBlock): block is ImageBlock =>
  block.kind === "image" && Boolean(block.artifactId) && isInlineImageMimeType(block.mimeType);

export interface Size {
  width: number;
  height: number;
}

/** Shrinks an image into the room there is, and never enlarges it. */
export function fitImageSize(natural: Size, maxWidth: number, maxHeight: number): Size {
  const width = Math.max(1, natural.width);
  const height = Math.max(1, natural.height);
  const scale = Math.min(1, maxWidth / width, maxHeight / height);
  const scaled = (side: number) => Math.max(1, Math.round(side * scale));
  return { width: scaled(width), height: scaled(height) };
}
