/** Turns what is typed on the phone into commands for a computer's keyboard. */

export type KeyName =
  "Escape" | "Tab" | "ArrowLeft" | "ArrowDown" | "ArrowUp" | "ArrowRight" | "Return" | "Backspace";

export type KeyboardCommand =
  | { type: "key"; name: KeyName; control?: true }
  | { type: "backspace"; count: number }
  | { type: "text"; text: string }
  | { type: "char"; text: string; control: true };

interface TextChange {
  backspaces: number;
  text: string;
}

/** Only what happens at the end of the text can be repeated elsewhere. */
export function computerKeyboardChanges(previous: string, next: string): TextChange {
  if (next.startsWith(previous)) return { backspaces: 0, text: next.slice(previous.length) };
  const backspaces = previous.startsWith(next) ? [...previous.slice(next.length)].length : 0;
  return { backspaces, text: "" };
}

/** A latched Control key counts for the first command alone. */
export function commandsForKeyboardChange(
  { backspaces, text }: TextChange,
  control: boolean,
): KeyboardCommand[] {
  const commands: KeyboardCommand[] = [];
  let isHeld = control;
  let plain = "";
  const typePlain = () => {
    if (plain) commands.push({ type: "text", text: plain });
    plain = "";
  };
  const key = (name: KeyName) => {
    commands.push({ type: "key", name, ...(isHeld && { control: true }) });
    isHeld = false;
  };

  const heldBackspaces = backspaces > 0 && isHeld ? 1 : 0;
  if (heldBackspaces) key("Backspace");
  const count = backspaces - heldBackspaces;
  if (count > 0) commands.push({ type: "backspace", count });
  for (const character of text.replace(/\r\n?/g, "\n")) {
    if (character === "\n") {
      typePlain();
      key("Return");
    } else if (isHeld) {
      commands.push({ type: "char", text: character, control: true });
      isHeld = false;
    } else {
      plain += character;
    }
  }
  typePlain();
  return commands;
}
