/**
 * Asks for the name of a section in the system's own prompt. Android has none and shows nothing, and
 * the browser library doesn't know it at all.
 */
import { Alert } from "react-native";

const NAME_LENGTH = 60;

interface Request {
  title: string;
  cancelLabel: string;
  submitLabel: string;
  defaultValue?: string;
  onSubmit: (name: string) => void;
}

export function promptSectionName(request: Request) {
  const { title, cancelLabel, submitLabel, defaultValue, onSubmit } = request;
  const submit = (typed?: string) => {
    const name = (typed ?? "").trim().slice(0, NAME_LENGTH);
    if (name && name !== defaultValue) onSubmit(name);
  };
  const buttons = [
    { text: cancelLabel, style: "cancel" as const },
    { text: submitLabel, onPress: submit },
  ];
  Alert.prompt?.(title, undefined, buttons, "plain-text", defaultValue);
}
