/** What the tutor says: a hint, a check of the child's answer, plain words, or whom to call now. */
import { Image } from "expo-image";
import type { ReactNode } from "react";
import { StyleSheet, Text, View } from "react-native";
import type { TutorBlock } from "@/contract/kids/tutorBlock";
import { links } from "@/platform/links";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { Mascot } from "@/ui/brand/Mascot";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { native, useMobileTokens } from "@/ui/theme/useTheme";

const copy = kidsCopy.tutor;

interface TutorCardProps {
  /** Absent for plain words. */
  block: TutorBlock | undefined;
  text: string;
  onAnotherHint: () => void;
  onNext: () => void;
  onExplain: () => void;
}

export function TutorCard(props: TutorCardProps) {
  const { block, text } = props;
  const { stage, hintIndex = null, hintTotal = null, checkResult } = block ?? {};
  if (stage === "hint" && hintIndex !== null && hintTotal !== null) {
    return <Hint {...props} index={hintIndex} total={hintTotal} />;
  }
  if (stage === "check" && checkResult) return <Check {...props} result={checkResult} />;
  return (
    <Bubble>
      <Words>{text}</Words>
    </Bubble>
  );
}

function Hint({
  text,
  index,
  total,
  onAnotherHint,
}: TutorCardProps & { index: number; total: number }) {
  const { foreground, border } = useMobileTokens();
  return (
    <View style={styles.stack}>
      <View style={[styles.hint, { borderColor: border }]}>
        <Mascot pose="decision" size={56} motion={false} />
        <Text style={[styles.hintTitle, { color: foreground }]}>{copy.hint(index, total)}</Text>
        {index < total && (
          <NativeActionButton
            label={copy.another}
            prominence="secondary"
            fill={false}
            onPress={onAnotherHint}
          />
        )}
      </View>
      <Bubble>
        <Words>{text}</Words>
      </Bubble>
    </View>
  );
}

type CheckResult = NonNullable<TutorBlock["checkResult"]>;

function Check({ text, result, onNext, onExplain }: TutorCardProps & { result: CheckResult }) {
  const { success, foreground } = useMobileTokens();
  const isCorrect = result === "correct";
  return (
    <Bubble borderColor={isCorrect ? success : undefined}>
      {isCorrect && <Mascot pose="done" size={72} motion={false} />}
      <Text style={[styles.verdict, { color: isCorrect ? success : foreground }]}>
        {copy[result]}
      </Text>
      <Words>{text}</Words>
      {isCorrect && (
        <View style={styles.buttons}>
          <NativeActionButton label={copy.next} fill={false} onPress={onNext} />
          <NativeActionButton
            label={copy.explain}
            prominence="secondary"
            fill={false}
            onPress={onExplain}
          />
        </View>
      )}
    </Bubble>
  );
}

const HELP_LINES = [
  ["188", kidsCopy.child.call188],
  ["190", kidsCopy.child.call190],
  ["192", kidsCopy.child.call192],
  ["100", kidsCopy.child.call100],
] as const;

/** Everything in it works without a network. */
export function CrisisCard({ text }: { text: string }) {
  return (
    <View accessibilityRole="alert" style={styles.stack}>
      <Bubble>
        <Words>{text}</Words>
        <View style={styles.buttons}>
          {HELP_LINES.map(([number, label], at) => (
            <NativeActionButton
              key={number}
              label={label}
              prominence={at === 0 ? "primary" : "secondary"}
              fill={false}
              onPress={() => void links.open(`tel:${number}`).catch(() => {})}
            />
          ))}
        </View>
      </Bubble>
    </View>
  );
}

interface HomeworkProps {
  uri: string;
  onRetake: () => void;
}

export function HomeworkPhotoCard({ uri, onRetake }: HomeworkProps) {
  const { mutedForeground } = useMobileTokens();
  return (
    <View style={styles.stack}>
      <Text style={[styles.caption, { color: mutedForeground }]}>{copy.yourHomework}</Text>
      <Image
        source={uri}
        contentFit="cover"
        accessibilityLabel={copy.yourHomework}
        style={styles.photo}
      />
      <NativeActionButton
        label={copy.retake}
        prominence="secondary"
        fill={false}
        onPress={onRetake}
      />
    </View>
  );
}

function Bubble({
  borderColor,
  children,
}: {
  borderColor?: string | undefined;
  children: ReactNode;
}) {
  return (
    <View
      style={[
        styles.bubble,
        { backgroundColor: native.groupedCell, borderColor: borderColor ?? "transparent" },
      ]}
    >
      {children}
    </View>
  );
}

/** Plain text: nothing in it can be opened. */
function Words({ children }: { children: string }) {
  const { foreground } = useMobileTokens();
  return (
    <Text selectable style={[styles.words, { color: foreground }]}>
      {children}
    </Text>
  );
}

const styles = StyleSheet.create({
  stack: { gap: 8, alignSelf: "stretch" },
  hint: {
    flexDirection: "row",
    flexWrap: "wrap",
    alignItems: "center",
    gap: 12,
    borderWidth: 2,
    borderStyle: "dashed",
    borderRadius: 20,
    padding: 12,
  },
  hintTitle: { flex: 1, minWidth: 90, fontSize: 17, fontWeight: "600" },
  bubble: {
    alignSelf: "flex-start",
    maxWidth: "92%",
    borderWidth: 2,
    borderRadius: 22,
    paddingHorizontal: 16,
    paddingVertical: 12,
    gap: 10,
  },
  verdict: { fontSize: 19, fontWeight: "700" },
  words: { fontSize: 17, lineHeight: 25 },
  buttons: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
  caption: { fontSize: 13 },
  photo: { height: 220, borderRadius: 20 },
});
