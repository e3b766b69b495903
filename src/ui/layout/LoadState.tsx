import { useEffect, useState } from "react";
import { ActivityIndicator, StyleSheet, Text, View } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { NativeActionButton } from "../controls/NativeActionButton";
import { useMobileTokens } from "../theme/useTheme";
import { typeScale } from "../tokens/tokens";
import { PageError } from "./PageMessages";

interface Props {
  data?: unknown;
  error?: string | undefined;
  reload: () => Promise<void>;
  /** Says what is being loaded, where a page loads several things. */
  label?: string;
  /** The word for another try, where the screen has a language of its own. */
  retry?: string;
  /** The page shows other things, too, and tells a failure at its lower edge. */
  inline?: boolean;
}

/** What a page shows besides its data: that it is loading, or why it could not be read. */
export function LoadState({ data, error, reload, label, retry, inline }: Props) {
  const again = () => void reload();
  if (data !== undefined || (inline && error))
    return <PageError onRetry={again}>{error}</PageError>;
  return (
    <View style={!inline && styles.middle}>
      {error ? (
        <LoadFailure message={error} action={retry} onRetry={again} />
      ) : (
        <LoadingIndicator label={label} />
      )}
    </View>
  );
}

interface FailureProps {
  message: string;
  /** The button's word, where the screen has a language of its own. */
  action?: string | undefined;
  onRetry: () => void;
}

/** Says what could not be loaded, and offers another try. */
export function LoadFailure({ message, action, onRetry }: FailureProps) {
  const { t } = useI18n();
  const { destructive } = useMobileTokens();
  return (
    <View style={styles.failure}>
      <Text
        accessibilityRole="alert"
        accessibilityLiveRegion="assertive"
        style={[styles.message, { color: destructive }]}
      >
        {message}
      </Text>
      <NativeActionButton
        label={action ?? t("Retry")}
        prominence="secondary"
        fill={false}
        style={styles.retry}
        onPress={onRetry}
      />
    </View>
  );
}

/** Most answers come sooner, and a wheel that shows for a moment is only a flicker. */
const PATIENCE_MS = 300;

export function LoadingIndicator({ label }: { label?: string | undefined }) {
  const { t } = useI18n();
  const { mutedForeground } = useMobileTokens();
  const [isSeen, setSeen] = useState(false);
  useEffect(() => {
    const timer = setTimeout(setSeen, PATIENCE_MS, true);
    return () => clearTimeout(timer);
  }, []);
  return (
    <ActivityIndicator
      accessibilityLabel={label ?? t("Loading…")}
      color={mutedForeground}
      style={[styles.waiting, !isSeen && styles.unseen]}
    />
  );
}

const styles = StyleSheet.create({
  middle: { flexGrow: 1, justifyContent: "center" },
  waiting: { paddingVertical: 24 },
  failure: { alignItems: "center", gap: 8, paddingHorizontal: 8, paddingVertical: 24 },
  message: { ...typeScale.caption, textAlign: "center" },
  retry: { alignSelf: "center" },
  unseen: { opacity: 0 },
});
