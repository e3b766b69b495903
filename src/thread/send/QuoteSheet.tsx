/** Lets the user choose the passage of a message that the reply is about. */
import { useMemo, useState } from "react";
import { Modal, ScrollView, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { truncateReplyQuote } from "@/contract/thread/replyValues";
import { useI18n } from "@/i18n/useI18n";
import { quotableMessageSegments } from "@/messages/transcript/quotes";
import { column } from "@/ui/layout/column";
import { SheetBar } from "@/ui/sheets/SheetBar";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { MarkedTextInput } from "../composer/MarkedTextInput";

interface QuoteProps {
  message: ThreadMessage;
  onCancel: () => void;
  onQuote: (quote: string) => void;
}

export function QuoteSheet({ message, onCancel, onQuote }: QuoteProps) {
  const { t } = useI18n();
  const { background, foreground } = useMobileTokens();
  const { top, bottom } = useSafeAreaInsets();
  const { role, blocks } = message;
  const segments = useMemo(() => quotableMessageSegments(role, blocks), [role, blocks]);
  const [selected, setSelected] = useState<{ segment: number; start: number; end: number }>();
  /** Fields that were written in are replaced: the text can be selected, not changed. */
  const [resets, setResets] = useState(0);

  const text = selected && segments[selected.segment]?.slice(selected.start, selected.end);
  const quote = truncateReplyQuote(text?.trim() ?? "");
  return (
    <Modal visible animationType="slide" presentationStyle="pageSheet" onRequestClose={onCancel}>
      <View
        accessibilityViewIsModal
        style={[styles.page, { backgroundColor: background, paddingTop: top + 12 }]}
      >
        <SheetBar
          submitLabel={t("Quote")}
          ready={quote !== ""}
          onCancel={onCancel}
          onSubmit={() => onQuote(quote)}
        />
        <ScrollView
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={[styles.content, { paddingBottom: bottom + 20 }]}
        >
          {segments.map((segment, at) => (
            <MarkedTextInput
              key={`${resets} ${at}`}
              text={segment}
              scrollEnabled={false}
              showSoftInputOnFocus={false}
              onChangeText={() => setResets(resets + 1)}
              onSelectionChange={({ nativeEvent: { selection } }) => {
                const start = Math.min(selection.start, selection.end);
                const end = Math.max(selection.start, selection.end);
                if (start < end) setSelected({ segment: at, start, end });
              }}
              style={[typeScale.body, styles.segment, { color: foreground }]}
            >
              {segment}
            </MarkedTextInput>
          ))}
        </ScrollView>
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { ...column, paddingHorizontal: 16, paddingTop: 12, gap: 12 },
  segment: { padding: 0, textAlignVertical: "top" },
});
