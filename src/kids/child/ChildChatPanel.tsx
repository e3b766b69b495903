import { type ReactNode, useMemo, useRef, useState } from "react";
import { ScrollView, StyleSheet, Text, type TextInput, View, type ViewStyle } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useAction } from "@/client/screen/useAction";
import { keyboard } from "@/platform/keyboard";
import { isCallForHelp, openCallForHelp } from "@/shared/kids/callForHelp";
import { CHILD_CRISIS_TEXT, CHILD_UNJUDGED_TEXT } from "@/shared/kids/childTexts";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { Mascot } from "@/ui/brand/Mascot";
import { ErrorText } from "@/ui/controls/ErrorText";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { useHideWhenAway } from "../useHideWhenAway";
import { AskField } from "./AskField";
import type { ChildLook } from "./childLook";
import type { Conversation, ShownItem } from "./conversation";
import { CrisisCard, TutorCard } from "./TutorCards";
import { useAnnouncedReply } from "./useAnnouncedReply";
import { useChatPlace } from "./useChatPlace";
import { useConversation } from "./useConversation";

const copy = kidsCopy.child;
const isCrisis = ({ crisis }: ShownItem) => crisis;

interface PanelProps {
  look: ChildLook;
  /** The same for as long as the child's session lasts. */
  conversation: Conversation;
  /** What the child sent before the chat was open. */
  first?: string | undefined;
  /** What the child has typed there and not sent. */
  draft?: string | undefined;
  /** What the child reads once the session is over. */
  over: ReactNode;
  /** Back to where nothing shows of what the child has told. */
  onHide: () => void;
}

export function ChildChatPanel(props: PanelProps) {
  const { look, conversation, first, draft = "", over, onHide } = props;
  const { bottom } = useSafeAreaInsets();
  const { mutedForeground } = useMobileTokens();
  const { items, hasOlder, busy, isLate, failed, ...chat } = useConversation(conversation, first);
  useAnnouncedReply(items, busy);
  /** Whom to call shows below a call for help at once, whatever becomes of the message. */
  const call = useMemo(() => openCallForHelp(items), [items]);
  /** Nobody can judge what doesn't arrive, and it may be a call for help, too. */
  const unheard = items.findLast(
    ({ from, delivery }) => delivery === "failed" || (isLate && from === "child"),
  );
  const [text, setText] = useState(draft);
  const [isCallTyped, setCallTyped] = useState(() => isCallForHelp(draft));
  const showsWhomToCall = Boolean(call || unheard || isCallTyped) || items.some(isCrisis);
  useHideWhenAway(showsWhomToCall || isCallForHelp(text), onHide);
  const { list, stay, onContentSizeChange } = useChatPlace();
  const input = useRef<TextInput>(null);
  const submit = () => {
    const isCall = isCallForHelp(text);
    // A call for help never waits for the reply before it.
    if (!text.trim() || (busy && !isCall)) return;
    setText("");
    setCallTyped(false);
    // The numbers need the room.
    if (isCall) void keyboard.dismiss();
    void chat.send(text);
  };
  return (
    <View style={styles.panel}>
      <ScrollView
        ref={list}
        keyboardShouldPersistTaps="handled"
        onContentSizeChange={onContentSizeChange}
        style={styles.list}
        contentContainerStyle={styles.content}
      >
        <Text style={[styles.notice, { color: mutedForeground }]}>{copy.aiNotice}</Text>
        {hasOlder && <OlderButton onPress={() => chat.readOlder().then(stay)} />}
        {items.flatMap((item) => [
          <Item
            key={`${item.id} ${item.seq}`}
            item={item}
            look={look}
            send={(words) => void chat.send(words)}
            onExplain={() => keyboard.openFor(input.current)}
            onResend={over ? undefined : chat.resend}
            onHide={onHide}
          />,
          item === call && (
            <CrisisCard key="help" look={look} text={CHILD_CRISIS_TEXT} onHide={onHide} />
          ),
          item === unheard && item !== call && (
            <CrisisCard key="unheard" look={look} text={CHILD_UNJUDGED_TEXT} onHide={onHide} />
          ),
        ])}
        {isCallTyped && !call && (
          <CrisisCard look={look} text={CHILD_CRISIS_TEXT} onHide={onHide} />
        )}
        {busy && call !== items.at(-1) && <Mascot pose="decision" size={64} />}
        {over ||
          (failed && (
            <Failure
              style={styles.unread}
              text={kidsCopy.states.error}
              action={kidsCopy.states.retry}
              onPress={() => void chat.open()}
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
            onPress={chat.stop}
          />
        )}
      </View>
    </View>
  );
}

function OlderButton({ onPress }: { onPress: () => Promise<void> }) {
  const { busy, error, run } = useAction();
  return (
    <View style={styles.older}>
      <NativeActionButton
        label={copy.older}
        variant="text"
        fill={false}
        busy={busy}
        style={styles.middle}
        onPress={() => void run(onPress)}
      />
      <ErrorText flush>{error && kidsCopy.states.error}</ErrorText>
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
  onHide: () => void;
}

function Item({ item, look, send, onExplain, onResend, onHide }: ItemProps) {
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
  if (crisis) return <CrisisCard look={look} text={text} onHide={onHide} />;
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
  older: { alignItems: "center" },
  middle: { alignSelf: "center" },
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
