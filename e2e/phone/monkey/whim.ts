/** What the random user does next. */
import type { Chance } from "./chance";
import { type Field, fieldsOf, type Touch, touchesOf } from "./hands";
import type { Monkey } from "./monkey";
import { WINDOW } from "./openPhone";
import type { Step } from "./steps";
import type { Deed } from "./truth";
import { COMPOSER, NEVER, NOT_SENT, SEND } from "./words";

export const PIN = "246810";

const BOT_WORDS =
  `ask question approve secret login choose fail steps helper file picture markdown long
  diagram connect call forever colleague routine webhook prompt`.split(/\s+/);

const ODD = [
  " ",
  "\n",
  "null",
  "0",
  "<b>bold</b> & \"quoted\" 'text' %s %20 {name} $1 $&",
  "👩‍👩‍👧‍👦🏳️‍🌈",
  "مرحبا بالعالم",
  "\u202Eabc",
  "/",
  "@",
  "@Nora ",
  "../../etc",
  "```",
  "| a | b |\n|---|---|\n| 1 | 2 |",
  "https://example.com/a?b=c#d",
  `${"long ".repeat(3000)}end`,
  "x".repeat(5000),
];

const LINKS =
  `account about ai-data-sharing approvals archived-bots change-password feedback integrations
  kids kids-add language legal-notices messaging models model-connection sessions skills skill support
  vault voice wallet new-group new-space search artifacts nowhere sign-in thread?botId=gone`.split(
    /\s+/,
  );

const OF_A_BOT = "thread artifacts bot-model bot-profile bot-settings routines".split(" ");

const FAULTS = [
  { type: "status", status: 500 },
  { type: "status", status: 503 },
  { type: "status", status: 429 },
  { type: "status", status: 404 },
  { type: "refuse" },
  { type: "delay", ms: 1500 },
  { type: "drop", afterBytes: 200 },
  { type: "answer", body: "<html>Welcome to the hotel</html>" },
  { type: "lose-answer" },
];

const FAULTY = ["/rpc/", "/rpc/threads", "/rpc/bots", "/rpc/spaces", "/rpc/artifacts", "/rpc/me"];

const SIZES = [WINDOW, { width: 914, height: 411 }, { width: 1280, height: 800 }];

const DEEDS: [number, Deed][] = [
  [3, "write"],
  [2, "rename"],
  [1, "archive"],
  [2, "restore"],
  [1, "clear"],
  [0.5, "delete"],
  [1, "read"],
  [1, "unread"],
];

export class Whim {
  /** How often everything is pressed twice. */
  trembling = 0.08;
  private readonly pressed = new Map<string, number>();

  constructor(
    private readonly monkey: Monkey,
    private readonly chance: Chance,
  ) {}

  private get phone() {
    return this.monkey.phone;
  }

  next(): Step {
    const { chance } = this;
    const { device, memory } = this.phone;
    const touches = touchesOf(device).filter(
      ({ words, isDisabled }) => !isDisabled && !NEVER.test(words),
    );
    const fields = fieldsOf(device);
    const choices = touches.filter(({ actions }) => actions.size > 0);
    const send = touches.find(({ words }) => SEND.test(words));
    return chance.weighed<() => Step>([
      [touches.length > 0 ? 50 : 0, () => this.pressOne(touches)],
      [choices.length > 0 ? 5 : 0, () => this.chooseOne(choices)],
      [fields.length > 0 ? 16 : 0, () => this.typeOne(fields)],
      [fields.length > 0 ? 2 : 0, () => this.submitOne(fields)],
      [send ? 16 : 0, () => this.press(send as Touch)],
      [9, () => ({ do: "back" })],
      [2, () => ({ do: "arrow" })],
      [2, () => ({ do: "away", ms: chance.one([0, 100, 1000]) })],
      [1.5, () => ({ do: "kill" })],
      [1, () => ({ do: "kill while away" })],
      [3, () => this.changeNetwork()],
      [1.5, () => ({ do: "lose", count: 1 + chance.below(2) })],
      [2, () => this.breakServer(FAULTY, [1, 2, 10, 1000])],
      [4, () => ({ do: "wait", ms: chance.one([100, 500, 1500]) })],
      [0.5, () => ({ do: "minutes", count: chance.one([1, 10, 60]) })],
      [3, () => ({ do: "link", to: this.someLink() })],
      [1.5, () => ({ do: "notice", chat: this.someChat() })],
      [1, () => ({ do: "notification", chat: this.someChat() })],
      [1, () => ({ do: "share", text: `${this.monkey.mark("s")} shared` })],
      [device.otherApps.isPickerOpen ? 20 : 0, () => ({ do: "file" })],
      [device.recognizer.isListening ? 10 : 0, () => ({ do: "say", text: "Tell me a story" })],
      [0.7, () => ({ do: "size", ...chance.one(SIZES), fontScale: chance.one([1, 1, 1.3, 2]) })],
      [0.5, () => ({ do: "theme", scheme: chance.one(["light", "dark"]) })],
      [0.5, () => ({ do: "remake" })],
      [3, () => this.elsewhere()],
      [0.4, () => ({ do: "days", count: chance.one([1, 3, 30]) })],
      [0.3, () => ({ do: "fly", zone: chance.one(["Asia/Tokyo", "America/Sao_Paulo", "UTC"]) })],
      [0.4, () => ({ do: "full", isFull: !memory.isFull })],
      [0.6, () => ({ do: "child", name: chance.one(["Lia", "Davi"]) })],
    ])();
  }

