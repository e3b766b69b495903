/** Offers a few answers to a question. The first one counts. */
import { useState } from "react";
import { Pressable, StyleSheet, Text, useWindowDimensions, View } from "react-native";
import { errorText } from "@/client/errors/errorText";
import { rpc } from "@/client/rpc/rpc";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { dialogs } from "@/platform/dialogs";
import { Checkmark, NativeSymbol } from "@/ui/controls/NativeSymbol";
import { GentleHeight } from "@/ui/layout/GentleHeight";
import { androidRipple, native, useMobileTokens } from "@/ui/theme/useTheme";
import { fontWeight, typeScale } from "@/ui/tokens/tokens";
import type { BlockOf } from "../bubble/bubbleRules";
import type { MessageAccessibility } from "../row/messageActions";
import { useThreadReadOnly } from "../row/threadReadOnly";
import {
  choiceCardOptions,
  DISMISSED_CHOICE_ANSWER_ID,
  threadCardWidth,
} from "../transcript/presentation";
import { useOneAnswer } from "./oneAnswer";

export interface ChoiceCardProps {
  botId: string;
  block: BlockOf<"choice">;
  onDismissed?: (() => void) | undefined;
  accessibility: MessageAccessibility;
}

export function ChoiceCard(props: ChoiceCardProps) {
  const { question, subtitle } = props.block;
  useI18n();
  const { card, foreground, mutedForeground } = useMobileTokens();
  const { width } = useWindowDimensions();
  const readOnly = useThreadReadOnly();
  const { answerId, busy, choose } = useChoice(props, readOnly);
  if (answerId === DISMISSED_CHOICE_ANSWER_ID) return null;
  const shown = choiceCardOptions({ ...props.block, answerId });
  return (
    <View style={[styles.card, { backgroundColor: card, width: threadCardWidth(width) }]}>
      <View style={styles.top}>
        <View style={styles.texts}>
          <Text
            {...props.accessibility}
            accessibilityRole="header"
            style={[typeScale.cardTitle, { color: foreground }]}
          >
            {question}
          </Text>
          {subtitle ? (
            <Text style={[typeScale.secondary, { color: mutedForeground }]}>{subtitle}</Text>
          ) : null}
        </View>
        {!readOnly && answerId === undefined && (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={t("Dismiss")}
            disabled={busy}
            hitSlop={13}
            onPress={() => void choose(DISMISSED_CHOICE_ANSWER_ID)}
          >
            <NativeSymbol android="close" size={18} color={mutedForeground} />
          </Pressable>
        )}
      </View>
      {props.block.options.map((option) => (
        <GentleHeight key={option.id}>
          {shown.includes(option) && (
            <Option
              option={option}
              isAnswer={option.id === answerId}
              disabled={readOnly || busy || answerId !== undefined}
              dimmed={busy}
              onPress={() => void choose(option.id)}
            />
          )}
        </GentleHeight>
      ))}
    </View>
  );
}

function useChoice({ botId, block, onDismissed }: ChoiceCardProps, readOnly: boolean) {
  const { busy, run } = useOneAnswer();
  const [chosen, setChosen] = useState<string>();
  const answerId = block.answerId ?? chosen;

  const send = async (optionId: string) => {
    const isDismissal = optionId === DISMISSED_CHOICE_ANSWER_ID;
    try {
      if (isDismissal) await rpc("onboarding/dismissFocus", { botId });
      else await rpc("onboarding/choose", { botId, optionId });
      setChosen(optionId);
      if (isDismissal) onDismissed?.();
    } catch (error) {
      dialogs.alert(t("Could not complete action"), errorText(error, t("Please try again.")));
    }
  };
  const choose = async (optionId: string) => {
    if (!readOnly && answerId === undefined) await run(() => send(optionId));
  };
  return { answerId, busy, choose };
}

interface OptionProps {
  option: BlockOf<"choice">["options"][number];
  isAnswer: boolean;
  disabled: boolean;
  dimmed: boolean;
  onPress: () => void;
}

function Option({ option, isAnswer, disabled, dimmed, onPress }: OptionProps) {
  const { foreground, mutedForeground, accent } = useMobileTokens();
  const color = { color: isAnswer ? mutedForeground : foreground };
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={option.label}
      accessibilityState={{ checked: isAnswer }}
      aria-pressed={isAnswer}
      disabled={disabled}
      onPress={onPress}
      android_ripple={androidRipple()}
      style={[styles.option, isAnswer && { backgroundColor: accent }, dimmed && styles.dimmed]}
    >
      <View style={[styles.badge, { backgroundColor: native.inset }]}>
        <Text style={[typeScale.caption, styles.letter, color]}>{option.letter}</Text>
      </View>
      <Text style={[typeScale.secondary, styles.label, color]}>{option.label}</Text>
      {isAnswer && <Checkmark />}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: { borderRadius: 20, padding: 12 },
  top: { flexDirection: "row", gap: 12, padding: 4, paddingBottom: 8 },
  texts: { flex: 1, gap: 4 },
  option: {
    marginTop: 4,
    minHeight: 48,
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    paddingHorizontal: 8,
    paddingVertical: 6,
    borderRadius: 14,
    overflow: "hidden",
  },
  dimmed: { opacity: 0.5 },
  badge: { width: 26, height: 26, borderRadius: 8, alignItems: "center", justifyContent: "center" },
  letter: { fontWeight: fontWeight.semibold },
  label: { flex: 1 },
});
