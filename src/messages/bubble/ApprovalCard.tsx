/** A question that wants a decision: whether to act, or to change how a bot works. */
import { type RefObject, useRef } from "react";
import { StyleSheet, Text, useWindowDimensions, View } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { plainWords } from "@/shared/text/seenText";
import { plainAskTitle } from "@/shared/thread/asks";
import { GentleHeight } from "@/ui/layout/GentleHeight";
import { typeScale } from "@/ui/tokens/tokens";
import { AskActions, wordsForLeave } from "../cards/AskActions";
import { ReadInFull, type WordsInFull } from "../cards/ReadInFull";
import type { LayoutProps } from "./bubbleLayouts";
import { askOutcome, type BlockOf } from "./bubbleRules";
import { instructionChange } from "./instructionChange";

interface AskProps extends LayoutProps {
  ask: BlockOf<"ask">;
}

export function ApprovalCard(props: AskProps) {
  const { ask, tokens } = props;
  const { onLongPress, ...accessibility } = props.actionProps;
  const { fontScale } = useWindowDimensions();
  const title = useTitle(props);
  const words = useRef<WordsInFull>(null);
  const isCode = ask.detailFormat ? ask.detailFormat === "code" : Boolean(ask.approvalEffectId);
  const detailColor = ask.detailFormat === "text" ? tokens.foreground : tokens.mutedForeground;
  return (
    <View style={[styles.card, { backgroundColor: tokens.card }]}>
      {/* Other words have to be read anew, and other lines, too. */}
      <ReadInFull key={[wordsForLeave(ask), props.row.columnWidth, fontScale].join()} ref={words}>
        {title !== "" && (
          <Text {...accessibility} style={[typeScale.cardTitle, { color: tokens.foreground }]}>
            {title}
          </Text>
        )}
        {ask.detail ? (
          <Text
            {...(title === "" && accessibility)}
            style={[isCode ? styles.code : typeScale.secondary, { color: detailColor }]}
          >
            {plainWords(ask.detail)}
          </Text>
        ) : null}
        {ask.instructionUpdate && <ChangeOf {...ask.instructionUpdate} tokens={tokens} />}
      </ReadInFull>
      <View style={styles.footer}>
        <GentleHeight growsAtOnce={Boolean(ask.instructionUpdate)}>
          <Footer {...props} words={words} />
        </GentleHeight>
      </View>
    </View>
  );
}

/** A bot may also propose what another one is to do. */
function useTitle({ ask, row }: AskProps): string {
  const { t } = useI18n();
  if (!ask.instructionUpdate) return plainAskTitle(ask.text);
  const { botId } = ask.instructionUpdate;
  const name = row.bots.find(({ id }) => id === botId)?.name;
  return name ? t("Update {name}’s instructions?", { name }) : t("Update instructions?");
}

type ChangeProps = NonNullable<BlockOf<"ask">["instructionUpdate"]> & Pick<LayoutProps, "tokens">;

function ChangeOf({ before, after, reason, tokens }: ChangeProps) {
  return (
    <>
      {reason !== "" && (
        <Text style={[typeScale.secondary, { color: tokens.mutedForeground }]}>
          {plainWords(reason)}
        </Text>
      )}
      <View>
        {instructionChange(before, after).map(({ sign, line }, at) => (
          <Text
            key={at}
            style={[
              typeScale.secondary,
              { color: sign === "+" ? tokens.foreground : tokens.mutedForeground },
            ]}
          >
            {`${sign} ${line}`}
          </Text>
        ))}
      </View>
    </>
  );
}

type FooterProps = AskProps & { words: RefObject<WordsInFull | null> };

function Footer({ row, ask, tokens, actionProps, words }: FooterProps) {
  const { t } = useI18n();
  const { onLongPress, ...accessibility } = actionProps;
  if (ask.status === "answered") {
    const color = ask.answer === "deny" ? tokens.mutedForeground : tokens.success;
    return (
      <Text {...accessibility} style={[typeScale.secondary, { color }]}>
        {askOutcome(ask)}
      </Text>
    );
  }
  if (row.canAnswer) {
    return (
      <AskActions
        messageId={row.message.id}
        ask={ask}
        accessibility={accessibility}
        words={words}
        onAnswer={(answer) => row.actions.answer(row.message, answer)}
      />
    );
  }
  return (
    <Text {...accessibility} style={[typeScale.caption, { color: tokens.mutedForeground }]}>
      {t("No longer active")}
    </Text>
  );
}

const styles = StyleSheet.create({
  card: { maxWidth: 576, borderRadius: 20, padding: 16, gap: 8 },
  code: { ...typeScale.caption, fontFamily: "monospace" },
  footer: { marginTop: 4 },
});
