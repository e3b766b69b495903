/**
 * A message that the server has not accepted yet, or refused, and the ways out. While it is on its
 * way it looks and stands as it will when it has arrived, so that nothing moves then.
 */
import { useEffect, useRef } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";
import { isInlineImageMimeType } from "@/client/files/inlineImages";
import { nameSentPicture } from "@/client/files/knownPictures";
import type { SendAttachment, UnsentSend } from "@/client/outbox/unsentSend";
import { openModelSettings } from "@/client/outbox/unsentSends";
import { isAttachmentAudioMimeType } from "@/contract/thread/attachments";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { announce } from "@/platform/announce";
import { clipboard } from "@/platform/clipboard";
import { type DialogButton, dialogs } from "@/platform/dialogs";
import { isModelRequiredSendError } from "@/shared/runs/runErrorTexts";
import { heldPress } from "@/ui/controls/heldPress";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { GentleHeight } from "@/ui/layout/GentleHeight";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { LinkifiedText } from "../markdown/LinkifiedText";
import type { UserBubbleColors } from "../types";
import { AttachmentStack } from "./AttachmentStack";
import { withUserBubble } from "./bubbleRules";
import { FileLabel } from "./FileLabel";
import { Picture } from "./Picture";
import { SoundCard } from "./SoundCard";

interface FailedSendProps {
  send: UnsentSend;
  onRetry: (send: UnsentSend) => void;
  onDelete: (send: UnsentSend) => void;
  /** Unknown before the server has said. */
  needsModel: boolean | undefined;
  userBubble?: UserBubbleColors | undefined;
}

interface Condition {
  isSending: boolean;
  canRetry: boolean;
  lacksModel: boolean;
}

function conditionOf({ send, needsModel }: FailedSendProps): Condition {
  return {
    isSending: send.state === "pending",
    canRetry: send.state === "failed" || send.state === "queued",
    lacksModel: isModelRequiredSendError(send.error) && needsModel !== false,
  };
}

function statusText(send: UnsentSend, condition: Condition): string {
  const { isSending, canRetry, lacksModel } = condition;
  if (isSending) return t("Sending…");
  if (send.imageConfirmation) return t("Not sent. Tap for options");
  if (lacksModel) return t("Not sent. No model");
  return canRetry ? t("Not sent. Tap to retry") : t("Not sent");
}

/** What screen readers were told of which message. Another try or look says nothing new. */
const announced = new Set<string>();

/** Whoever can't see the bubble would take the message for sent. */
function useAnnouncedFailure({ clientNonce }: UnsentSend, isSending: boolean, status: string) {
  useEffect(() => {
    const news = `${clientNonce} ${status}`;
    if (isSending || announced.has(news)) return;
    announced.add(news);
    announce(status);
  }, [clientNonce, isSending, status]);
}

export function FailedSendBubble(props: FailedSendProps) {
  const { send, onRetry, userBubble } = props;
  const { displayText, replyPreview, attachments } = send.payload;
  useI18n();
  const tokens = withUserBubble(useMobileTokens(), userBubble);
  const condition = conditionOf(props);
  const { isSending, canRetry } = condition;
  const status = statusText(send, condition);
  // The status stays below a message that is tried again, which would move up and down otherwise.
  const showsStatus = useRef(false);
  showsStatus.current ||= !isSending;
  useAnnouncedFailure(send, isSending, status);
  const color = tokens.chatUserForeground;
  const said = [displayText, ...attachments.map(({ name }) => name)].filter(Boolean).join(", ");
  const press = () => {
    if (canRetry && !send.imageConfirmation) onRetry(send);
    else showOptions(props, condition, status, "tap");
  };
  return (
    <View style={styles.row}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={said ? `${said}. ${status}` : status}
        accessibilityHint={isSending ? undefined : t("Long press to delete")}
        disabled={isSending}
        onPress={press}
        {...heldPress(() => showOptions(props, condition, status, "long press"))}
        style={styles.message}
      >
        {replyPreview && <RepliedTo text={replyPreview} />}
        {/* A press on an address means the message, too. */}
        <View pointerEvents="none" style={styles.content}>
          <AttachmentStack
            bubble={[styles.bubble, { backgroundColor: tokens.chatUser }]}
            fromUser
            caption={
              displayText !== "" && (
                <LinkifiedText color={color} linkColor={color} palette={tokens}>
                  {displayText}
                </LinkifiedText>
              )
            }
            attachments={attachments.map((attachment) => {
              const { id, name, mimeType } = attachment;
              const isPicture = isInlineImageMimeType(mimeType);
              const drawn = isPicture ? (
                <UnsentPicture attachment={attachment} artifactId={send.artifactIds.get(id)} />
              ) : isAttachmentAudioMimeType(mimeType) ? (
                <SoundCard name={name} color={color} />
              ) : (
                <FileLabel name={name} color={color} tile={tokens.accent} />
              );
              return { id, isPicture, drawn };
            })}
          />
        </View>
        {!showsStatus.current && <OnItsWay />}
        <View style={styles.below}>
          <GentleHeight>
            {showsStatus.current && <Status status={status} isSending={isSending} />}
          </GentleHeight>
        </View>
      </Pressable>
    </View>
  );
}

