/**
 * Somebody who does anything that can be done with the phone. What they write is marked with a number,
 * so that it can be found again wherever it went.
 */
import { RESPONSE_STREAMING_STORAGE_KEY } from "@/shared/live/responseStreaming";
import {
  type Field,
  fieldsOf,
  findField,
  findTouch,
  leaveWindow,
  touchesOf,
  windowOf,
} from "./hands";
import type { OpenPhone } from "./openPhone";
import type { Step } from "./steps";
import type { Truth } from "./truth";
import { PIN } from "./whim";
import { Wire } from "./wire";
import { COMPOSER, DISCARD, NOT_SENT, SEND, SIGN_IN } from "./words";

/** The app keeps a draft half a second after the last letter. */
const DRAFT_MS = 800;
const FINGER_MS = 60;

const SENTENCE = { name: "a.txt", type: "text/plain", bytes: new Uint8Array(3000) };

const markOf = (text: string) => /\bm\d+x\b/.exec(text)?.[0] ?? "";

export interface Sent {
  mark: string;
  text: string;
  chat: string;
  step: number;
  /** The phone had no room to keep the text. */
  isFull: boolean;
}

interface Draft {
  text: string;
  step: number;
  at: number;
}

export class Monkey {
  readonly wire: Wire;
  readonly sent: Sent[] = [];
  /** What was typed into which field, by its mark. */
  readonly typed = new Map<string, string>();
  /** What waits in the composers, by the name of the chat. */
  readonly drafts = new Map<string, Draft>();
  /** Sent once more by hand, in whichever order. */
  readonly retried = new Set<string>();
  /** Deleted by hand while it was waiting. */
  readonly deleted = new Set<string>();
  private held = "";
  /** What a child has written. */
  readonly childs = new Set<string>();
  /** When a chat was last emptied or taken away by another device. */
  readonly emptied = new Map<string, number>();
  step = 0;
  private marks = 0;
  private edits = 0;
  /** While a bot works, the composer doesn't name it. */
  private readonly names = new Map<string, string>();

  constructor(
    readonly phone: OpenPhone,
    readonly truth: Truth,
  ) {
    this.wire = new Wire(phone.network);
  }

  start() {
    // What was written in the last moment is not on the disk yet.
    for (const [chat, { at }] of this.drafts) {
      if (Date.now() - at < DRAFT_MS) this.drafts.delete(chat);
    }
    // Answers grow on the screen only where somebody has asked for it.
    this.phone.start({ kept: { [RESPONSE_STREAMING_STORAGE_KEY]: "on" } });
  }

  mark(kind: string): string {
    this.marks += 1;
    return `${kind}${this.marks}x`;
  }

  /** Says whether the step could be done. */
  async do(step: Step): Promise<boolean> {
    this.wire.step = this.step;
    const isDone = await this.perform(step);
    if (isDone) await this.phone.wait(FINGER_MS);
    return isDone;
  }

