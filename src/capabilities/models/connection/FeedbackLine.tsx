import { StyleSheet, Text } from "react-native";
import { ErrorText } from "@/ui/controls/ErrorText";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import type { Feedback, FeedbackSection } from "./useFeedback";

interface Props {
  feedback: Feedback | undefined;
  section: FeedbackSection;
}

export function FeedbackLine({ feedback, section }: Props) {
  const { mutedForeground } = useMobileTokens();
  if (feedback?.section !== section) return null;
  if (feedback.error) return <ErrorText>{feedback.error}</ErrorText>;
  if (!feedback.notice) return null;
  return (
    <Text style={[typeScale.secondary, styles.notice, { color: mutedForeground }]}>
      {feedback.notice}
    </Text>
  );
}

const styles = StyleSheet.create({ notice: { paddingHorizontal: 16 } });
