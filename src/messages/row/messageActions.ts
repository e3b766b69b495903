/** What can be done with a message, for its menu and for screen readers. */
import type {
  AccessibilityActionEvent,
  AccessibilityActionInfo,
  GestureResponderEvent,
} from "react-native";
import {
  blockText,
  copyableMobileMessageText,
  selectableMobileMessageText,
} from "@/client/thread/messageText";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import {
  canReactToThreadMessage,
  MESSAGE_REACTIONS,
  type MessageReaction,
} from "@/contract/thread/repliesAndReactions";
import { t } from "@/i18n/translate";
import { clipboard } from "@/platform/clipboard";
import { isStreamingMessageId } from "@/shared/live/liveMessages";
import { canMarkMessageUnread } from "@/shared/thread/readMarks";
import type { ThreadRowActions } from "@/thread/types";
import { presentMessageActionSheet } from "@/ui/sheets/actionSheet";
import { markdownCodeBlocks } from "../markdown/parser";
import { quotableMessageSegments } from "../transcript/quotes";
import { selectableTextFromMarkdown } from "../transcript/selectableText";
import { type MenuItem, presentMessageMenu } from "./messageMenu";

/** Goes on everything that can be pressed in a message, so that its menu opens anywhere. */
export interface MessageActionProps {
  onLongPress: (event: GestureResponderEvent) => void;
  accessibilityActions: readonly AccessibilityActionInfo[];
  onAccessibilityAction: (event: AccessibilityActionEvent) => void;
}

interface Circumstances {
  actions: ThreadRowActions;
  readOnly: boolean;
  onCall: boolean;
  markedUnread: boolean;
  colorScheme: "light" | "dark";
}

interface Action {
  name: string;
  label: string;
  run: () => void;
}

const copy = (text: string) => {
  if (text) clipboard.writeText(text).catch(() => {});
};

export function messageActions(message: ThreadMessage, circumstances: Circumstances) {
  const { actions, readOnly, onCall, markedUnread, colorScheme } = circumstances;
  const { id, role, blocks } = message;
  const selectable = selectableMobileMessageText(message);
  const spoken = blockText(message);
  const canQuote =
    !readOnly && !isStreamingMessageId(id) && quotableMessageSegments(role, blocks).length > 0;
  const react =
    !readOnly && canReactToThreadMessage(message)
      ? (emoji: MessageReaction) => actions.react(message, emoji)
      : undefined;

  const reply = !readOnly && {
    name: "reply",
    label: t("Reply"),
    run: () => actions.reply(message),
  };
  const unread = !readOnly &&
    !markedUnread &&
    canMarkMessageUnread(message) && {
      name: "unread",
      label: t("Mark as unread"),
      run: () => actions.markUnread(message),
    };
  const quote = canQuote && { name: "quote", label: t("Quote"), run: () => actions.quote(message) };
  const speak = role === "bot" &&
    !onCall &&
    spoken !== "" && {
      name: "speak",
      label: t("Speak message"),
      run: () => actions.speak(message),
    };
  const select = selectable.trim() !== "" && {
    name: "select",
    label: t("Select text"),
    run: () =>
      actions.select(role === "user" ? selectable : selectableTextFromMarkdown(selectable)),
  };
  const copyText = {
    name: "copy",
    label: t("Copy"),
    run: () => copy(copyableMobileMessageText(message)),
  };
  const chooseReaction = react && {
    name: "react",
    label: t("React"),
    run: () =>
      presentMessageActionSheet({
        actions: MESSAGE_REACTIONS.map((text) => ({ text, onPress: () => void react(text) })),
        cancel: t("Cancel"),
        more: t("More"),
        colorScheme,
      }),
  };

  const openMenu = (x: number, y: number) => {
    const item = (action: Action | false, icon: MenuItem["icon"]): MenuItem[] =>
      action ? [{ name: action.name, text: action.label, icon, onPress: action.run }] : [];
    presentMessageMenu({
      anchor: { x, y },
      reactions: react
        ? MESSAGE_REACTIONS.map((emoji) => ({ emoji, onPress: () => void react(emoji) }))
        : [],
      groups: [
        [
          ...item(reply, "arrow-undo-outline"),
          ...item(unread, "mail-unread-outline"),
          ...item(quote, "chatbox-ellipses-outline"),
        ],
        [
          ...item(copyText, "copy-outline"),
          ...item(select, "text-outline"),
          ...item(speak, "volume-high-outline"),
        ],
      ],
    });
  };

  const all = [reply, unread, quote, chooseReaction, speak, select, copyText, copyCode(message)];
  const spokenActions = all.filter((action): action is Action => Boolean(action));
  const accessibilityActions: AccessibilityActionInfo[] = spokenActions.map(({ name, label }) => ({
    name,
    label,
  }));
  const runAction = (wanted: string) => spokenActions.find(({ name }) => name === wanted)?.run();
  return { react, openMenu, accessibilityActions, runAction };
}

/** Only where it is clear which code is meant. */
function copyCode(message: ThreadMessage): Action | undefined {
  if (message.role === "user") return undefined;
  const [code, ...more] = markdownCodeBlocks(blockText(message));
  if (!code || more.length > 0) return undefined;
  return { name: "copyCode", label: t("Copy code"), run: () => copy(code) };
}
