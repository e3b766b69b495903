/** A message with pictures, sounds or other files, and the text that came with them. */
import type { ReactNode } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import { isInlineImageBlock } from "@/client/files/inlineImages";
import { isAttachmentAudioMimeType } from "@/contract/thread/attachments";
import { useI18n } from "@/i18n/useI18n";
import { formatFileSize } from "@/shared/display/fileSize";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { fontWeight, typeScale } from "@/ui/tokens/tokens";
import { AudioAttachment } from "./AudioAttachment";
import {
  bubbleStyle,
  Caption,
  ConnectionCards,
  type LayoutProps,
  labelColor,
  namedSpeaker,
  threadTargetOf,
} from "./bubbleLayouts";
import { type BlockOf, blocksOf, fileBadge } from "./bubbleRules";
import { InlineImageAttachment } from "./InlineImageAttachment";
import { shareArtifact } from "./openArtifact";

type AttachmentBlock = BlockOf<"image" | "file">;

/** Pictures stand free, everything beside them in a bubble of its own. Without any, all share one. */
export function AttachmentLayout(props: LayoutProps) {
  const { row, blocks, tokens } = props;
  const bubble = bubbleStyle(row, tokens);
  const hasPicture = blocks.some(isInlineImageBlock);
  const inBubble = (key: string, content: ReactNode) => (
    <View key={key} style={hasPicture && bubble}>
      {content}
    </View>
  );
  const text = blocksOf(blocks, "text")
    .flatMap((block) => block.text || [])
    .join("\n");
  const hasCaption = text !== "" || namedSpeaker(row) !== undefined;
  const stack = [styles.stack, row.message.role === "user" && styles.ofUser];
  return (
    <View style={stack}>
      <View style={hasPicture ? stack : [bubble, styles.stack]}>
        {hasCaption && inBubble("caption", <Caption {...props} text={text} />)}
        {blocks.filter(isAttachment).map((block) => {
          const drawn = <Attachment key={block.artifactId} {...props} block={block} />;
          return isInlineImageBlock(block) ? drawn : inBubble(block.artifactId, drawn);
        })}
      </View>
      <ConnectionCards {...props} />
    </View>
  );
}

const isAttachment = (block: LayoutProps["blocks"][number]): block is AttachmentBlock =>
  block.kind === "image" || block.kind === "file";

function Attachment(props: LayoutProps & { block: AttachmentBlock }) {
  const { row, block, tokens, actionProps } = props;
  const { t } = useI18n();
  const label = labelColor(row, tokens);
  if (block.kind === "file") {
    if (!isAttachmentAudioMimeType(block.mimeType)) return <FileRow {...props} block={block} />;
    return (
      <AudioAttachment
        target={threadTargetOf(row)}
        artifactId={block.artifactId}
        name={block.name || t("File")}
        mimeType={block.mimeType}
        labelColor={row.message.role === "user" ? label : undefined}
        actionProps={actionProps}
      />
    );
  }
  const file = {
    artifactId: block.artifactId,
    name: block.name || t("Image"),
    mimeType: block.mimeType || "image/png",
  };
  if (isInlineImageBlock(block)) {
    return (
      <InlineImageAttachment
        {...file}
        target={threadTargetOf(row)}
        onOpen={() => row.actions.previewImage(file)}
        actionProps={actionProps}
      />
    );
  }
  const share = () =>
    shareArtifact({ ...file, target: threadTargetOf(row) }, t("Could not open image"));
  return (
    <Pressable accessibilityRole="link" {...actionProps} onPress={share} style={styles.imageLink}>
      <Text style={[typeScale.body, { color: label }]}>🖼 {file.name}</Text>
    </Pressable>
  );
}

function FileRow(props: LayoutProps & { block: BlockOf<"file"> }) {
  const { row, block, tokens, actionProps } = props;
  const { t } = useI18n();
  const label = labelColor(row, tokens);
  const { artifactId } = block;
  const mimeType = block.mimeType || "text/plain";
  const name = block.name || t("File");
  const badge = fileBadge(name);
  const size = formatFileSize(block.size);
  const open = () => {
    if (mimeType === "text/markdown") {
      const title = block.name || t("Markdown file");
      row.actions.previewMarkdown({ artifactId, name: title, mimeType });
    } else {
      const file = { target: threadTargetOf(row), artifactId, name, mimeType };
      void shareArtifact(file, t("Could not open file"));
    }
  };
  return (
    <Pressable
      accessibilityRole="button"
      {...actionProps}
      onPress={open}
      style={({ pressed }) => [styles.file, pressed && styles.pressed]}
    >
      <View style={[styles.tile, { backgroundColor: tokens.accent }]}>
        <NativeSymbol android="document-text-outline" size={20} color={label} />
        {badge !== "" && (
          <Text maxFontSizeMultiplier={1} style={[styles.badge, { color: label }]}>
            {badge}
          </Text>
        )}
      </View>
      <View style={styles.fileText}>
        <Text numberOfLines={1} style={[typeScale.secondary, { color: label }]}>
          {name}
        </Text>
        {size !== "" && (
          <Text style={[typeScale.footnote, styles.faint, { color: label }]}>{size}</Text>
        )}
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  stack: { gap: 8 },
  ofUser: { alignItems: "flex-end" },
  imageLink: { minHeight: 44, justifyContent: "center" },
  file: { flexDirection: "row", alignItems: "center", gap: 12, minWidth: 200 },
  pressed: { opacity: 0.7 },
  tile: {
    width: 44,
    height: 44,
    borderRadius: 10,
    alignItems: "center",
    justifyContent: "center",
  },
  badge: { fontSize: 9, lineHeight: 11, fontWeight: fontWeight.semibold },
  fileText: { flexShrink: 1, gap: 2 },
  faint: { opacity: 0.7 },
});
