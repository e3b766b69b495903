/** Where messages are written. */
import { type Ref, type RefObject, useImperativeHandle, useReducer, useRef, useState } from "react";
import { Pressable, Text, type TextInput, View } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { keyboard } from "@/platform/keyboard";
import { type ComposerMention, composerMentionsForPrompt } from "@/shared/composer/mentionBindings";
import { serializeComposerPrompt } from "@/shared/composer/sendPlan";
import type { MenuAction } from "@/ui/controls/menuActions";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { useTextScale } from "@/ui/theme/useTextScale";
import { useMobileTokens, useThemedStyles } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { AttachButton, CallButton, SendButton, StopButton } from "./ComposerButtons";
import { ComposerField } from "./ComposerField";
import {
  type ComposerSkill,
  MentionPicker,
  type SlashActionId,
  SlashPicker,
} from "./ComposerPickers";
import { type ComposerDraftScope, readComposerDraft } from "./composerDrafts";
import { createComposerStyles } from "./composerStyles";
import { ComposerText } from "./composerText";
import { useComposerDraft } from "./useComposerDraft";

/** What a press of Send would send. Two that are equal as JSON say the same. */
export interface ComposerSnapshot {
  promptText: string;
  mentions: ComposerMention[];
  skill: ComposerSkill | undefined;
  replyTargetId: string | undefined;
  replyQuote: string | undefined;
  attachmentIds: string[];
}

export interface ComposerHandle {
  snapshot(): ComposerSnapshot;
  reset(): void;
  insert(text: string): void;
  /** Works also from a menu or a sheet that is just closing. */
  focus(): void;
}

export interface ComposerProps {
  ref?: Ref<ComposerHandle>;
  draftScope: ComposerDraftScope | undefined;
  onMentionRequested: () => void;
  agentSkills: readonly ComposerSkill[];
  composerMentionTargets: readonly ComposerMention[];
  composerPrompt: string;
  replyTargetId: string | undefined;
  replyQuote: string | undefined;
  attachmentIds: string[];
  botId: string | undefined;
  onCall: boolean;
  working: boolean;
  sending: boolean;
  attachActions: readonly MenuAction[];
  attachFrom: (actionId: string) => void;
  /** `useThreadSend` sends. */
  send: () => void;
  stop: () => void;
  /** Absent where there is nobody to call. */
  startVoiceCall: (() => void) | undefined;
  onSlashAction: (id: SlashActionId) => void;
}

/** Where Send was, its second tap would find the button that calls the bot. */
const DOUBLE_TAP_MS = 500;

