import type { ReactNode, Ref } from "react";
import { TextInput, type TextInputProps } from "react-native";

export interface MarkedTextInputProps extends Omit<TextInputProps, "value" | "children"> {
  ref?: Ref<TextInput>;
  /** The text alone. */
  text: string;
  /** The same text, with parts of it marked. */
  children: ReactNode;
  /** It grows with its text, between these if there are any, and then scrolls. */
  heights?: { minHeight: number; maxHeight: number };
}

/** A text field in which some words look different. */
export function MarkedTextInput({ text, heights, style, ...props }: MarkedTextInputProps) {
  return <TextInput multiline {...props} style={[style, heights]} />;
}
