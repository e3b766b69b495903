/** One line for what two bots said to each other: "3 messages with Scout". */
import { Pressable, StyleSheet, Text } from "react-native";
import { peerExchangeLabel } from "@/i18n/translate";
import { useI18n } from "@/i18n/useI18n";
import { splitPeerLabel } from "@/shared/thread/peerLines";
import { BotDot } from "@/ui/bots/BotDot";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { fontWeight } from "@/ui/tokens/tokens";
import type { MessageActionProps } from "../row/messageActions";

interface ReceiptProps {
  peerBotId: string;
  peerBotName: string;
  color: string;
  count: number;
  direction: "sent" | "received";
  onPress?: (() => void) | undefined;
  actionProps: MessageActionProps;
}

export function PeerReceiptLine(props: ReceiptProps) {
  const { peerBotId, peerBotName, color, count, direction, onPress, actionProps } = props;
  useI18n();
  const { mutedForeground } = useMobileTokens();
  const label = peerExchangeLabel(count, direction, peerBotName);
  const { before, name, after } = splitPeerLabel(label, peerBotName);
  const text = [styles.text, { color: mutedForeground }];
  return (
    <Pressable
      testID="peer-receipt-line"
      accessibilityLabel={label}
      accessibilityRole={onPress ? "button" : undefined}
      {...actionProps}
      disabled={!onPress}
      hitSlop={14}
      onPress={onPress}
      style={({ pressed }) => [styles.line, pressed && styles.pressed]}
    >
      {before ? <Text style={text}>{before.trimEnd()}</Text> : null}
      <BotDot color={color} identity={peerBotId} />
      {name ? (
        <Text numberOfLines={1} style={[text, styles.name]}>
          {name}
        </Text>
      ) : null}
      {after ? <Text style={text}>{after.trimStart()}</Text> : null}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: "row", alignItems: "center", justifyContent: "center", gap: 5 },
  pressed: { opacity: 0.6 },
  text: { fontSize: 13 },
  name: { flexShrink: 1, fontWeight: fontWeight.medium },
});
