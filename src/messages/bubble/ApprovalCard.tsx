/** A question that wants a decision: whether to act, or to change how a bot works. */
import { StyleSheet, Text, View } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { GentleHeight } from "@/ui/layout/GentleHeight";
import { typeScale } from "@/ui/tokens/tokens";
import { AskActions } from "../cards/AskActions";
import type { LayoutProps } from "./bubbleLayouts";
import { askOutcome, type BlockOf, plainAskTitle } from "./bubbleRules";

interface AskProps extends LayoutProps {
  ask: BlockOf<"ask">;
}

export function ApprovalCard(props: AskProps) {
  const { ask, tokens } = props;
  const { onLongPress, ...accessibility } = props.actionProps;
  const { t } = useI18n();
  const title = ask.instructionUpdate ? t("Update instructions?") : plainAskTitle(ask.text);
  const isCode = ask.detailFormat ? ask.detailFormat === "code" : Boolean(ask.approvalEffectId);
  const detailColor = ask.detailFormat === "text" ? tokens.foreground : tokens.mutedForeground;
  return (
    <View style={[styles.card, { backgroundColor: tokens.card }]}>
      {ask.text !== "" && (
        <Text {...accessibility} style={[typeScale.cardTitle, { color: tokens.foreground }]}>
          {title}
        </Text>
      )}
      {ask.detail ? (
        <Text
          {...(ask.text === "" && accessibility)}
          style={[isCode ? styles.code : typeScale.secondary, { color: detailColor }]}
        >
          {ask.detail}
        </Text>
      ) : null}
      <View style={styles.footer}>
        <GentleHeight growsAtOnce={Boolean(ask.instructionUpdate)}>
          <Footer {...props} />
        </GentleHeight>
      </View>
    </View>
  );
}

function Footer({ row, ask, tokens, actionProps }: AskProps) {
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
