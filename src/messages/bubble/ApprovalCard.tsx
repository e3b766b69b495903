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
  const { ask, tokens, actionProps } = props;
  const { t } = useI18n();
  const title = ask.instructionUpdate ? t("Update instructions?") : plainAskTitle(ask.text);
  const isCode = ask.detailFormat ? ask.detailFormat === "code" : Boolean(ask.approvalEffectId);
  const detailColor = ask.detailFormat === "text" ? tokens.foreground : tokens.mutedForeground;
  return (
    <View style={[styles.card, { backgroundColor: tokens.card }]}>
      {ask.text !== "" && (
        <Text {...actionProps} style={[typeScale.cardTitle, { color: tokens.foreground }]}>
          {title}
        </Text>
      )}
      {ask.detail ? (
        <Text
          {...(ask.text === "" && actionProps)}
          style={[isCode ? styles.code : typeScale.secondary, { color: detailColor }]}
        >
          {ask.detail}
        </Text>
      ) : null}
      <View style={styles.footer}>
        <GentleHeight grows={!ask.instructionUpdate}>
          <Footer {...props} />
        </GentleHeight>
      </View>
    </View>
  );
}

function Footer({ row, ask, tokens, actionProps }: AskProps) {
  const { t } = useI18n();
  if (ask.status === "answered") {
    const color = ask.answer === "deny" ? tokens.mutedForeground : tokens.success;
    return (
      <Text {...actionProps} style={[typeScale.secondary, { color }]}>
        {askOutcome(ask)}
      </Text>
    );
  }
  if (row.canAnswer) {
    const { onLongPress, ...accessibility } = actionProps;
    return (
      <AskActions
        ask={ask}
        accessibility={accessibility}
        onAnswer={(answer) => row.actions.answer(row.message, answer)}
      />
    );
  }
  return (
    <Text {...actionProps} style={[typeScale.caption, { color: tokens.mutedForeground }]}>
      {t("No longer active")}
    </Text>
  );
}

const styles = StyleSheet.create({
  card: { maxWidth: 576, borderRadius: 20, padding: 16, gap: 8 },
  code: { ...typeScale.caption, fontFamily: "monospace" },
  footer: { marginTop: 4 },
});
