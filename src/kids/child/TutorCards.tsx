/** What the tutor says: a hint, a check of the child's answer, plain words, or whom to call now. */
import { Image } from "expo-image";
import type { ReactNode } from "react";
import { StyleSheet, Text, View } from "react-native";
import type { TutorBlock } from "@/contract/kids/tutorBlock";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { Mascot } from "@/ui/brand/Mascot";
import { AlertView } from "@/ui/controls/AlertView";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { HelpLines } from "../HelpLines";
import type { ChildLook } from "./childLook";

const copy = kidsCopy.tutor;

interface TutorCardProps {
  look: ChildLook;
  /** Absent for plain words. */
  block: TutorBlock | undefined;
  text: string;
  onAnotherHint: () => void;
  onNext: () => void;
  onExplain: () => void;
}

export function TutorCard(props: TutorCardProps) {
  const { block, text, look } = props;
  const { stage, hintIndex = null, hintTotal = null, checkResult } = block ?? {};
  if (stage === "hint" && hintIndex !== null && hintTotal !== null) {
    return <Hint {...props} index={hintIndex} total={hintTotal} />;
  }
  if (stage === "check" && checkResult) return <Check {...props} result={checkResult} />;
  return (
    <Bubble>
      <Words look={look}>{text}</Words>
    </Bubble>
  );
}

function Hint({
  look,
  text,
  index,
  total,
  onAnotherHint,
}: TutorCardProps & { index: number; total: number }) {
  const { foreground } = useMobileTokens();
  return (
    <View style={styles.stack}>
      <View style={[styles.hint, { borderColor: look.line }]}>
        <Mascot pose="decision" size={56} motion={false} />
        <Text style={[styles.hintTitle, { color: foreground }]}>{copy.hint(index, total)}</Text>
        {index < total && (
          <NativeActionButton
            label={copy.another}
            prominence="secondary"
            fill={false}
            style={styles.middle}
            onPress={onAnotherHint}
          />
        )}
      </View>
      <Bubble>
        <Words look={look}>{text}</Words>
      </Bubble>
    </View>
  );
}

type CheckResult = NonNullable<TutorBlock["checkResult"]>;

function Check(props: TutorCardProps & { result: CheckResult }) {
  const { look, text, result, onNext, onExplain } = props;
  const { success, foreground } = useMobileTokens();
  const isCorrect = result === "correct";
  return (
    <Bubble borderColor={isCorrect ? success : undefined}>
      <View style={styles.result}>
        {isCorrect && <Mascot pose="done" size={72} />}
        <Text style={[styles.verdict, { color: isCorrect ? success : foreground }]}>
          {copy[result]}
        </Text>
      </View>
      <Words look={look}>{text}</Words>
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

interface CrisisProps {
  look: ChildLook;
  text: string;
  /** The device may belong to whom the child speaks of. */
  onHide: () => void;
}

/** Everything in it works without a network. */
export function CrisisCard({ look, text, onHide }: CrisisProps) {
  return (
    <AlertView style={styles.stack}>
      <Bubble>
        <Words look={look}>{text}</Words>
        <HelpLines isUrgent />
        <NativeActionButton
          label={kidsCopy.child.hide}
          variant="text"
          fill={false}
          onPress={onHide}
        />
      </Bubble>
    </AlertView>
  );
}

interface HomeworkProps {
  uri: string;
  onRetake: () => void;
}

export function HomeworkPhotoCard({ uri, onRetake }: HomeworkProps) {
  const { mutedForeground, border } = useMobileTokens();
  return (
    <View style={styles.stack}>
      <Text style={[styles.caption, { color: mutedForeground }]}>{copy.yourHomework}</Text>
      <Image
        source={uri}
        contentFit="cover"
        accessibilityLabel={copy.yourHomework}
        style={[styles.photo, { borderColor: border }]}
      />
      <NativeActionButton
        label={copy.retake}
        prominence="secondary"
        fill={false}
        style={styles.middle}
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
  const { popover, border } = useMobileTokens();
  return (
    <View
      style={[
        styles.bubble,
        { backgroundColor: popover, borderColor: border },
        borderColor ? { borderColor, borderWidth: 2 } : undefined,
      ]}
    >
      {children}
    </View>
  );
}

/** Plain text: nothing in it can be opened, or selected and searched for in other apps. */
function Words({ look, children }: { look: ChildLook; children: string }) {
  const { foreground } = useMobileTokens();
  return <Text style={[look.words, { color: foreground }]}>{children}</Text>;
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
  hintTitle: { flexGrow: 1, fontSize: 17, fontWeight: "600" },
  bubble: {
    alignSelf: "flex-start",
    maxWidth: "92%",
    borderWidth: 1,
    borderRadius: 22,
    paddingHorizontal: 16,
    paddingVertical: 12,
    gap: 10,
  },
  result: { flexDirection: "row", alignItems: "center", gap: 12 },
  verdict: { flexShrink: 1, fontSize: 20, lineHeight: 27, fontWeight: "700" },
  middle: { alignSelf: "center" },
  buttons: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
  caption: { fontSize: 13 },
  photo: { height: 220, borderWidth: 1, borderRadius: 20 },
});
