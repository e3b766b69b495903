import { type ReactNode, useMemo, useRef, useState } from "react";
import { ScrollView, StyleSheet, Text, type TextInput, View, type ViewStyle } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { keyboard } from "@/platform/keyboard";
import { isCallForHelp, openCallForHelp } from "@/shared/kids/callForHelp";
import { CHILD_CRISIS_TEXT, CHILD_UNJUDGED_TEXT } from "@/shared/kids/childTexts";
import type { ChildChat } from "@/shared/kids/kidsApi";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { Mascot } from "@/ui/brand/Mascot";
import { ErrorText } from "@/ui/controls/ErrorText";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { AskField } from "./AskField";
import type { ChildLook } from "./childLook";
import type { ShownItem } from "./conversation";
import { CrisisCard, TutorCard } from "./TutorCards";
import { useConversation } from "./useConversation";

const copy = kidsCopy.child;

interface PanelProps {
  look: ChildLook;
  /** The same for as long as the child's session lasts. */
  chat: ChildChat;
  /** What the child wrote before the chat was open. */
  first?: string | undefined;
  /** What the child reads once the session is over. */
  over: ReactNode;
}

export function ChildChatPanel({ look, chat, first, over }: PanelProps) {
  const { bottom } = useSafeAreaInsets();
  const { mutedForeground } = useMobileTokens();
  const { items, busy, failed, open, send, resend, stop } = useConversation(chat, first);
  /** Whom to call shows below it at once, whatever becomes of the message. */
  const call = useMemo(() => openCallForHelp(items), [items]);
  /** Nobody can judge what doesn't arrive, and it may be a call for help, too. */
  const unheard = items.findLast(({ delivery }) => delivery === "failed");
  const [text, setText] = useState("");
  const list = useRef<ScrollView>(null);
  const input = useRef<TextInput>(null);
  const submit = () => {
    const isCall = isCallForHelp(text);
    // A call for help never waits for the reply before it.
    if (!text.trim() || (busy && !isCall)) return;
    setText("");
    // The numbers need the room.
    if (isCall) void keyboard.dismiss();
    void send(text);
  };
  return (
    <View style={styles.panel}>
      <ScrollView
        ref={list}
        keyboardShouldPersistTaps="handled"
        onContentSizeChange={() => list.current?.scrollToEnd({ animated: true })}
        style={styles.list}
        contentContainerStyle={styles.content}
      >
        <Text style={[styles.notice, { color: mutedForeground }]}>{copy.aiNotice}</Text>
        {look.kind === "teen" && (
          <Text style={[styles.notice, { color: mutedForeground }]}>{copy.startsEmpty}</Text>
        )}
        {items.flatMap((item) => [
          <Item
            key={`${item.id} ${item.seq}`}
            item={item}
            look={look}
            send={(words) => void send(words)}
            onExplain={() => keyboard.openFor(input.current)}
            onResend={over ? undefined : resend}
          />,
          item === call && <CrisisCard key="help" look={look} text={CHILD_CRISIS_TEXT} />,
          item === unheard && item !== call && (
            <CrisisCard key="unheard" look={look} text={CHILD_UNJUDGED_TEXT} />
          ),
        ])}
        {busy && call !== items.at(-1) && <Mascot pose="decision" size={64} />}
        {over ||
          (failed && (
            <Failure
              style={styles.unread}
              text={kidsCopy.states.error}
              action={kidsCopy.states.retry}
              onPress={() => void open()}
            />
          ))}
      </ScrollView>
      <View style={[styles.composer, { paddingBottom: bottom + 12 }]}>
        <AskField
          ref={input}
          look={look}
          value={text}
          onChangeText={setText}
          onSubmitEditing={submit}
        />
        {busy && (
          <NativeActionButton
            label={kidsCopy.states.stop}
            prominence="secondary"
            fill={false}
            style={styles.stop}
            onPress={stop}
          />
        )}
      </View>
    </View>
  );
}

interface ItemProps {
  item: ShownItem;
  look: ChildLook;
  send: (text: string) => void;
  onExplain: () => void;
  /** Absent while nothing can be sent. */
  onResend: ((item: ShownItem) => void) | undefined;
}

function Item({ item, look, send, onExplain, onResend }: ItemProps) {
  const { foreground } = useMobileTokens();
  const { from, text, tutor, crisis } = item;
  if (from === "child") {
    return (
      <>
        <View style={[styles.own, { backgroundColor: look.pale, borderColor: look.line }]}>
          <Text style={[look.words, { color: foreground }]}>{text}</Text>
        </View>
        {item.delivery === "failed" && (
          <Failure
            style={styles.unsent}
            text={copy.unsent}
            action={copy.resend}
            onPress={onResend && (() => onResend(item))}
          />
        )}
      </>
    );
  }
  if (crisis) return <CrisisCard look={look} text={text} />;
  return (
    <TutorCard
      look={look}
      block={tutor}
      text={text}
      onAnotherHint={() => send(kidsCopy.tutor.another)}
      onNext={() => send(kidsCopy.tutor.next)}
      onExplain={onExplain}
    />
  );
}

interface FailureProps {
  text: string;
  action: string;
  onPress: (() => void) | undefined;
  style: ViewStyle;
}

const Failure = ({ text, action, onPress, style }: FailureProps) => (
  <View style={[styles.failure, style]}>
    <ErrorText flush>{text}</ErrorText>
    {onPress && <NativeActionButton label={action} variant="text" fill={false} onPress={onPress} />}
  </View>
);

const styles = StyleSheet.create({
  panel: { flex: 1 },
  list: { flex: 1 },
  content: {
    width: "100%",
    maxWidth: 720,
    alignSelf: "center",
    padding: 16,
    gap: 12,
  },
  notice: { fontSize: 13, textAlign: "center" },
  own: {
    alignSelf: "flex-end",
    maxWidth: "80%",
    borderWidth: 1,
    borderRadius: 22,
    paddingHorizontal: 16,
    paddingVertical: 10,
  },
  failure: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", columnGap: 12 },
  unread: { alignSelf: "center" },
  unsent: { alignSelf: "flex-end" },
  composer: {
    width: "100%",
    maxWidth: 720,
    alignSelf: "center",
    flexDirection: "row",
    alignItems: "center",
    gap: 8,
    paddingHorizontal: 16,
    paddingTop: 8,
  },
  stop: { alignSelf: "center" },
});
