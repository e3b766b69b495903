/** Where messages are written. Sending, attaching and calling are the screen's affair. */
import { type Ref, useImperativeHandle, useMemo, useReducer, useRef, useState } from "react";
import {
  type NativeSyntheticEvent,
  Pressable,
  Text,
  TextInput,
  type TextInputSelectionChangeEventData,
  useWindowDimensions,
  View,
} from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { resolvePersonaColorDef } from "@/shared/bots/personaColors";
import {
  type ComposerMention,
  composerMentionSegments,
  composerMentionsForPrompt,
} from "@/shared/composer/mentionBindings";
import { serializeComposerPrompt } from "@/shared/composer/sendPlan";
import type { MenuAction } from "@/ui/controls/menuActions";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { useMobileTokens, useResolvedAppearance, useThemedStyles } from "@/ui/theme/useTheme";
import { MAX_FONT_SCALE, typeScale } from "@/ui/tokens/tokens";
import { AttachButton, CallButton, SendButton, StopButton } from "./ComposerButtons";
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
  send: () => void;
  stop: () => void;
  startVoiceCall: () => void;
  onSlashAction: (id: SlashActionId) => void;
}

const LINE_HEIGHT = typeScale.body.lineHeight;
const SHOWN_LINES = 5;

export function ThreadComposer(props: ComposerProps) {
  const { composerPrompt, attachmentIds, sending, working } = props;
  const { t } = useI18n();
  const styles = useThemedStyles(createComposerStyles);
  const input = useRef<TextInput>(null);
  const { written, skill, setSkill, redraw } = useWritten(props);
  const { text, bindings, forcedSelection, mentionQuery, slashQuery } = written.state;
  useComposerDraft(props.draftScope, text, bindings);

  const canSend = text.trim() !== "" || skill !== undefined || attachmentIds.length > 0;
  const startOver = () => {
    written.clear();
    redraw();
  };
  const pickSkill = (picked: ComposerSkill) => {
    setSkill(picked);
    startOver();
  };
  const changeSelection = (event: NativeSyntheticEvent<TextInputSelectionChangeEventData>) => {
    written.changeSelection(event.nativeEvent.selection);
    redraw();
  };
  return (
    <View>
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
        <AttachButton actions={props.attachActions} onPick={props.attachFrom} />
        <Pressable
          accessible={false}
          focusable={false}
          onPress={() => input.current?.focus()}
          style={styles.surface}
        >
          <View style={styles.field}>
            {skill && <SkillChip name={skill.name} onRemove={() => setSkill(undefined)} />}
            <WrittenInput
              input={input}
              label={composerPrompt}
              showsPrompt={text === "" && !skill}
              segments={composerMentionSegments(text, bindings)}
              selection={forcedSelection}
              onChangeText={(next) => {
                written.changeText(next);
                redraw();
              }}
              onSelectionChange={changeSelection}
              onBackspace={() => text === "" && setSkill(undefined)}
            />
          </View>
          {canSend || !props.botId || props.onCall ? (
            <SendButton disabled={sending || !canSend} busy={sending} onPress={props.send} />
          ) : (
            <CallButton onPress={props.startVoiceCall} />
          )}
        </Pressable>
        {working && <StopButton label={t("Stop")} disabled={sending} onPress={props.stop} />}
      </View>
    </View>
  );
}

/** The text and the skill, held so that an event reads what the one before it has changed. */
function useWritten(props: ComposerProps) {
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
        ...{ skill, replyTargetId, replyQuote, attachmentIds },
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
  }));
  return { written, skill, setSkill, redraw };
}

interface InputProps {
  input: Ref<TextInput>;
  label: string;
  showsPrompt: boolean;
  segments: ReturnType<typeof composerMentionSegments>;
  selection: { start: number; end: number } | undefined;
  onChangeText: (text: string) => void;
  onSelectionChange: (event: NativeSyntheticEvent<TextInputSelectionChangeEventData>) => void;
  onBackspace: () => void;
}

function WrittenInput(props: InputProps) {
  const { input, label, showsPrompt, segments, selection, onBackspace } = props;
  const styles = useThemedStyles(createComposerStyles);
  const { muted } = useMobileTokens();
  const keyboardAppearance = useResolvedAppearance();
  const scale = Math.min(useWindowDimensions().fontScale, MAX_FONT_SCALE);
  const heights = {
    minHeight: LINE_HEIGHT * scale,
    maxHeight: SHOWN_LINES * LINE_HEIGHT * scale,
  };
  const drawn = useMemo(
    () =>
      segments.map(({ text, binding }, at) => {
        if (!binding) return text;
        const { kind, id, color } = binding.mention;
        const mentionColor =
          kind === "bot" && color ? { color: resolvePersonaColorDef(id, color).light } : undefined;
        return (
          <Text key={`${at}:${text}`} style={[{ backgroundColor: muted }, mentionColor]}>
            {text}
          </Text>
        );
      }),
    [segments, muted],
  );
  return (
    <View>
      {showsPrompt && (
        <Text aria-hidden numberOfLines={1} style={styles.prompt}>
          {label}
        </Text>
      )}
      <TextInput
        ref={input}
        accessibilityLabel={label}
        multiline
        submitBehavior="newline"
        keyboardAppearance={keyboardAppearance}
        textAlignVertical="top"
        {...(selection && { selection })}
        onChangeText={props.onChangeText}
        onSelectionChange={props.onSelectionChange}
        onKeyPress={({ nativeEvent }) => nativeEvent.key === "Backspace" && onBackspace()}
        style={[styles.input, heights]}
      >
        {drawn}
      </TextInput>
    </View>
  );
}

function SkillChip({ name, onRemove }: { name: string; onRemove: () => void }) {
  const { t } = useI18n();
  const styles = useThemedStyles(createComposerStyles);
  const { foreground, mutedForeground } = useMobileTokens();
  return (
    <View style={styles.chip}>
      <NativeSymbol ios="cube" android="cube-outline" size={14} color={foreground} />
      <Text numberOfLines={1} style={styles.chipText}>
        {name}
      </Text>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={t("Remove skill {name}", { name })}
        hitSlop={10}
        onPress={onRemove}
      >
        <NativeSymbol ios="xmark" android="close" size={14} color={mutedForeground} />
      </Pressable>
    </View>
  );
}
