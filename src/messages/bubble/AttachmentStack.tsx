/** Pictures stand free, beside a bubble with all else. Without pictures there is one bubble. */
import type { ReactNode } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";

interface Props {
  bubble: StyleProp<ViewStyle>;
  fromUser: boolean;
  caption: ReactNode;
  attachments: readonly { id: string; isPicture: boolean; drawn: ReactNode }[];
}

export function AttachmentStack({ bubble, fromUser, caption, attachments }: Props) {
  const hasPicture = attachments.some(({ isPicture }) => isPicture);
  const apart = hasPicture && bubble;
  return (
    <View style={[styles.stack, hasPicture ? fromUser && styles.ofUser : bubble]}>
      {caption && <View style={apart}>{caption}</View>}
      {attachments.map(({ id, isPicture, drawn }) => (
        <View key={id} style={!isPicture && apart}>
          {drawn}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  stack: { gap: 8 },
  ofUser: { alignItems: "flex-end", maxWidth: "100%" },
});
