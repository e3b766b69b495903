/** The text field of the composer: its prompt, and its text with the mentions marked. */
import { type RefObject, useMemo, useRef } from "react";
import { Text, type TextInput, View } from "react-native";
import { resolvePersonaColorDef } from "@/shared/bots/personaColors";
import type { TextRange } from "@/shared/composer/editInference";
import { composerMentionSegments } from "@/shared/composer/mentionBindings";
import { useLowWindow } from "@/ui/layout/useLowWindow";
import { useTextScale } from "@/ui/theme/useTextScale";
import { useMobileTokens, useResolvedAppearance, useThemedStyles } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { createComposerStyles } from "./composerStyles";
import type { ComposerState } from "./composerText";
import { MarkedTextInput } from "./MarkedTextInput";

const LINE_HEIGHT = typeScale.body.lineHeight;
const SHOWN_LINES = 5;
const SHOWN_IN_LOW_WINDOW = 2;

/** A key that deletes is reported as a key and as a change of the text, in either order. */
const SAME_KEYSTROKE_MS = 50;

interface FieldProps {
  input: RefObject<TextInput | null>;
  /** What the field is for, in full. */
  label: string;
  /** What the empty field shows: as much of the label as there is room for. */
  prompt: string | undefined;
  written: ComposerState;
  onChangeText: (text: string) => void;
  onChangeSelection: (selection: TextRange) => void;
  /** Backspace where nothing is left to delete. */
  onDeleteBeyondStart: () => void;
}

export function ComposerField({ input, label, prompt, written, ...on }: FieldProps) {
  const { text, bindings, forcedSelection } = written;
  const styles = useThemedStyles(createComposerStyles);
  const keyboardAppearance = useResolvedAppearance();
  const scale = useTextScale();
  const lines = useLowWindow() ? SHOWN_IN_LOW_WINDOW : SHOWN_LINES;
  const changedAt = useRef(0);
  return (
    <View>
      {prompt && (
        <Text aria-hidden numberOfLines={1} style={styles.prompt}>
          {prompt}
        </Text>
      )}
      <MarkedTextInput
        ref={input}
        text={text}
        heights={{
          minHeight: LINE_HEIGHT * scale,
          maxHeight: lines * LINE_HEIGHT * scale,
        }}
        accessibilityLabel={label}
        submitBehavior="newline"
        keyboardAppearance={keyboardAppearance}
        textAlignVertical="top"
        {...(forcedSelection && { selection: forcedSelection })}
        onChangeText={(next) => {
          changedAt.current = Date.now();
          on.onChangeText(next);
        }}
        onSelectionChange={({ nativeEvent }) => on.onChangeSelection(nativeEvent.selection)}
        onKeyPress={({ nativeEvent }) => {
          const hasJustDeleted = Date.now() - changedAt.current < SAME_KEYSTROKE_MS;
          if (nativeEvent.key === "Backspace" && text === "" && !hasJustDeleted) {
            on.onDeleteBeyondStart();
          }
        }}
        style={styles.input}
      >
        {useMarkedText(text, bindings)}
      </MarkedTextInput>
    </View>
  );
}

function useMarkedText(text: string, bindings: ComposerState["bindings"]) {
  const { muted } = useMobileTokens();
  return useMemo(
    () =>
      composerMentionSegments(text, bindings).map(({ text: part, binding }) => {
        if (!binding) return part;
        const { kind, id, color } = binding.mention;
        const ownColor = kind === "bot" && color && resolvePersonaColorDef(id, color).light;
        return (
          <Text
            key={binding.start}
            style={[{ backgroundColor: muted }, ownColor ? { color: ownColor } : undefined]}
          >
            {part}
          </Text>
        );
      }),
    [text, bindings, muted],
  );
}
