/** Short questions that stop everything else until they are answered. */
export type Dialogs = {
  /**
   * Shows up to three buttons, or "OK" when none is given, after the dialog before. Only with `onDismiss` can the user leave
   * without pressing one, by the back gesture or a tap outside.
   */
  alert: (
    title: string,
    message?: string,
    buttons?: DialogButton[],
    options?: { onDismiss?: () => void },
  ) => void;
  /** While they rest, all further dialogs wait. */
  rest: (isResting: boolean) => void;
};

export type DialogButton = {
  text: string;
  style?: "default" | "cancel" | "destructive";
  /** The answer that most people want. */
  isPreferred?: boolean;
  onPress?: () => void;
};

type Show = (
  title: string,
  message: string | undefined,
  buttons: DialogButton[],
  options: { cancelable: boolean; onDismiss: () => void },
) => void;

/** Two dialogs at once would cover or end each other, so each waits until the one before is closed. */
export function inTurn(show: Show): Dialogs {
  const waiting: (() => void)[] = [];
  let isOpen = false;
  let isResting = false;
  const openNext = () => {
    const open = isResting ? undefined : waiting.shift();
    isOpen = open !== undefined;
    open?.();
  };
  const alert: Dialogs["alert"] = (
    title,
    message,
    buttons = [{ text: "OK" }],
    { onDismiss } = {},
  ) => {
    let isClosed = false;
    const close = (answer: (() => void) | undefined) => {
      if (isClosed) return;
      isClosed = true;
      try {
        answer?.();
      } finally {
        openNext();
      }
    };
    const closing = buttons.map((button) => ({ ...button, onPress: () => close(button.onPress) }));
    const options = { cancelable: onDismiss !== undefined, onDismiss: () => close(onDismiss) };
    waiting.push(() => show(title, message, closing, options));
    if (!isOpen) openNext();
  };
  const rest = (resting: boolean) => {
    isResting = resting;
    if (!isOpen) openNext();
  };
  return { alert, rest };
}
