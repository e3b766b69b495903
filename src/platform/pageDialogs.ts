/**
 * Lets a page in a sandbox tell and ask, which the browser refuses it: `alert`, `confirm` and `prompt` as
 * a part of the page itself.
 *
 * Nothing can hold up a page while somebody reads. So a question ends what the page was doing, and its
 * answer presses the same thing again: this time `confirm` knows what to say. What was told or answered
 * before in that press isn't repeated. `cancel` is the word on the button that says no.
 */
export const pageDialogs = (cancel: string) => `
const CANCEL = ${JSON.stringify(cancel).replace(/</g, "\\u003c")};
${STYLE}${PRESS}${DIALOG}${ANSWERS}`;

const STYLE = `
const STYLE = \`
dialog { box-sizing: border-box; width: min(340px, 86vw); padding: 24px; border: 0; border-radius: 24px;
  color: #1c1c1e; background: #fff; font: 16px/1.45 system-ui, sans-serif; box-shadow: 0 8px 40px #0004 }
dialog::backdrop { background: #0006 }
p { margin: 0 0 20px; max-height: 60vh; overflow: auto; white-space: pre-wrap; overflow-wrap: anywhere }
input { box-sizing: border-box; width: 100%; margin: 0 0 20px; padding: 12px; border: 1px solid #8e8e93;
  border-radius: 12px; font: inherit }
div { display: flex; justify-content: flex-end; gap: 8px }
button { min-width: 72px; min-height: 44px; border: 0; border-radius: 22px; padding: 0 18px; color: inherit;
  background: #ececf1; font: inherit; font-weight: 600 }\`;
`;

/** What was pressed last, and what has been said since: told, or answered. */
const PRESS = `
const PRESSES = ["pointerdown", "pointerup", "click", "dblclick", "keydown", "keyup", "change", "submit"];
const UNANSWERED = new DOMException("The same press comes again with the answer", "AbortError");
let press;
let isRepeated = false;
let said = [];
let at = 0;
const notePress = (event) => {
  if (!event.isTrusted || isRepeated || event.target.localName === "x-dialog") return;
  press = { event, target: event.composedPath()[0] };
  said = [];
  at = 0;
};
const pressAgain = () => {
  const { event, target } = press;
  at = 0;
  isRepeated = true;
  if (event.type === "submit") target.requestSubmit(event.submitter);
  else target.dispatchEvent(new event.constructor(event.type, event));
  isRepeated = false;
};
const hush = (event) => {
  if ((event.error ?? event.reason) !== UNANSWERED) return;
  event.preventDefault();
  event.stopImmediatePropagation();
};
`;

/** One stands there at a time. It gives nothing for "Cancel", and otherwise what is in its field. */
const DIALOG = `
let last = Promise.resolve();
let shown;
const make = (name, more) => Object.assign(document.createElement(name), more);
const showDialog = (...given) => {
  last = last.then(() => new Promise((answer) => openDialog(answer, ...given)));
  return last;
};
const openDialog = (answer, text, asks, field) => {
  const host = make("x-dialog");
  const dialog = make("dialog");
  const input = make("input", { value: field ?? "" });
  const end = (given) => {
    shown = undefined;
    dialog.close();
    host.remove();
    answer(given);
  };
  const yes = () => end(input.value);
  const buttons = make("div");
  if (asks) buttons.append(make("button", { textContent: CANCEL, onclick: () => end() }));
  buttons.append(make("button", { textContent: "OK", onclick: yes }));
  input.onkeydown = (event) => {
    if (event.key !== "Enter") return;
    // It would press a button of the next question, too.
    event.preventDefault();
    yes();
  };
  dialog.oncancel = () => end();
  dialog.append(make("p", { textContent: text }), ...(field === undefined ? [] : [input]), buttons);
  const inside = host.attachShadow({ mode: "open" });
  inside.append(make("style", { textContent: STYLE }), dialog);
  for (const type of PRESSES) inside.addEventListener(type, (event) => event.stopPropagation());
  shown = { host, dialog };
  showAgain();
};
/** Also after the page has written itself anew. */
const showAgain = () => {
  if (!shown || shown.host.isConnected || !document.documentElement) return;
  shown.dialog.close();
  document.documentElement.append(shown.host);
  shown.dialog.showModal();
};
`;

const ANSWERS = `
const ask = (text, field, answerOf) => {
  if (at < said.length) return said[at++];
  // Nobody has pressed anything that could be pressed again.
  if (!press) return answerOf();
  const own = press;
  showDialog(String(text), true, field).then((given) => {
    if (press !== own) return;
    said.push(answerOf(given));
    pressAgain();
  });
  window.event?.preventDefault();
  window.event?.stopImmediatePropagation();
  throw UNANSWERED;
};
window.alert = (text = "") => {
  at += 1;
  if (at <= said.length) return;
  said.push(undefined);
  showDialog(String(text), false);
};
window.confirm = (text = "") => ask(text, undefined, (given) => given !== undefined);
window.prompt = (text = "", field = "") => ask(text, String(field), (given) => given ?? null);
const heedDialogs = () => {
  for (const type of PRESSES) addEventListener(type, notePress, true);
  for (const type of ["error", "unhandledrejection"]) addEventListener(type, hush, true);
  showAgain();
};
`;
