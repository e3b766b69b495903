/** Each text that was sent is where it was written for, once and in order, and each that wasn't waits there. */
import type { Findings } from "./findings";
import { fieldsOf } from "./hands";
import type { Monkey, Sent } from "./monkey";
import type { Chat } from "./truth";
import { COMPOSER } from "./words";

const PATIENCE_MS = 5000;

export class SentRules {
  /** Told already, or given up by the user. */
  private readonly settled = new Set<string>();

  constructor(
    private readonly monkey: Monkey,
    private readonly findings: Findings,
  ) {}

  async checkSent() {
    const { truth, sent } = this.monkey;
    await truth.refresh();
    const places = new Map<string, Chat[]>();
    for (const chat of truth.chats) {
      const texts = await truth.written(chat).catch(() => []);
      const marks = texts.flatMap((text) => text.match(/\bm\d+x\b/g) ?? []);
      for (const mark of marks) places.set(mark, [...(places.get(mark) ?? []), chat]);
      this.checkOrder(chat, marks);
    }
    for (const [mark, chats] of places) this.checkPlaces(mark, chats);
    this.checkComposers([...places.keys()]);
    for (const each of sent) {
      if (places.has(each.mark) || this.settled.has(each.mark)) continue;
      this.settled.add(each.mark);
      if (!this.isGivenUp(each)) this.reportMissing(each);
    }
  }

  private checkOrder(chat: Chat, marks: string[]) {
    const { sent, retried } = this.monkey;
    const numbers = marks
      .filter((mark) => !retried.has(mark))
      .map((mark) => sent.findIndex((each) => each.mark === mark))
      .filter((at) => at >= 0);
    for (const [at, number] of numbers.entries()) {
      const before = numbers[at - 1] ?? -1;
      if (before <= number) continue;
      const what = `${sent[before]?.mark} stands before ${sent[number]?.mark}`;
      this.findings.report("order", `${chat.name}: ${what}`);
    }
  }

  private checkPlaces(mark: string, chats: Chat[]) {
    const { truth, sent, typed } = this.monkey;
    const where = `${mark} is in ${chats.map(({ name }) => name).join(", ")}`;
    const own = sent.filter((each) => each.mark === mark);
    const meant = own[0]?.chat;
    if (own.length === 0) {
      this.findings.report("never sent", `${where}; typed: ${typed.get(mark)}`);
    }
    if (chats.length > Math.max(1, own.length)) {
      this.findings.report("doubled", `${where}, sent ${own.length} times`);
    }
    // Whoever names a group after "@" writes to that one.
    const isElsewhere = meant && !chats.some(({ id }) => truth.isNamed(id, meant));
    if (isElsewhere && !own[0]?.text.includes("@")) {
      this.findings.report("wrong chat", `${where}, meant for ${meant}`);
    }
  }

  /** Nobody finds there what was sent, and sends it once more. */
  private checkComposers(arrived: string[]) {
    for (const mark of arrived) {
      const file = this.monkey.phone.filesWith(mark).find((path) => /composer-drafts/.test(path));
      if (file) this.findings.report("sent and still a draft", `${mark} in ${file}`);
    }
  }

  /** Its chat is empty or gone since then, or the phone says that it wasn't sent, or had no room to keep it. */
  private isGivenUp({ mark, chat, step, isFull }: Sent): boolean {
    const { truth, emptied, deleted, wire, phone } = this.monkey;
    if (isFull || deleted.has(mark)) return true;
    const ids = [...(truth.known.get(chat) ?? [])];
    if (ids.some((id) => (emptied.get(id) ?? -1) >= step)) return true;
    const isGone = truth.chat(chat) === undefined;
    const isTakenAway = /clear|remove|archive|delete/;
    const taken = wire.writes.filter(({ procedure }) => isTakenAway.test(procedure));
    if (taken.some((write) => isGone || write.step >= step)) return true;
    const outboxes = [...phone.memory.files].filter(([path]) => /sends-v\d+\.json$/.test(path));
    const sends = outboxes.flatMap(([, bytes]) => JSON.parse(new TextDecoder().decode(bytes)));
    const kept = sends.find((each) => JSON.stringify(each).includes(mark));
    return /failed|refused/.test(kept?.state);
  }

  private reportMissing({ mark, text, chat, step }: Sent) {
    const { phone, truth, wire } = this.monkey;
    const files = phone.filesWith(mark);
    const writes = wire.writes.filter(({ input }) => input.includes(mark));
    const isTaken = writes.some(({ status }) => status === 200);
    const rule =
      (files.length > 0 && "not sent yet") ||
      (isTaken && "taken by the server, gone there") ||
      "lost";
    const place = `${chat}${truth.chat(chat) ? "" : " (gone chat)"}, sent at step ${step}`;
    const traces = [...files, ...writes.map(({ procedure, status }) => `${procedure} ${status}`)];
    this.findings.report(
      rule,
      `${mark} ${JSON.stringify(text.slice(0, 40))} for ${place}; ${traces.join(", ")}`,
    );
  }

  /** What was begun last in a chat waits there. */
  async checkDraft() {
    const { monkey } = this;
    const { drafts, truth, phone } = monkey;
    const [name = "", draft] = [...drafts].at(-1) ?? [];
    drafts.clear();
    const chat = truth.chats.find((each) => each.name === name);
    if (!chat || !draft || phone.top !== "index") return;
    await phone.open(monkey.linkTo(`thread of ${name}`));
    const shown = () =>
      fieldsOf(phone.device).find(({ label }) => COMPOSER.test(label))?.value ?? "";
    // What is shared with the chat comes after it.
    const isThere = () => shown().trim().startsWith(draft.text.trim());
    const end = Date.now() + PATIENCE_MS;
    while (Date.now() < end && !isThere()) await phone.wait(50);
    if (!isThere()) {
      const [here, there] = [shown(), draft.text].map((text) => JSON.stringify(text.slice(0, 60)));
      this.findings.report(
        "draft",
        `${name}: ${here} instead of ${there}, typed at step ${draft.step}`,
      );
    }
    await phone.back();
    await phone.wait(100);
  }
}