  /** What somebody does who writes and writes, in a few chats, whatever goes wrong meanwhile. */
  nextOfWriter(): Step {
    const { chance, monkey } = this;
    const { device, memory, top } = this.phone;
    if (device.dialogs.open) return this.pressOne(touchesOf(device));
    const isInChat = /^(group-)?thread$/.test(top);
    if (!isInChat || chance.next() < 0.08) {
      const chats = ["Nora", "Otto", "Launch"].flatMap((name) => monkey.truth.chat(name) ?? []);
      return { do: "notice", chat: chance.one(chats).name };
    }
    const touches = touchesOf(device).filter(({ isDisabled }) => !isDisabled);
    const send = touches.find(({ words }) => SEND.test(words));
    const unsent = touches.filter(({ words }) => NOT_SENT.test(words));
    const field = fieldsOf(device).find(({ label }) => COMPOSER.test(label))?.label;
    const word = () => chance.one(["hello", "hello", "hello", "file", "ask", "long", "fail"]);
    const text = () => `${monkey.mark("m")} ${word()}`;
    const threads = ["/rpc/threads", "/rpc/threads/send", "/rpc/threads/get", "/rpc/"];
    return chance.weighed<() => Step>([
      [field && !send ? 40 : 3, () => ({ do: "type", field: field ?? "", nth: 0, text: text() })],
      [send ? 40 : 0, () => this.press(send as Touch)],
      [unsent.length > 0 ? 8 : 0, () => this.pressOne(unsent)],
      [8, () => this.changeNetwork()],
      [5, () => ({ do: "lose", count: 1 + chance.below(3) })],
      [5, () => this.breakServer(threads, [1, 2, 5])],
      [4, () => ({ do: "kill" })],
      [2, () => ({ do: "kill while away" })],
      [3, () => ({ do: "away", ms: chance.one([0, 200]) })],
      [1, () => ({ do: "remake" })],
      [1, () => ({ do: "full", isFull: !memory.isFull })],
      [2, () => ({ do: "wait", ms: chance.one([100, 1000]) })],
      [1, () => ({ do: "minutes", count: 1 })],
      [
        3,
        () => ({ do: "elsewhere", deed: "write", chat: monkey.openChat(), text: monkey.mark("e") }),
      ],
    ])();
  }

  /** What was pressed often is pressed less. */
  private pressOne(touches: Touch[]): Step {
    const key = ({ words }: Touch) => `${this.phone.top} ${words.replace(/\d+/g, "")}`;
    const times = (touch: Touch) => this.pressed.get(key(touch)) ?? 0;
    const touch = this.chance.weighed(
      touches.map((each) => [1 / (1 + times(each)), each] as const),
    );
    this.pressed.set(key(touch), times(touch) + 1);
    return this.press(touch);
  }

  private press({ words, nth }: Touch): Step {
    const isTwice = this.chance.next() < this.trembling;
    return { do: isTwice ? "press twice" : "press", words, nth };
  }

  private chooseOne(touches: Touch[]): Step {
    const { words, nth, actions } = this.chance.one(touches);
    return { do: "choose", words, nth, action: this.chance.one([...actions.keys()]) };
  }

  private typeOne(fields: Field[]): Step {
    const { label, nth, isSecret } = this.chance.one(fields);
    return { do: "type", field: label, nth, text: this.textFor(label, isSecret) };
  }

  private textFor(label: string, isSecret: boolean): string {
    const { chance, monkey } = this;
    const { email, password } = monkey.phone.account;
    if (/PIN/i.test(label)) return PIN;
    if (/password|senha/i.test(label)) return password;
    if (/e-?mail/i.test(label)) return email;
    if (isSecret) return "tuvi-model-key";
    const isMessage = COMPOSER.test(label);
    const mark = monkey.mark(isMessage ? "m" : "f");
    return chance.weighed<() => string>([
      [5, () => `${mark} Garden`],
      [isMessage ? 5 : 0, () => `${mark} ${chance.one(BOT_WORDS)}`],
      [1.5, () => `${mark} ${chance.one(ODD)}`],
      [0.7, () => chance.one(ODD)],
      [0.7, () => ""],
    ])();
  }

  private submitOne(fields: Field[]): Step {
    const { label, nth } = this.chance.one(fields);
    return { do: "submit", field: label, nth };
  }

  private changeNetwork(): Step {
    if (this.phone.network.state !== "up") return { do: "network", state: "up" };
    const state = this.chance.one(["down", "silent", "deaf", "slow"] as const);
    return state === "slow" ? { do: "slow", bytes: 2000 } : { do: "network", state };
  }

  private breakServer(paths: string[], times: number[]): Step {
    const { chance } = this;
    return {
      do: "fault",
      path: chance.one(paths),
      kind: chance.one(FAULTS),
      times: chance.one(times),
    };
  }

  private someChat(): string {
    const { chats } = this.monkey.truth;
    return chats.length > 0 ? this.chance.one(chats).name : "";
  }

  private someLink(): string {
    const { chance } = this;
    if (chance.next() < 0.6) return chance.one(LINKS);
    return `${chance.one(OF_A_BOT)} of ${this.someChat()}`;
  }

  private elsewhere(): Step {
    const deed = this.chance.weighed(DEEDS);
    return { do: "elsewhere", deed, chat: this.someChat(), text: this.monkey.mark("e") };
  }
}
