/** A message with pictures, sounds or other files, and the text that came with them. */
import { Pressable, StyleSheet, Text, View } from "react-native";
import { isInlineImageBlock } from "@/client/files/inlineImages";
import { isAttachmentAudioMimeType } from "@/contract/thread/attachments";
import { useI18n } from "@/i18n/useI18n";
import { typeScale } from "@/ui/tokens/tokens";
import { AttachmentStack } from "./AttachmentStack";
import { AudioAttachment } from "./AudioAttachment";
import {
  bubbleStyle,
  Caption,
  ConnectionCards,
  type LayoutProps,
  labelColor,
  namedSpeaker,
  targetOfRow,
} from "./bubbleLayouts";
import { type BlockOf, blocksOf } from "./bubbleRules";
import { FileLabel } from "./FileLabel";
import { InlineImageAttachment } from "./InlineImageAttachment";
import { shareArtifact, useIsOnItsWay } from "./openArtifact";

type AttachmentBlock = BlockOf<"image" | "file">;

export function AttachmentLayout(props: LayoutProps) {
  const { row, blocks, tokens } = props;
  const text = blocksOf(blocks, "text")
    .flatMap((block) => block.text || [])
    .join("\n");
  const hasCaption = text !== "" || namedSpeaker(row) !== undefined;
  const fromUser = row.message.role === "user";
  return (
    <View style={[styles.stack, fromUser && styles.ofUser]}>
      <AttachmentStack
        bubble={bubbleStyle(row, tokens)}
        fromUser={fromUser}
        caption={hasCaption && <Caption {...props} text={text} />}
        attachments={blocks.filter(isAttachment).map((block) => ({
          id: block.artifactId,
          isPicture: isInlineImageBlock(block),
          drawn: <Attachment {...props} block={block} />,
        }))}
      />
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
        messageId={row.message.id}
        target={targetOfRow(row)}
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
        target={targetOfRow(row)}
        onOpen={() => row.actions.previewImage(file)}
        actionProps={actionProps}
      />
    );
  }
  const share = () =>
    shareArtifact({ ...file, target: targetOfRow(row) }, t("Could not open image"));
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
  const isLoading = useIsOnItsWay(artifactId);
  const open = () => {
    if (mimeType === "text/markdown") {
      const title = block.name || t("Markdown file");
      row.actions.previewMarkdown({ artifactId, name: title, mimeType });
    } else {
      const file = { target: targetOfRow(row), artifactId, name, mimeType };
      void shareArtifact(file, t("Could not open file"));
    }
  };
  return (
    <Pressable
      accessibilityRole="button"
      {...actionProps}
      aria-busy={isLoading}
      onPress={open}
      style={({ pressed }) => pressed && styles.pressed}
    >
      <FileLabel
        name={name}
        size={block.size}
        isLoading={isLoading}
        color={label}
        tile={tokens.accent}
      />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  stack: { gap: 8 },
  ofUser: { alignItems: "flex-end" },
  imageLink: { minHeight: 44, justifyContent: "center" },
  pressed: { opacity: 0.7 },
});