export function ThreadComposer(props: ComposerProps) {
  const { t } = useI18n();
  const { composerPrompt, attachmentIds, sending, working } = props;
  const styles = useThemedStyles(createComposerStyles);
  // Beside one line of large text, the buttons stand at its middle.
  const largerBy = Math.max(0, useTextScale() - 1);
  const lift = { marginBottom: (typeScale.body.lineHeight * largerBy) / 2 };
  const input = useRef<TextInput>(null);
  const { written, skill, setSkill, redraw } = useWritten(props, input);
  const { text, bindings, mentionQuery, slashQuery } = written.state;
  useComposerDraft(props.draftScope, text, bindings);

  const canSend = text.trim() !== "" || skill !== undefined || attachmentIds.length > 0;
  const call = props.botId && !props.onCall && !canSend ? props.startVoiceCall : undefined;
  const sentAt = useRef(0);
  const send = () => {
    sentAt.current = Date.now();
    props.send();
  };
  const callUnlessDoubled = () => {
    if (Date.now() - sentAt.current > DOUBLE_TAP_MS) call?.();
  };
  const startOver = () => {
    written.clear();
    redraw();
  };
  const pickSkill = (picked: ComposerSkill) => {
    setSkill(picked);
    startOver();
    input.current?.focus();
  };
  // The stop button takes the room that a name needs.
  const prompt = working ? t("Message") : composerPrompt;
  return (
    <View style={styles.composer}>
      <MentionPicker
        query={mentionQuery}
        options={props.composerMentionTargets}
        onPick={(mention) => {
          written.pickMention(mention);
          redraw();
          input.current?.focus();
        }}
      />
      <SlashPicker
        query={mentionQuery ? undefined : slashQuery}
        skills={props.agentSkills}
        onPickSkill={pickSkill}
        onPickAction={(id) => {
          startOver();
          props.onSlashAction(id);
        }}
      />
      <View style={styles.row}>
        {props.attachActions.length > 0 && (
          <View style={lift}>
            <AttachButton actions={props.attachActions} onPick={props.attachFrom} />
          </View>
        )}
        <Pressable
          accessible={false}
          tabIndex={-1}
          onPress={() => keyboard.openFor(input.current)}
          style={styles.surface}
        >
          <View style={styles.field}>
            {skill && <SkillChip name={skill.name} onRemove={() => setSkill(undefined)} />}
            <ComposerField
              input={input}
              label={composerPrompt}
              prompt={text === "" && !skill ? prompt : undefined}
              written={written.state}
              onChangeText={(next) => {
                written.changeText(next);
                redraw();
              }}
              onChangeSelection={(selection) => {
                written.changeSelection(selection);
                redraw();
              }}
              onDeleteBeyondStart={() => setSkill(undefined)}
            />
          </View>
          {/* The stop button comes and goes here without moving what else can be pressed. */}
          <View style={[styles.buttons, lift]}>
            {working && <StopButton disabled={sending} onPress={props.stop} />}
            {call ? (
              <CallButton onPress={callUnlessDoubled} />
            ) : (
              <SendButton disabled={sending || !canSend} busy={sending} onPress={send} />
            )}
          </View>
        </Pressable>
      </View>
    </View>
  );
}

/** The text and the skill, held so that an event reads what the one before it has changed. */
function useWritten(props: ComposerProps, input: RefObject<TextInput | null>) {
  const { ref, replyTargetId, replyQuote, attachmentIds } = props;
  const [skill, setSkillState] = useState<ComposerSkill>();
  const [, draw] = useReducer((count: number) => count + 1, 0);
  const latest = useRef({ props, skill });
  latest.current = { props, skill };
  const [written] = useState(
    () =>
      new ComposerText(
        readComposerDraft(props.draftScope),
        () => latest.current.props.composerMentionTargets,
        () => latest.current.skill !== undefined,
      ),
  );
  const redraw = () => {
    if (written.state.mentionQuery) props.onMentionRequested();
    draw();
  };
  const setSkill = (next: ComposerSkill | undefined) => {
    latest.current = { ...latest.current, skill: next };
    setSkillState(next);
  };
  useImperativeHandle(ref, () => ({
    snapshot: () => {
      const { text, bindings } = written.state;
      return {
        promptText: serializeComposerPrompt(text, skill),
        mentions: composerMentionsForPrompt(text, skill, bindings),
        skill,
        replyTargetId,
        replyQuote,
        attachmentIds,
      };
    },
    reset: () => {
      setSkill(undefined);
      written.clear();
      draw();
    },
    insert: (text) => {
      written.insert(text);
      draw();
    },
    focus: () => keyboard.openOnReturn(input.current),
  }));
  return { written, skill, setSkill, redraw };
}

function SkillChip({ name, onRemove }: { name: string; onRemove: () => void }) {
  const { t } = useI18n();
  const styles = useThemedStyles(createComposerStyles);
  const { foreground, mutedForeground } = useMobileTokens();
  return (
    <View style={styles.chip}>
      <NativeSymbol android="cube-outline" size={14} color={foreground} />
      <Text numberOfLines={1} style={styles.chipText}>
        {name}
      </Text>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={t("Remove skill {name}", { name })}
        hitSlop={15}
        onPress={onRemove}
      >
        <NativeSymbol android="close" size={14} color={mutedForeground} />
      </Pressable>
    </View>
  );
}