  private async perform(step: Step): Promise<boolean> {
    const { phone, truth } = this;
    const { device, network } = phone;
    switch (step.do) {
      case "press":
      case "press twice":
        return this.press(step);
      case "choose": {
        const choose = findTouch(device, step)?.actions.get(step.action);
        this.held = markOf(step.words);
        choose?.();
        return choose !== undefined;
      }
      case "type": {
        const field = findField(device, step);
        if (field) this.fill(field, step.text);
        return field !== undefined;
      }
      case "submit": {
        const field = findField(device, step);
        if (!field || field.isMultiline) return false;
        device.screen.send(field.input, "topSubmitEditing", { text: field.value });
        device.screen.send(field.input, "topEndEditing", { text: field.value });
        return true;
      }
      case "back":
        await this.back();
        return true;
      case "arrow":
        if (device.dialogs.open || windowOf(device)) return false;
        await phone.pressArrow();
        return true;
      case "away":
        await phone.leave();
        await phone.wait(step.ms);
        await phone.comeBack();
        return true;
      case "kill while away":
        await phone.leave();
        this.restart();
        return true;
      case "kill":
        this.restart();
        return true;
      case "network":
        network.state = step.state;
        phone.setSpeed(Number.POSITIVE_INFINITY);
        return true;
      case "slow":
        phone.setSpeed(step.bytes);
        return true;
      case "lose":
        this.wire.lose(step.count);
        return true;
      case "fault":
        await truth.setFaults([{ path: step.path, kind: step.kind, times: step.times }]);
        return true;
      case "wait":
        await phone.wait(step.ms);
        return true;
      case "minutes":
        await phone.passMinutes(step.count);
        return true;
      case "days":
        await phone.leave();
        phone.clock.ahead += step.count * 86_400_000;
        await phone.comeBack();
        return true;
      case "fly":
        await phone.leave();
        phone.clock.zone = step.zone;
        await phone.comeBack();
        return true;
      case "full":
        phone.memory.isFull = step.isFull;
        return true;
      case "link":
        await phone.open(this.linkTo(step.to));
        return true;
      case "notice":
        if (!truth.chat(step.chat)) return false;
        await phone.open(this.noticeOf(step.chat));
        return true;
      case "notification":
        if (!truth.chat(step.chat)) return false;
        device.notifications.tap(this.whereIs(step.chat));
        return true;
      case "share":
        await phone.shareInto(step.text);
        return true;
      case "file":
        if (!device.otherApps.isPickerOpen) return false;
        await phone.choose(SENTENCE);
        return true;
      case "say":
        if (!device.recognizer.isListening) return false;
        await phone.say(step.text);
        return true;
      case "size":
        phone.resize(step);
        return true;
      case "theme":
        phone.setTheme(step.scheme);
        return true;
      case "remake":
        phone.moveToOtherDisplay();
        return true;
      case "child":
        return this.handOver(step.name);
      case "elsewhere": {
        await truth.setFaults([]);
        const chat = truth.chat(step.chat);
        if (/clear|delete|archive/.test(step.deed) && chat) this.emptied.set(chat.id, this.step);
        return truth.act(step.deed, step.chat, step.text);
      }
    }
  }

  private async press(step: Extract<Step, { words: string }>): Promise<boolean> {
    const { device } = this.phone;
    const touch = findTouch(device, step);
    if (!touch) return false;
    if (SEND.test(touch.words)) this.noteSend();
    if (NOT_SENT.test(touch.words)) this.retried.add(markOf(touch.words));
    if (DISCARD.test(touch.words)) {
      const asked = Object.values(device.dialogs.open?.dialog ?? {}).join(" ");
      this.deleted.add(markOf(asked) || this.held);
    }
    touch.press();
    if (step.do !== "press twice") return true;
    // The app hears of each touch by itself, however quickly they follow.
    await this.phone.wait(this.step % 2 === 0 ? FINGER_MS / 2 : 0);
    // What is there no more can't be touched.
    const again = findTouch(device, step);
    if (again?.words === touch.words) again.press();
    return true;
  }

  private restart() {
    this.phone.checkErrors();
    this.phone.kill();
    this.start();
  }

  async back() {
    const { device } = this.phone;
    if (device.dialogs.open || !leaveWindow(device)) await this.phone.back();
  }

  get isChild() {
    return this.phone.top === "kids-child";
  }

  private async pressWhereIs(words: RegExp) {
    touchesOf(this.phone.device)
      .filter((touch) => words.test(touch.words))
      .at(-1)
      ?.press();
    await this.phone.wait(300);
  }

  /** Uses a code, as whoever is signed in here may be somebody else. */
  private async handOver(name: string): Promise<boolean> {
    const { phone, truth } = this;
    if (this.isChild || phone.network.state !== "up") return false;
    await truth.setFaults([]);
    const { profiles } = await truth.call("kids/summary");
    const child = profiles.find((each: { name: string }) => each.name === name);
    if (!child) return false;
    const { code } = await truth.call("kids/pairing/create", { profileId: child.id });
    await phone.open(`kids/pair?code=${code}`);
    await phone.wait(300);
    await this.pressWhereIs(/^Continuar$/);
    return true;
  }

