/** What a reply shows of the message that it answers. */
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import type { ReplyPreview } from "@/contract/thread/repliesAndReactions";
import { MESSAGE_ROLES } from "@/contract/thread/replyValues";
import { displayName } from "../identity/displayName";
import { isId, isText, oneOf, orAbsent, orNull, recordOf } from "../records/recordOf";
import { plainTextFromMarkdown } from "../text/plainText";
import { wordsOf } from "./blockWords";

export type ReplyAttachment = NonNullable<ReplyPreview["attachment"]>;

interface AttachmentLabels {
  photo: string;
  attachment: string;
}
export interface PreviewLabels extends AttachmentLabels {
  message: string;
}

type ReplyFields = Pick<ThreadMessage, "replyToMessageId" | "replyQuote" | "replyPreview">;

const isPreview = orNull(
  recordOf<ReplyPreview>({
    role: oneOf(MESSAGE_ROLES),
    botId: orAbsent(isId),
    text: isText,
    attachment: orAbsent(
      recordOf<ReplyAttachment>({
        kind: oneOf(["image", "file"]),
        artifactId: isId,
        mimeType: isText,
        name: isText,
      }),
    ),
  }),
);

/** Reads an event's reply fields. What it leaves out, or spoils, stays as it was. */
export function replyMetadata(
  record: Readonly<Record<string, unknown>>,
  previous: ReplyFields | undefined,
): ReplyFields {
  const fields = {
    replyToMessageId: stringOr(record.replyToMessageId, previous?.replyToMessageId),
    replyQuote: stringOr(record.replyQuote, previous?.replyQuote),
    replyPreview: isPreview(record.replyPreview) ? record.replyPreview : previous?.replyPreview,
  };
  const given = Object.entries(fields).filter(([, value]) => value !== undefined);
  return Object.fromEntries(given);
}

const stringOr = (value: unknown, otherwise: string | undefined) =>
  typeof value === "string" ? value : otherwise;

export function replyAttachment(blocks: readonly MessageBlock[]): ReplyAttachment | undefined {
  const found =
    blocks.find((block) => block.kind === "image") ?? blocks.find((block) => block.kind === "file");
  if (!found) return undefined;
  const { kind, artifactId, mimeType, name } = found;
  return { kind, artifactId, mimeType, name };
}

const onOneLine = (text: string) => text.replace(/\s+/g, " ");
const firstLine = (text: string) => text.split(/\r?\n/, 1)[0] ?? "";

export function replyLabel(
  quote: string | undefined,
  text: string | undefined,
  attachment: ReplyAttachment | undefined,
  labels: AttachmentLabels,
): string {
  const image = attachment?.kind === "image" ? attachment : undefined;
  const quotesImage =
    !text && image && [image.name, `[image: ${image.name}]`].includes(quote ?? "");
  if (quote && !quotesImage) return onOneLine(quote);
  return firstLine(text || (image ? labels.photo : attachment?.name || labels.attachment));
}

export function replyLineText(
  quote: string | undefined,
  text: string | undefined,
  fallback: string | undefined,
): string {
  return quote ? onOneLine(quote) : firstLine(text || fallback || "");
}

/** Who wrote a message that came in through a messaging channel. */
export function channelMessageSender(blocks: readonly MessageBlock[]): string | undefined {
  const message = blocks.find((block) => block.kind === "channel_message");
  return (message && displayName(message.fromLabel, "")) || undefined;
}

export function previewMessageText(
  { role, blocks }: Pick<ThreadMessage, "role" | "blocks">,
  labels: PreviewLabels,
): string {
  const texts = blocks.map((block) => {
    const text = wordsOf(block).previewed(block);
    return block.kind === "text" && role === "bot" ? plainTextFromMarkdown(text) : text;
  });
  const text = texts.filter(Boolean).join(" ").trim();
  if (text) return text;
  const attachment = replyAttachment(blocks);
  if (attachment?.kind === "image") return labels.photo;
  return attachment ? attachment.name || labels.attachment : labels.message;
}
