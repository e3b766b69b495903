/** A question that the user answers in words, or with a secret. */
import { useState } from "react";
import { StyleSheet, Text, TextInput, View } from "react-native";
import { secretDestinationLabel, secretFieldTraits } from "@/capabilities/secrets/destinations";
import { errorText } from "@/client/errors/errorText";
import { t } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { plainWords } from "@/shared/text/seenText";
import { isSecretAskBlock, plainAskTitle } from "@/shared/thread/asks";
import { memberName } from "@/shared/thread/groupMentions";
import { ErrorText } from "@/ui/controls/ErrorText";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { GentleHeight } from "@/ui/layout/GentleHeight";
import { native, useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import type { BlockOf } from "../bubble/bubbleRules";
import { halfAnswerTo, useHalfAnswer } from "../row/halfAnswers";
import type { MessageActionProps } from "../row/messageActions";
import { useRowInUse } from "../row/rowsInUse";
import { wideCardWidth } from "../transcript/presentation";
import type { AnswerMessage, MessageRowProps } from "../types";
import { KeptText } from "./KeptText";
import { useOneAnswer } from "./oneAnswer";
import { SecretAskSheet } from "./SecretAskSheet";
import { WithSite } from "./WithSite";

/** Not as a test of the type, which would leave nothing for every other question. */
const isSecretAsk = (ask: BlockOf<"ask">): boolean => isSecretAskBlock(ask);

interface AskProps {
  ask: BlockOf<"ask">;
  row: Pick<
    MessageRowProps,
    "message" | "canAnswer" | "canDismiss" | "actions" | "columnWidth" | "members" | "botName"
  >;
  actionProps: MessageActionProps;
}

export function AskBlock(props: AskProps) {
  const { ask, row } = props;
  const { onLongPress, ...accessibility } = props.actionProps;
  useI18n();
  const { card, foreground, mutedForeground } = useMobileTokens();
  const state = useAnswer(props);
  const isSecret = isSecretAsk(ask);
  const receiver = isSecret && <SecretReceiver ask={ask} row={row} />;
  const title = plainAskTitle(ask.text);
  const width = isSecret ? "100%" : wideCardWidth(row.columnWidth);
  return (
    <View style={[styles.card, { backgroundColor: card, width }]}>
      <GentleHeight style={styles.content}>
        <Text
          {...accessibility}
          {...(isSecret && { numberOfLines: 2 })}
          style={[typeScale.cardTitle, { color: foreground }]}
        >
          {title}
        </Text>
        {receiver || ask.detail ? (
          <Text style={[typeScale.secondary, { color: mutedForeground }]}>
            {receiver || plainWords(ask.detail ?? "")}
          </Text>
        ) : null}
        <Controls {...props} state={state} />
        <ErrorText flush>{state.isDone ? undefined : state.error}</ErrorText>
        {!state.busy && (state.isDone || !row.canAnswer) && state.unsent !== "" && (
          <KeptText text={state.unsent} />
        )}
        {state.openSheet !== undefined && ask.credential && (
          <SecretAskSheet
            key={state.openSheet}
            title={title}
            destination={receiver}
            labels={ask.loginFields}
            pending={row.canAnswer && !state.isDone && !state.isForStarter}
            close={state.closeSheet(state.openSheet)}
            save={state.saveLogin(state.openSheet)}
          />
        )}
      </GentleHeight>
    </View>
  );
}

/** Where a secret belongs to no site, the bot itself gets it. */
function SecretReceiver({ ask, row }: Pick<AskProps, "ask" | "row">) {
  const { t } = useI18n();
  const { credential } = ask;
  if (!credential) {
    const name = memberName(row.members, row.message.botId) ?? row.botName;
    return t("For {name}", { name });
  }
  return <WithSite address={credential.origin}>{secretDestinationLabel(credential)}</WithSite>;
}

/** What this card itself has done, before the chat says so too. */
type Outcome = "answered" | "sent" | "dismissed";

function useAnswer({ ask, row }: AskProps) {
  const { message, canDismiss, actions } = row;
  const [text, setText] = useState(() => (isSecretAsk(ask) ? "" : halfAnswerTo(message.id)));
  const [error, setError] = useState<string>();
  const { busy, run, isMeant } = useOneAnswer();
  const [outcome, setOutcome] = useState<Outcome>();
  const [sheets, setSheets] = useState({ opened: 0, isOpen: false });
  const isSecret = isSecretAsk(ask);
  const value = isSecret ? text : text.trim();
  /** Half an answer. It stays, also when another device was quicker. */
  const unsent = isSecret || value === ask.answer ? "" : value;
  const isTyping = row.canAnswer && (sheets.isOpen || text !== "");
  useRowInUse(message.id, isTyping || unsent !== "");
  useHalfAnswer(message.id, unsent);

  const attempt = (request: () => Promise<void>) =>
    run(async () => {
      setError(undefined);
      if (isSecret) setText("");
      try {
        await request();
      } catch (failure) {
        const fallback = t("Could not send answer");
        // A refusal of the server could repeat the secret.
        setError(isSecret ? fallback : errorText(failure, fallback));
      }
    });
  const send = async () => {
    if (!value) return;
    await attempt(async () => {
      await actions.answer(message, value);
      if (isSecret) setOutcome("answered");
    });
  };
  const dismiss = () =>
    attempt(async () => {
      await actions.answer(message, "", undefined, true);
      setOutcome("dismissed");
    });

  /** Another sheet may have been opened since this one began to close. */
  const closeSheet = (sheet: number) => () =>
    setSheets((now) => (now.opened === sheet ? { ...now, isOpen: false } : now));
  const saveLogin =
    (sheet: number) => async (fields: Parameters<AnswerMessage>[2], store: boolean) => {
      await actions.answer(message, "", fields, undefined, store ? undefined : false);
      setOutcome(store ? "answered" : "sent");
      closeSheet(sheet)();
    };
  return {
    text,
    setText,
    unsent,
    error,
    busy,
    outcome,
    isDone: outcome !== undefined || ask.status === "answered",
    /** Only whoever started the run may say where its secrets go. */
    isForStarter: isSecret && ask.credential !== undefined && !canDismiss,
    canSend: value !== "",
    send,
    dismiss,
    openSheet: sheets.isOpen ? sheets.opened : undefined,
    showSheet() {
      if (isMeant()) setSheets(({ opened }) => ({ opened: opened + 1, isOpen: true }));
    },
    closeSheet,
    saveLogin,
  };
}

type ControlsProps = AskProps & { state: ReturnType<typeof useAnswer> };

function Controls(props: ControlsProps) {
  const { ask, row, state } = props;
  const { mutedForeground, success } = useMobileTokens();
  const isSecret = isSecretAsk(ask);
  if (state.isDone) {
    const isDismissed = state.outcome === "dismissed" || ask.dismissed;
    return (
      <Text style={[typeScale.secondary, { color: isDismissed ? mutedForeground : success }]}>
        {outcomeText(ask, state.outcome)}
      </Text>
    );
  }
  if (!row.canAnswer) {
    return (
      <Text style={[typeScale.caption, { color: mutedForeground }]}>
        {state.busy ? t("Waiting for this bot’s response.") : t("No longer active")}
      </Text>
    );
  }
  if (state.isForStarter) return null;
  if (isSecret && ask.credential?.auth.type === "login") {
    return (
      <View style={styles.buttons}>
        <NativeActionButton
          label={t("Continue")}
          prominence="primary"
          disabled={state.busy}
          onPress={state.showSheet}
        />
        <DismissButton {...props} />
      </View>
    );
  }
  return <AnswerField {...props} />;
}

function outcomeText(ask: BlockOf<"ask">, outcome: Outcome | undefined): string {
  if (!isSecretAsk(ask)) {
    return ask.answer ? t("Answered: {answer}", { answer: ask.answer }) : t("Done");
  }
  if (outcome === "dismissed" || ask.dismissed) return t("Dismissed");
  return outcome === "sent" || ask.remembered === false ? t("Sent") : t("Saved");
}

function AnswerField(props: ControlsProps) {
  const { ask, state } = props;
  const { foreground, mutedForeground } = useMobileTokens();
  const isSecret = isSecretAsk(ask);
  const input = isSecret
    ? {
        accessibilityLabel: purposeLabel(ask),
        placeholder: purposeLabel(ask),
        secureTextEntry: true,
        autoCorrect: false,
        autoCapitalize: "none" as const,
        ...secretFieldTraits(ask.purpose, ask.credential),
      }
    : {
        accessibilityLabel: t("Answer"),
        placeholder: t("Type your answer"),
        autoComplete: "off" as const,
        autoCapitalize: "sentences" as const,
      };
  return (
    <>
      <TextInput
        {...input}
        value={state.text}
        editable={!state.busy}
        placeholderTextColor={mutedForeground}
        onChangeText={state.setText}
        onSubmitEditing={() => void state.send()}
        style={[typeScale.body, styles.field, { color: foreground, backgroundColor: native.inset }]}
      />
      <View style={styles.buttons}>
        <NativeActionButton
          label={isSecret ? t("Save") : t("Send answer")}
          prominence="primary"
          disabled={!state.canSend}
          busy={state.busy}
          onPress={() => void state.send()}
        />
        <DismissButton {...props} />
      </View>
    </>
  );
}

function purposeLabel({ purpose }: BlockOf<"ask">): string {
  if (purpose === "password") return t("Password");
  return purpose === "api_key" ? t("API key") : t("Code");
}

function DismissButton({ ask, row, state }: ControlsProps) {
  if (!row.canDismiss || !isSecretAsk(ask)) return null;
  return (
    <NativeActionButton
      label={t("Dismiss")}
      prominence="secondary"
      disabled={state.busy}
      onPress={() => void state.dismiss()}
    />
  );
}

const styles = StyleSheet.create({
  card: { maxWidth: "100%", borderRadius: 20, padding: 16 },
  content: { gap: 10 },
  field: { minHeight: 48, borderRadius: 14, paddingHorizontal: 14 },
  buttons: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
});
