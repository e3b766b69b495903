/** The buttons under a question that wants a decision. */
import { Fragment, type RefObject, useState } from "react";
import { ActivityIndicator, Pressable, StyleSheet, Text, TextInput, View } from "react-native";
import { errorText } from "@/client/errors/errorText";
import { BOT_INSTRUCTIONS_MAX_LENGTH } from "@/contract/bots/botValues";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { dialogs } from "@/platform/dialogs";
import { isApprovalAskBlock, wantsLeave } from "@/shared/thread/asks";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { androidRipple, native, useMobileTokens } from "@/ui/theme/useTheme";
import { fontWeight, typeScale } from "@/ui/tokens/tokens";
import type { BlockOf } from "../bubble/bubbleRules";
import type { MessageAccessibility } from "../row/messageActions";
import { useRowInUse } from "../row/rowsInUse";
import { useOneAnswer } from "./oneAnswer";
import type { WordsInFull } from "./ReadInFull";
import { useSteadyButtons } from "./steadyButtons";

type AskAction = NonNullable<BlockOf<"ask">["actions"]>[number];

export interface AskActionsProps {
  messageId: string;
  ask: BlockOf<"ask">;
  accessibility: MessageAccessibility;
  /** All that is asked. */
  words: RefObject<WordsInFull | null>;
  /** `answerThreadMessage` sends the answer. */
  onAnswer: (answer: string) => Promise<void>;
}

export function AskActions({ messageId, ask, accessibility, words, onAnswer }: AskActionsProps) {
  const { run } = useOneAnswer();
  const [sending, setSending] = useState<string>();
  const { buttons, isReady, ifReady } = useSteadyButtons(wordsForLeave(ask), words);
  const send = (id: string, text: string) =>
    run(async () => {
      setSending(id);
      try {
        await onAnswer(text);
      } catch (error) {
        dialogs.alert(t("Could not submit answer"), errorText(error, t("Please try again.")));
      } finally {
        setSending(undefined);
      }
    });
  const answer = (id: string, text = id) => {
    if (isRefusal({ id })) void send(id, text);
    else ifReady(() => void send(id, text));
  };
  const props = { messageId, ask, accessibility, sending, isReady, answer };
  return (
    <View ref={buttons} collapsable={false}>
      {ask.instructionUpdate ? <InstructionDecision {...props} /> : <Options {...props} />}
    </View>
  );
}

/** All that is asked, as one text. Another text means that the question was not read yet. */
export function wordsForLeave(ask: BlockOf<"ask">): string | undefined {
  if (!wantsLeave(ask)) return undefined;
  const { approvalEffectId, text, detail, instructionUpdate, site } = ask;
  return JSON.stringify([approvalEffectId, text, detail, instructionUpdate, site]);
}

interface DecisionProps {
  messageId: string;
  ask: BlockOf<"ask">;
  accessibility: MessageAccessibility;
  /** The action whose answer is on its way. */
  sending: string | undefined;
  /** Until the buttons are ready, only a refusal counts. */
  isReady: boolean;
  answer: (id: string, text?: string) => void;
}

interface OptionProps extends DecisionProps {
  action: AskAction;
}

function Options(props: DecisionProps) {
  const { ask } = props;
  const actions = inSteadyOrder(ask);
  if (!isApprovalAskBlock(ask)) {
    return (
      <View style={styles.column}>
        {actions.map((action) => (
          <Option key={action.id} {...props} action={action} />
        ))}
      </View>
    );
  }
  const lasting = actions.find(({ id }) => id === "always");
  return (
    <>
      <View style={styles.row}>
        {actions.map(
          (action) => action !== lasting && <Option key={action.id} {...props} action={action} />,
        )}
      </View>
      {lasting && (
        <View style={[styles.row, styles.apart]}>
          <Option {...props} action={lasting} />
        </View>
      )}
    </>
  );
}

