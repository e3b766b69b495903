/** What this phone shows is what one shows that has just been started. */
import type { Findings } from "./findings";
import { fieldsOf, touchesOf, windowOf } from "./hands";
import type { Monkey } from "./monkey";
import type { OpenPhone } from "./openPhone";
import { HANG_UP, saying } from "./words";

/** The played phone has no layout, and so pills that tell of rows out of sight differ. */
const PILL = saying(
  "{label}, above",
  "{label}, below",
  "{count} unread",
  "1 unread",
  "New messages",
  "New",
  "Needs attention",
  "Pick a chat",
  "Archived",
  "Working…",
  "Back",
  "{count} need attention",
  // This one reads aloud.
  "Play",
  "Stop",
);
const AGO = saying("just now", "{count}m ago", "{count}h ago", "{count}d ago");
/** No other phone knows of unsent messages, or of a reply that was begun. */
const UNSENT = saying("Not sent", "Not sent. Tap to retry", "Remove {name}", "Cancel reply");
/** Bots go on working. */
const USAGE = saying("{runs} runs, {tokens} tokens");
const TIME = /^\d+:\d\d$|^(now|\d+ min)/;
/** The random user's pictures are none, and only the phone that has sent one can show it. */
const PICTURE = new RegExp(
  `${saying("Tap to open", "Open image {name}").source}|^🖼|^a\\.\\w+$`,
  "u",
);

const PAGES =
  `account ai-data-sharing approvals archived-bots integrations language messaging models
  sessions skills vault voice wallet`.split(/\s+/);

/** A chat that has been open for long shows more of its past. */
const COMPARED_IN_CHAT = 14;
const PATIENCE_MS = 6000;

function plainTexts(texts: string[]): string[] {
  const plain = texts.map((text) => text.replace(/\d+:\d\d/g, "#"));
  const comesAndGoes = (text: string) =>
    [PILL, AGO, TIME, USAGE, PICTURE].some((pattern) => pattern.test(text));
  return plain.filter((text) => !comesAndGoes(text));
}

/** The first texts that stand nowhere among the others. */
const missing = (texts: string[], others: string[], where: string) => {
  const known = new Set(plainTexts(others));
  const found = plainTexts(texts).filter((text) => !known.has(text));
  return found.map((text) => `only ${where}: ${text.slice(0, 100)}`);
};

function differences(here: string[], there: string[], compared?: number): string[] {
  return [
    ...missing(here.slice(0, compared), there, "here"),
    ...missing(there.slice(0, compared), here, "on a new phone"),
  ];
}

export class Freshness {
  constructor(
    private readonly monkey: Monkey,
    private readonly findings: Findings,
  ) {}

  async checkInbox() {
    const { phone } = this.monkey;
    if (phone.top === "index") await this.compare("inbox", async () => {});
  }

  async checkPage() {
    const { phone, truth } = this.monkey;
    const { device, top } = phone;
    const isOnCall = touchesOf(device).some(({ words }) => HANG_UP.test(words));
    const hasUnsent = phone.texts().some((text) => UNSENT.test(text));
    const isBusy = device.dialogs.open || windowOf(device) || isOnCall || hasUnsent;
    if (isBusy || fieldsOf(device).some(({ value }) => value !== "")) return;
    const isChat = /^(group-)?thread$/.test(top);
    const name = isChat && this.monkey.openChat();
    const [chat, namesake] = (await truth.refresh()).filter((each) => each.name === name);
    if (namesake) return;
    const link = chat ? this.monkey.linkTo(`thread of ${chat.name}`) : PAGES.includes(top) && top;
    if (!link) return;
    const open = async (twin: OpenPhone) => {
      await twin.wait(300);
      await twin.open(link);
    };
    await this.compare(top, open, isChat ? COMPARED_IN_CHAT : undefined);
  }

  private async compare(what: string, open: (twin: OpenPhone) => Promise<void>, compared?: number) {
    const { phone } = this.monkey;
    const twin = phone.newTwin();
    await open(twin);
    const shownOn = (each: OpenPhone) => [...each.texts(), ...each.titles];
    const found = () => differences(shownOn(phone), shownOn(twin), compared);
    const settle = async () => {
      const end = Date.now() + PATIENCE_MS;
      while (Date.now() < end && found().length > 0) await twin.wait(100);
    };
    await settle();
    if (found().length > 0) {
      // One of the phones may have asked just before something has changed.
      await Promise.all([phone.passMinutes(1), twin.passMinutes(1)]);
      await settle();
    }
    // A form that somebody has opened stands on no other phone.
    const isFormOpen = fieldsOf(phone.device).length > fieldsOf(twin.device).length;
    if (found().length > 0 && !isFormOpen) {
      this.findings.report(`stale ${what}`, found().slice(0, 12).join(" | "));
    }
    twin.end();
  }
}