interface PictureProps {
  attachment: SendAttachment;
  artifactId: string | undefined;
}

function UnsentPicture({ attachment: { id, name, previewUri }, artifactId }: PictureProps) {
  useEffect(() => {
    if (artifactId) nameSentPicture(id, artifactId, previewUri);
  }, [id, artifactId, previewUri]);
  return <Picture id={id} name={name} uri={previewUri} />;
}

function RepliedTo({ text }: { text: string }) {
  const { mutedForeground: color } = useMobileTokens();
  return (
    <View style={styles.reply}>
      <NativeSymbol android="arrow-undo" size={12} color={color} />
      <Text numberOfLines={1} style={[typeScale.footnote, styles.replyText, { color }]}>
        {text}
      </Text>
    </View>
  );
}

/** Beside the bubble, where it takes no room. */
function OnItsWay() {
  const { mutedForeground } = useMobileTokens();
  return (
    <View style={styles.onItsWay}>
      <NativeSymbol android="time-outline" size={13} color={mutedForeground} />
    </View>
  );
}

function Status({ status, isSending }: { status: string; isSending: boolean }) {
  const { destructive, mutedForeground } = useMobileTokens();
  const color = isSending ? mutedForeground : destructive;
  return (
    <View style={styles.status}>
      <NativeSymbol android={isSending ? "time-outline" : "alert-circle"} size={13} color={color} />
      <Text style={[typeScale.footnote, styles.statusText, { color }]}>{status}</Text>
    </View>
  );
}

const copy = (text: string) => clipboard.writeText(text).catch(() => {});

function showOptions(
  { send, onRetry, onDelete }: FailedSendProps,
  { canRetry, lacksModel }: Condition,
  title: string,
  openedBy: "tap" | "long press",
) {
  const { imageConfirmation, error } = send;
  const retry = { text: t("Try Again"), onPress: () => onRetry(send) };
  const buttons: DialogButton[] = [];
  const { displayText } = send.payload;
  if (send.state === "refused" && displayText) {
    // The message won't go out as it is, and nobody should have to write it again.
    buttons.push({ text: t("Copy"), onPress: () => void copy(displayText) });
  }
  if (lacksModel) buttons.push({ text: t("Add Model"), onPress: openModelSettings });
  if (imageConfirmation) {
    const asFile = () => onRetry({ ...send, imageHandling: "file" });
    buttons.push({ text: t("Send as file"), onPress: asFile });
  } else if (canRetry && !lacksModel) {
    buttons.push(retry);
  }
  if (imageConfirmation && openedBy === "tap") buttons.push(retry);
  else buttons.push({ text: t("Delete"), style: "destructive", onPress: () => onDelete(send) });
  buttons.push({ text: t("Cancel"), style: "cancel" });

  const consequence = imageConfirmation && t("The bot can use the file but won't see the picture.");
  const reason = isModelRequiredSendError(error) ? undefined : error;
  const message = [reason, consequence].filter(Boolean).join("\n\n") || undefined;
  dialogs.alert(title, message, buttons);
}

const styles = StyleSheet.create({
  row: { width: "100%", marginTop: 12 },
  message: { alignSelf: "flex-end", maxWidth: "90%", alignItems: "flex-end" },
  content: { maxWidth: "100%", opacity: 0.8 },
  bubble: { maxWidth: "100%", borderRadius: 20, paddingHorizontal: 14, paddingVertical: 10 },
  reply: { flexDirection: "row", alignItems: "center", gap: 6, maxWidth: "100%", marginBottom: 6 },
  replyText: { flexShrink: 1 },
  onItsWay: { position: "absolute", right: "100%", bottom: 12, marginEnd: 6 },
  below: { alignSelf: "stretch" },
  status: {
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "flex-end",
    gap: 4,
    paddingTop: 4,
  },
  statusText: { flexShrink: 1, textAlign: "right" },
});
