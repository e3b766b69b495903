import { type ReactNode, useContext } from "react";
import { Pressable, type StyleProp, Text, type TextStyle } from "react-native";
import { LinkPressContext, LongPressContext } from "./contexts";

interface Props {
  href: string;
  children: ReactNode;
  label?: string;
  style?: StyleProp<TextStyle>;
}

/**
 * A link within a line of text. Its words stand in it directly: Android tells what a screen reader
 * or a key opens to the innermost text, and a text within the link would not pass it on.
 */
export function InlineLink({ href, children, label, style }: Props) {
  const press = useContext(LinkPressContext);
  const longPress = useContext(LongPressContext);
  return (
    <Text
      accessibilityRole="link"
      accessibilityLabel={label}
      style={style}
      onPress={() => press(href)}
      onLongPress={longPress}
    >
      {children}
    </Text>
  );
}

/** A link that stands as a block, such as an image. */
export function BlockLink({ href, children, label }: Omit<Props, "style">) {
  const press = useContext(LinkPressContext);
  const longPress = useContext(LongPressContext);
  return (
    <Pressable
      accessibilityRole="link"
      accessibilityLabel={label}
      onPress={() => press(href)}
      onLongPress={longPress}
    >
      {children}
    </Pressable>
  );
}
