/*
 * Shows each dialog as a modal element of the page, built anew and removed once closed. `inTurn`
 * decides when one is shown and hands over buttons whose handlers also open the next. Buttons, the
 * back gesture and taps outside all end in the element's close event, the one place where the
 * answer is run.
 */
import { type DialogButton, type Dialogs, inTurn } from "./dialogTurns";

/**
 * The browser library's alert does nothing, and many flows wait for its answer. The browser's own
 * dialog element keeps the focus inside and gives it back. Without a page nothing is shown and
 * nobody answers.
 */
const STYLE = `
.tuvi-dialog {
  box-sizing: border-box; width: min(400px, 100vw - 48px); max-height: calc(100dvh - 48px);
  margin: auto; padding: 24px; overflow: auto;
  border: 0; border-radius: 28px; font-family: Roboto, Helvetica, Arial, sans-serif;
  color: light-dark(#000000, #ffffff); background: light-dark(#ffffff, #1e1e1e);
  box-shadow: 0 8px 28px rgba(0, 0, 0, 0.24);
}
.tuvi-dialog::backdrop { background: rgba(0, 0, 0, 0.4); }
.tuvi-dialog h2 { margin: 0; font-size: 22px; line-height: 28px; font-weight: 500; }
.tuvi-dialog p {
  margin: 16px 0 0; font-size: 15px; line-height: 22px; white-space: pre-wrap;
  overflow-wrap: anywhere; color: light-dark(#3c3c43, #ebebf5b3);
}
.tuvi-dialog div {
  display: flex; flex-wrap: wrap; justify-content: flex-end; gap: 4px; margin: 20px -8px -8px 0;
}
.tuvi-dialog button {
  min-width: 48px; min-height: 44px; padding: 0 12px; border: 0; border-radius: 22px;
  font: 500 15px/20px Roboto, Helvetica, Arial, sans-serif; color: inherit; background: none; cursor: pointer;
}
.tuvi-dialog button:hover { background: light-dark(#7878801f, #7878803d); }
.tuvi-dialog button:focus-visible { outline: 2px solid light-dark(#6c6c70, #3b82f6); }
.tuvi-dialog button[data-style="destructive"] { color: light-dark(#ce2c31, #ff9592); }
@media (prefers-reduced-motion: no-preference) {
  .tuvi-dialog[open] { animation: tuvi-dialog 160ms ease-out; }
  @keyframes tuvi-dialog { from { opacity: 0; transform: scale(0.96); } }
}`;

function show(
  title: string,
  message: string | undefined,
  buttons: DialogButton[],
  { cancelable, onDismiss }: { cancelable: boolean; onDismiss: () => void },
) {
  if (typeof document === "undefined") return;
  // Holds what the close event will run. It starts as the dismissal, so that closing without a
  // button counts as one; a button puts its own handler here before it closes the dialog.
  let answer: DialogButton["onPress"] = onDismiss;
  const actions = element("div");
  for (const { text, style = "default", isPreferred, onPress } of buttons) {
    const button = element("button", text);
    button.dataset.style = style;
    // `showModal` gives the focus to the element with autofocus, so the preferred answer can be
    // given from the keyboard at once.
    button.autofocus = isPreferred === true;
    button.onclick = () => {
      answer = onPress;
      dialog.close();
    };
    actions.append(button);
  }
  const heading = element("h2", title);
  const dialog = element("dialog");
  dialog.className = "tuvi-dialog";
  dialog.role = "alertdialog";
  dialog.ariaLabel = title;
  if (message) dialog.ariaDescription = message;
  // With "closerequest" the Escape key or back gesture closes the dialog but a tap outside
  // doesn't; with "none" only the buttons do.
  dialog.setAttribute("closedby", cancelable ? "closerequest" : "none");
  if (cancelable) {
    // A long press that opened the dialog has yet to end, and its end is no tap outside.
    const allowTapOutside = () => dialog.setAttribute("closedby", "any");
    // The first new press anywhere turns taps outside on. Capturing at the window lets this run
    // before handlers in the page can stop the event.
    addEventListener("pointerdown", allowTapOutside, { capture: true, once: true });
  }
  dialog.append(element("style", STYLE), heading);
  if (message) dialog.append(element("p", message));
  dialog.append(actions);
  // The element goes first, because the answer may show the next dialog before it returns.
  dialog.onclose = () => {
    dialog.remove();
    answer?.();
  };
  document.body.append(dialog);
  // Throws for an element that isn't in the page, so it has to come after the append.
  dialog.showModal();
}

function element<Tag extends keyof HTMLElementTagNameMap>(tag: Tag, text = "") {
  const made = document.createElement(tag);
  // Set as text, so a "<" in a title or message appears as it is and is not read as markup.
  made.textContent = text;
  return made;
}

export const dialogs: Dialogs = inTurn(show);
