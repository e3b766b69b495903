export interface ForeignPage {
  html: string;
  /** A content security policy: what the page may load. */
  policy: string;
}

/**
 * Shuts somebody else's page into an empty one, so that it sends nothing to a server, opens nothing and
 * goes nowhere. A policy on a page doesn't keep the page from leaving; the policy of the page around it
 * does. What still works is to leave for nothing, so the outer page then shows the inner one again.
 *
 * One thing can't be kept in: the name of a host. For each address that the page tries to leave for, puts
 * into a frame or prepares for with a `<link>`, the system looks up the name and may open a connection
 * that stays empty. Whoever owns the name learns what was written into it.
 */
export function sealedPage({ html, policy }: ForeignPage): string {
  const [doctype = ""] = /^[\t\n\f\r ]*<!doctype[^>]*>/i.exec(html) ?? [];
  const page = html.slice(doctype.length).replace(FRAME_TEXT, PLAIN_WORD);
  const inner = `${doctype}<script>{${GUARD}}{${STORAGE}}{${DIALOGS}${STAY}}</script>${page}`;
  return `<!DOCTYPE html>
<meta charset="utf-8">
<meta http-equiv="Content-Security-Policy" content="${attribute(`${policy}; ${ASK_GUARD}`)}">
<meta name="viewport" content="width=device-width, initial-scale=1">
<style>html, body, iframe { display: block; width: 100%; height: 100%; margin: 0; border: 0 }</style>
<script>${BRING_BACK}</script>
<iframe sandbox="allow-scripts allow-forms allow-modals" srcdoc="${attribute(inner)}"></iframe>`;
}

const attribute = (text: string) =>
  text.replace(/&/g, "&amp;").replace(/"/g, "&quot;").replace(/</g, "&lt;");

/** With a letter of no width in its middle it looks the same, and means nothing to the browser. */
const FRAME_TEXT = /(src)(doc)/gi;
const PLAIN_WORD = "$1\u200C$2";

/** The browser then asks the policy `default` about each text that is to become a part of the page. */
const ASK_GUARD = "require-trusted-types-for 'script'; trusted-types default";

/**
 * No content policy covers calls from browser to browser, so they are taken away. A fresh window would
 * bring them back: that of a frame with a text of its own, whose name a page may also write piece by
 * piece, or that of a script in the place of an address. Both are refused. The page can replace any
 * function, so those that are needed later are held from the start. Where the browser asks nobody, the
 * page gets no scripts.
 */
const GUARD = `
for (const name of ["RTCPeerConnection", "webkitRTCPeerConnection", "XSLTProcessor"]) delete window[name];
const { call } = Function.prototype;
const includes = call.bind(String.prototype.includes);
const lower = call.bind(String.prototype.toLowerCase);
const mayGoOn = (text) => includes("srcdo", lower(text)[text.length - 1]);
window.trustedTypes?.createPolicy("default", {
  createHTML(text, type, place) {
    if (includes(lower(place + " " + text), "srcdoc")) return null;
    return place === "Document write" && mayGoOn(text) ? text + "\\0" : text;
  },
  createScript: (text, type, place) => (place === "Location href" ? null : text),
  createScriptURL: (text) => text,
});
// With these the page could ask for itself.
delete window.trustedTypes;
delete window.TrustedHTML;
try {
  const text = document.createAttribute("srcdoc");
  text.value = " ";
  document.createElement("iframe").setAttributeNode(text);
  const policy = document.createElement("meta");
  policy.httpEquiv = "Content-Security-Policy";
  policy.content = "script-src 'none'";
  document.head.append(policy);
} catch {}
`;

/** A page in a sandbox is refused its storage, and many break on that. This one lasts as long as the page. */
const STORAGE = `
for (const name of ["localStorage", "sessionStorage"]) {
  const held = new Map();
  const value = {
    getItem: (key) => held.get(String(key)) ?? null,
    setItem: (key, text) => void held.set(String(key), String(text)),
    removeItem: (key) => void held.delete(String(key)),
    clear: () => held.clear(),
    key: (at) => [...held.keys()][at] ?? null,
    get length() {
      return held.size;
    },
  };
  Object.defineProperty(window, name, { value });
}
`;

/**
 * A dialog holds up the page, and whoever wants to leave it. So each press in the page lets it open a
 * few of them: none comes by itself, and none for ever. It can't ask whether it may be left, either.
 */
const DIALOGS = `
let dialogsLeft = 0;
const notePress = ({ isTrusted }) => {
  if (isTrusted) dialogsLeft = 9;
};
const leaveInPeace = (event) => event.stopImmediatePropagation();
for (const name of ["alert", "confirm", "prompt", "print"]) {
  const own = window[name];
  window[name] = (...given) => (dialogsLeft-- > 0 ? own(...given) : null);
}
`;

/**
 * A pressed link or a sent form leaves the page as it is. A link to a place in the page leads there. A page
 * that writes itself anew takes all listeners away, so they come back.
 */
const STAY = `
const followLink = (event) => {
  const link = event.composedPath()[0].closest?.("a[*|href], area[href]");
  if (!link || event.defaultPrevented) return;
  event.preventDefault();
  const address = link.getAttribute("href") ?? link.getAttribute("xlink:href");
  if (address.startsWith("#")) location.replace("about:srcdoc" + address);
};
const keepForm = (event) => {
  const method = event.submitter?.formMethod || event.target.method;
  if (method !== "dialog") event.preventDefault();
};
const sayHere = () => parent.postMessage("here", "*");
const stay = () => {
  addEventListener("click", followLink);
  addEventListener("submit", keepForm);
  addEventListener("load", sayHere);
  for (const type of ["pointerdown", "click", "keydown"]) addEventListener(type, notePress, true);
  addEventListener("beforeunload", leaveInPeace, true);
};
stay();
for (const name of ["open", "write", "writeln", "close"]) {
  const own = Document.prototype[name];
  Document.prototype[name] = function (...given) {
    const done = own.apply(this, given);
    if (this === document) stay();
    return done;
  };
}
HTMLFormElement.prototype.submit = () => {};
`;

/**
 * A page that has loaded says that it is here. If nobody does, it has left. Going back one step then
 * undoes what the page did to get away, also in the window's history, which would otherwise swallow the
 * user's next step back. Here that can lead nowhere but to the inner page. One that leaves at once, or
 * again, comes back without its scripts.
 */
const BRING_BACK = `
let begun = Date.now();
let isHere = false;
let hasLeft = false;
addEventListener("message", () => { isHere = true; });
document.addEventListener("load", ({ target }) => {
  // What it says may arrive a moment later.
  if (target.localName === "iframe" && !target.onload) setTimeout(look, 100, target);
}, true);
function look(frame) {
  if (!isHere) bringBack(frame);
  isHere = false;
}
function bringBack(frame) {
  const next = frame.cloneNode();
  if (hasLeft || Date.now() - begun < 500) next.sandbox = "";
  hasLeft = true;
  frame.onload = () => {
    if (!frame.isConnected) return;
    begun = Date.now();
    frame.replaceWith(next);
    // Without its scripts it can't say so.
    isHere = next.sandbox.length === 0;
  };
  history.back();
  // What took the page's own place in the history leaves nothing to go back to.
  setTimeout(frame.onload, 300);
}
`;
