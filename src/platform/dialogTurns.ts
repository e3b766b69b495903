/** Short questions that stop everything else until they are answered. */
export type Dialogs = {
  /**
   * Shows up to three buttons, or "OK" when none is given, after the dialog before. The back
   * gesture and a tap outside press the one of style `cancel`, or do what `onDismiss` says.
   * Without either, they do nothing.
   */
  alert: (
    title: string,
    message?: string,
    buttons?: DialogButton[],
    options?: { onDismiss?: () => void },
  ) => void;
  /** All further dialogs wait. Finishes once the one that is open has been answered. */
  rest: () => Promise<void>;
  /** Shows what has waited. */
  resume: () => void;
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
  const onceClosed: (() => void)[] = [];
  const openNext = () => {
    const open = isResting ? undefined : waiting.shift();
    isOpen = open !== undefined;
    open?.();
    if (!isOpen) for (const tell of onceClosed.splice(0)) tell();
  };
  const alert: Dialogs["alert"] = (
    title,
    message,
    buttons = [{ text: "OK", style: "cancel" }],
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
    const cancel = buttons.find(({ style }) => style === "cancel");
    const options = {
      cancelable: (onDismiss ?? cancel) !== undefined,
      onDismiss: () => close(onDismiss ?? cancel?.onPress),
    };
    waiting.push(() => show(title, message, closing, options));
    if (!isOpen) openNext();
  };
  const rest = async () => {
    isResting = true;
    if (isOpen) await new Promise<void>((resolve) => onceClosed.push(resolve));
  };
  const resume = () => {
    isResting = false;
    if (!isOpen) openNext();
  };
  return { alert, rest, resume };
}
