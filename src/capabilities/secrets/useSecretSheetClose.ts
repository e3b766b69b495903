import { type RefObject, useEffect, useRef, useState } from "react";
import type { TextInput } from "react-native";

const LONGEST_CLOSING_MS = 500;

/**
 * Closes a sheet on which secrets were typed. It goes away only once its native inputs are empty and
 * released, or the device might offer to save what they held.
 */
export function useSecretSheetClose(
  inputs: RefObject<(TextInput | null)[]>,
  beforeClose: () => void,
  onClosed: () => void,
) {
  const phase = useRef<"open" | "closing" | "closed">("open");
  const [closing, setClosing] = useState(false);
  const latest = useRef(onClosed);
  latest.current = onClosed;

  const finish = useRef(() => {
    if (phase.current !== "closing") return;
    phase.current = "closed";
    requestAnimationFrame(() => latest.current());
  }).current;
  useEffect(() => {
    if (!closing) return;
    const timer = setTimeout(finish, LONGEST_CLOSING_MS);
    return () => clearTimeout(timer);
  }, [closing, finish]);

  const close = () => {
    if (phase.current !== "open") return;
    phase.current = "closing";
    beforeClose();
    setClosing(true);
    for (const input of inputs.current) input?.clear();
    for (const input of inputs.current) input?.blur();
  };
  const endEditing = (text: string) => {
    if (text === "") finish();
  };
  return { close, closing, endEditing };
}
