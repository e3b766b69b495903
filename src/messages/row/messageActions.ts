/** What can be done with a message: in its menu, and by screen readers. */
import type { GestureResponderEvent, ViewProps } from "react-native";
import {
  blockText,
  copyableMobileMessageText,
  selectableMobileMessageText,
} from "@/client/thread/messageText";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { canReactToThreadMessage, MESSAGE_REACTIONS } from "@/contract/thread/replyValues";
import { t } from "@/i18n/translate";
import { clipboard } from "@/platform/clipboard";
import { isStreamingMessageId } from "@/shared/live/liveMessages";
import { canMarkMessageUnread } from "@/shared/thread/readMarks";
import { presentMessageActionSheet } from "@/ui/sheets/actionSheet";
import { closeUnterminatedFence } from "../markdown/closeUnterminatedFence";
import { markdownCodeBlocks } from "../markdown/parser";
import { canQuoteMessage } from "../transcript/quotes";
import { selectableTextFromMarkdown } from "../transcript/selectableText";
import type { ThreadRowActions } from "../types";
import type { MenuItem, MessageMenu } from "./messageMenu";

/** Offers the message's menu to screen readers. */
export type MessageAccessibility = Pick<
  ViewProps,
  "accessibilityActions" | "onAccessibilityAction"
>;

/**
 * Goes on everything that can be pressed in a message, so that its menu opens anywhere. A text that
 * took the long press would be called a link.
 */
export type MessageActionProps = MessageAccessibility & {
  onLongPress: (event: GestureResponderEvent) => void;
};

export interface MessageAction {
  name: "reply" | "unread" | "quote" | "react" | "speak" | "select" | "copy" | "copyCode";
  label: string;
  run: () => void;
}

interface Chat {
  actions: ThreadRowActions;
  readOnly: boolean;
  onCall: boolean;
  markedUnread: boolean;
  colorScheme: "light" | "dark";
}

export const canReact = (message: ThreadMessage, { readOnly }: Pick<Chat, "readOnly">) =>
  !readOnly && canReactToThreadMessage(message);

/** In the order in which screen readers offer them. */
export function messageActions(message: ThreadMessage, chat: Chat): MessageAction[] {
  const { actions, readOnly } = chat;
  const { speak } = actions;
  const { id, role, blocks } = message;
  const text = selectableMobileMessageText(message);
  const code = soleCodeBlock(message);
  const offered: (MessageAction | false)[] = [
    !readOnly && { name: "reply", label: t("Reply"), run: () => actions.reply(message) },
    !readOnly &&
      !chat.markedUnread &&
      canMarkMessageUnread(message) && {
        name: "unread",
        label: t("Mark as unread"),
        run: () => actions.markUnread(message),
      },
    !readOnly &&
      !isStreamingMessageId(id) &&
      canQuoteMessage(role, blocks) && {
        name: "quote",
        label: t("Quote"),
        run: () => actions.quote(message),
      },
    canReact(message, chat) && {
      name: "react",
      label: t("React"),
      run: () => chooseReaction(message, chat),
    },
    speak !== undefined &&
      role === "bot" &&
      !chat.onCall &&
      blockText(message) !== "" && {
        name: "speak",
        label: t("Speak message"),
        run: () => speak(message),
      },
    text.trim() !== "" && {
      name: "select",
      label: t("Select text"),
      run: () => actions.select(role === "user" ? text : plainText(message)),
    },
    { name: "copy", label: t("Copy"), run: () => copy(copyableMobileMessageText(message)) },
    code !== undefined && { name: "copyCode", label: t("Copy code"), run: () => copy(code) },
  ];
  return offered.filter((action) => action !== false);
}

const plainText = (message: ThreadMessage) =>
  selectableTextFromMarkdown(selectableMobileMessageText(withClosedFences(message)));

/** A bot that was stopped within code leaves it open, and it would take in the blocks behind it. */
const withClosedFences = ({ blocks }: ThreadMessage): Pick<ThreadMessage, "blocks"> => ({
  blocks: blocks.map((block) =>
    block.kind === "text" || block.kind === "progress"
      ? { ...block, text: closeUnterminatedFence(block.text) }
      : block,
  ),
});

function copy(text: string) {
  if (text) clipboard.writeText(text).catch(() => {});
}

function chooseReaction(message: ThreadMessage, { actions, colorScheme }: Chat) {
  presentMessageActionSheet({
    actions: reactionChoices(message, actions).map(({ emoji: text, onPress }) => ({
      text,
      onPress,
    })),
    cancel: t("Cancel"),
    more: t("More"),
    colorScheme,
  });
}

const reactionChoices = (message: ThreadMessage, actions: ThreadRowActions) =>
  MESSAGE_REACTIONS.map((emoji) => ({ emoji, onPress: () => void actions.react(message, emoji) }));

const MAYBE_CODE = /```|~~~|\t| {4}/;

/** Gives code only where it is clear which one is meant, and not while the text still grows. */
function soleCodeBlock(message: ThreadMessage): string | undefined {
  if (message.role === "user" || isStreamingMessageId(message.id)) return undefined;
  if (!MAYBE_CODE.test(blockText(message))) return undefined;
  const blocks = markdownCodeBlocks(blockText(withClosedFences(message)));
  return blocks.length === 1 ? blocks[0] : undefined;
}

const MENU: readonly (readonly [MessageAction["name"], MenuItem["icon"]])[][] = [
  [
    ["reply", "arrow-undo-outline"],
    ["unread", "mail-unread-outline"],
    ["quote", "chatbox-ellipses-outline"],
  ],
  [
    ["copy", "copy-outline"],
    ["select", "text-outline"],
    ["speak", "volume-high-outline"],
  ],
];

/** The menu offers the reactions themselves, above everything else. */
export function messageMenu(
  message: ThreadMessage,
  chat: Chat,
  anchor: MessageMenu["anchor"],
): MessageMenu {
  const offered = messageActions(message, chat);
  const groups = MENU.map((group) =>
    group.flatMap(([name, icon]) => {
      const action = offered.find((each) => each.name === name);
      return action ? [{ name, text: action.label, icon, onPress: action.run }] : [];
    }),
  );
  const reactions = canReact(message, chat) ? reactionChoices(message, chat.actions) : [];
  return { anchor, reactions, groups };
}