  async leaveChild() {
    const pin = () => fieldsOf(this.phone.device).find(({ label }) => /PIN/.test(label));
    for (let tries = 0; tries < 5 && this.isChild; tries += 1) {
      if (!pin()) await this.pressWhereIs(/^Sou responsável$/);
      const field = pin();
      if (field) this.fill(field, PIN);
      await this.phone.wait(500);
    }
  }

  async signIn() {
    const { account } = this.phone;
    // So begins a phone that a child had.
    await this.pressWhereIs(/^Entrar com uma conta$/);
    for (let tries = 0; tries < 4 && this.phone.top === "sign-in"; tries += 1) {
      if (fieldsOf(this.phone.device).length !== 2) await this.pressWhereIs(SIGN_IN);
      const [email, password] = fieldsOf(this.phone.device);
      if (email) this.fill(email, account.email);
      if (password) this.fill(password, account.password);
      await this.phone.wait(100);
      await this.pressWhereIs(SIGN_IN);
      await this.phone.wait(1000);
    }
  }

  private fill({ input, label }: Field, text: string) {
    const { device, top } = this.phone;
    const end = text.length;
    this.edits += 1;
    device.screen.send(input, "topFocus");
    device.screen.send(input, "topChange", { text, eventCount: this.edits });
    device.screen.send(input, "topSelectionChange", { selection: { start: end, end } });
    const mark = /\b[a-z]\d+x\b/.exec(text)?.[0];
    if (COMPOSER.test(label) && /^(group-)?thread$/.test(top)) {
      // A lone "/" opens a menu, and goes with it.
      this.drafts.delete(this.openChat());
      if (mark) this.drafts.set(this.openChat(), { text, step: this.step, at: Date.now() });
    }
    if (this.isChild) this.childs.add(text).add(mark ?? text);
    if (mark) this.typed.set(mark, `${top} / ${label} at step ${this.step}`);
  }

  /** The text of the composer belongs to the chat whose name it shows. */
  private noteSend() {
    const { device, memory } = this.phone;
    const text = fieldsOf(device).find(({ label }) => COMPOSER.test(label))?.value ?? "";
    const chat = this.openChat();
    this.drafts.delete(chat);
    const mark = markOf(text);
    if (mark) this.sent.push({ mark, text, chat, step: this.step, isFull: memory.isFull });
  }

  openChat(): string {
    const { device } = this.phone;
    const screen = String(device.screen.open().at(-1)?.props.screenId);
    const composer = fieldsOf(device).find(({ label }) => COMPOSER.test(label));
    const name = composer && COMPOSER.exec(composer.label)?.slice(1).find(Boolean);
    if (name) this.names.set(screen, name);
    return name ?? this.names.get(screen) ?? "";
  }

  /** What the server pushes along. */
  private whereIs(name: string): Record<string, string> {
    const chat = this.truth.chat(name);
    return { name, ...(chat && { ...this.truth.targetOf(chat), spaceId: chat.spaceId }) };
  }

  /** The notice of a chat, as `Notices.kt` makes it. */
  private noticeOf(chat: string): string {
    const { name = "", ...where } = this.whereIs(chat);
    const page = where.groupId ? "group-thread" : "thread";
    return `tuvi://${page}?threadId=1&name=${encodeURIComponent(name)}&${new URLSearchParams(where)}`;
  }

  /** The path of a page, or of one "of" a chat. */
  linkTo(to: string): string {
    const [page = "", name] = to.split(" of ");
    if (!name) return to;
    const chat = this.truth.chat(name);
    if (!chat) return "thread?botId=gone";
    const where = new URLSearchParams({ ...this.truth.targetOf(chat), spaceId: chat.spaceId });
    if (chat.kind === "bot") return `${page}?${where}`;
    return `${page === "thread" ? "group-thread" : "group-settings"}?${where}`;
  }
}
