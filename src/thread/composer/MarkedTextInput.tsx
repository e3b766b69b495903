import { type ReactNode, type RefObject, useEffect } from "react";
import { TextInput, type TextInputProps } from "react-native";

export interface MarkedTextInputProps extends Omit<TextInputProps, "value" | "children"> {
  ref?: RefObject<TextInput | null>;
  /** The text alone. */
  text: string;
  /** The same text, with parts of it marked. */
  children: ReactNode;
  /** The field grows with its text, between these heights if there are any, and then scrolls. */
  heights?: { minHeight: number; maxHeight: number };
}

/** A text field in which some words look different. */
export function MarkedTextInput(props: MarkedTextInputProps) {
  const { ref, text, heights, style, selection, ...rest } = props;
  // Android sets a selection before the marked text that is drawn with it, and so in the old text.
  // A frame later the new one is there.
  useEffect(() => {
    if (!selection) return;
    const { start, end } = selection;
    requestAnimationFrame(() => ref?.current?.setSelection(start, end ?? start));
  }, [ref, selection]);
  return <TextInput multiline {...rest} ref={ref} style={[style, heights]} />;
}