function Option({ ask, accessibility, sending, isReady, answer, action }: OptionProps) {
  useI18n();
  const { foreground, accent } = useMobileTokens();
  const approval = isApprovalAskBlock(ask);
  const isMain = isConsent(action);
  const isDisabled = sending !== undefined || !(isReady || isRefusal(action));
  return (
    <Pressable
      {...accessibility}
      accessibilityRole="button"
      disabled={isDisabled}
      onPress={() => answer(action.id)}
      android_ripple={androidRipple()}
      style={[
        styles.option,
        { backgroundColor: isMain ? accent : native.inset },
        isDisabled && styles.dimmed,
      ]}
    >
      {/* Unseen while it is sent, so that the button keeps its size. */}
      <Text
        style={[
          typeScale.secondary,
          styles.label,
          { color: foreground, fontWeight: isMain ? fontWeight.semibold : fontWeight.medium },
          sending === action.id && styles.unseen,
        ]}
      >
        {askActionLabel(action, { approval, site: ask.site })}
      </Text>
      {sending === action.id && (
        <ActivityIndicator
          accessibilityLabel={t("Sending…")}
          color={foreground}
          style={StyleSheet.absoluteFill}
        />
      )}
    </Pressable>
  );
}

const isRefusal = ({ id }: Pick<AskAction, "id">) => id === "deny";
const isConsent = ({ id }: AskAction) => id === "allow" || id === "always";

const RANKS = new Map([
  ["allow", 0],
  ["deny", 1],
  ["always", 2],
]);
const rank = ({ id }: AskAction) => RANKS.get(id) ?? 1;

/** Where leave is asked for, each button is found where it always stands. */
const inSteadyOrder = (ask: BlockOf<"ask">): readonly AskAction[] =>
  wantsLeave(ask)
    ? [...(ask.actions ?? [])].sort((a, b) => rank(a) - rank(b))
    : (ask.actions ?? []);

interface AskKind {
  approval: boolean;
  site: string | undefined;
}

/** What the service calls an approval that holds for one chat. */
const FOR_THIS_CHAT = ["Allow for this chat", "Permitir neste chat"];

export function askActionLabel(action: AskAction, { approval, site }: AskKind): string {
  const { id, label, outcome } = action;
  if (!approval) return label;
  if (outcome) return outcome === "created" ? t("Create space") : t("Cancel");
  if (id === "allow") {
    return FOR_THIS_CHAT.includes(label) ? t("Allow for this chat") : t("Allow once");
  }
  if (id === "always") {
    return site ? t("Always allow {site}", { site }) : t("Always allow this tool");
  }
  return id === "deny" ? t("Deny") : label;
}

/** The user may change the instructions that a bot proposes before they apply. */
function InstructionDecision(props: DecisionProps) {
  const { messageId, ask, accessibility, sending, isReady, answer } = props;
  useI18n();
  const { foreground } = useMobileTokens();
  const [isEditing, setEditing] = useState(false);
  useRowInUse(messageId, isEditing);
  const [instructions, setInstructions] = useState(ask.instructionUpdate?.after ?? "");
  const isSending = sending !== undefined;
  const apply = () => answer("allow", isEditing ? JSON.stringify({ instructions }) : "allow");
  return (
    <View style={styles.column}>
      {isEditing && (
        <TextInput
          accessibilityLabel={t("Instructions")}
          multiline
          maxLength={BOT_INSTRUCTIONS_MAX_LENGTH}
          value={instructions}
          onChangeText={setInstructions}
          style={[
            typeScale.secondary,
            styles.editor,
            { color: foreground, backgroundColor: native.inset },
          ]}
        />
      )}
      <View style={isApprovalAskBlock(ask) ? styles.row : styles.column}>
        {inSteadyOrder(ask).map((action) =>
          action.id === "allow" ? (
            <Fragment key={action.id}>
              <NativeActionButton
                {...accessibility}
                label={t("Apply")}
                prominence="primary"
                busy={isSending}
                disabled={!isReady}
                onPress={apply}
              />
              <NativeActionButton
                {...accessibility}
                label={isEditing ? t("Cancel") : t("Edit")}
                prominence="secondary"
                disabled={isSending}
                onPress={() => setEditing(!isEditing)}
              />
            </Fragment>
          ) : (
            <NativeActionButton
              key={action.id}
              {...accessibility}
              label={t("Dismiss")}
              prominence={isConsent(action) ? "primary" : "secondary"}
              disabled={isSending}
              busy={sending === action.id}
              onPress={() => answer(action.id)}
            />
          ),
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
  column: { gap: 8 },
  apart: { marginTop: 20 },
  option: {
    minHeight: 44,
    maxWidth: "100%",
    paddingVertical: 8,
    paddingHorizontal: 16,
    borderRadius: 14,
    alignItems: "center",
    justifyContent: "center",
    overflow: "hidden",
  },
  label: { textAlign: "center" },
  unseen: { opacity: 0 },
  dimmed: { opacity: 0.5 },
  editor: { maxHeight: 240, borderRadius: 14, padding: 12, textAlignVertical: "top" },
});
