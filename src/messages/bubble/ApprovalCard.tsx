/** A question that wants a decision: whether to act, or to change how a bot works. */
import { useRef } from "react";
import {
  ScrollView,
  type ScrollViewProps,
  StyleSheet,
  Text,
  useWindowDimensions,
  View,
} from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { plainWords } from "@/shared/text/seenText";
import { GentleHeight } from "@/ui/layout/GentleHeight";
import { typeScale } from "@/ui/tokens/tokens";
import { AskActions } from "../cards/AskActions";
import type { LayoutProps } from "./bubbleLayouts";
import { askOutcome, type BlockOf, plainAskTitle } from "./bubbleRules";
import { instructionChange } from "./instructionChange";

interface AskProps extends LayoutProps {
  ask: BlockOf<"ask">;
}

/** Of the window's height. So the words begin in sight of the buttons, however many they are. */
const MOST_OF_WINDOW = 0.4;

export function ApprovalCard(props: AskProps) {
  const { ask, tokens } = props;
  const { onLongPress, ...accessibility } = props.actionProps;
  const { height } = useWindowDimensions();
  const title = useTitle(props);
  const words = useWords();
  const isCode = ask.detailFormat ? ask.detailFormat === "code" : Boolean(ask.approvalEffectId);
  const detailColor = ask.detailFormat === "text" ? tokens.foreground : tokens.mutedForeground;
  return (
    <View style={[styles.card, { backgroundColor: tokens.card }]}>
      <ScrollView
        {...words.scrolling}
        nestedScrollEnabled
        persistentScrollbar
        keyboardShouldPersistTaps="handled"
        style={[styles.words, { maxHeight: height * MOST_OF_WINDOW }]}
        contentContainerStyle={styles.lines}
      >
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
      </ScrollView>
      <View style={styles.footer}>
        <GentleHeight growsAtOnce={Boolean(ask.instructionUpdate)}>
          <Footer {...props} readOn={words.readOn} />
        </GentleHeight>
      </View>
    </View>
  );
}

/** Nobody agrees to what was never in sight: until its end was there, a yes only reads on. */
function useWords() {
  const view = useRef<ScrollView>(null);
  const { current: words } = useRef({ height: 0, seen: 0 });
  const see = (end: number) => {
    words.seen = Math.max(words.seen, end);
  };
  const scrolling: ScrollViewProps & { ref: typeof view } = {
    ref: view,
    scrollEventThrottle: 50,
    onLayout: ({ nativeEvent }) => see(nativeEvent.layout.height),
    onContentSizeChange: (_, height) => {
      words.height = height;
    },
    onScroll: ({ nativeEvent: { contentOffset, layoutMeasurement } }) =>
      see(contentOffset.y + layoutMeasurement.height),
  };
  const readOn = () => {
    if (words.seen >= words.height - 8) return false;
    view.current?.scrollTo({ y: words.seen - 24 });
    return true;
  };
  return { scrolling, readOn };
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

function Footer({ row, ask, tokens, actionProps, readOn }: AskProps & { readOn: () => boolean }) {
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
        onAnswer={async (answer) => {
          if (answer === "deny" || !readOn()) await row.actions.answer(row.message, answer);
        }}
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
  words: { flexGrow: 0 },
  lines: { gap: 8 },
  footer: { marginTop: 4 },
});
