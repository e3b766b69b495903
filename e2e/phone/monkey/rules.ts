/** What any person would expect, whatever was done before. */
import type { Findings } from "./findings";
import { Freshness } from "./freshness";
import { fieldsOf, touchesOf, windowOf } from "./hands";
import type { Monkey } from "./monkey";
import { WINDOW } from "./openPhone";
import { SentRules } from "./sentRules";
import { type Step, wordsOf } from "./steps";
import { PIN } from "./whim";
import type { Write } from "./wire";
import { BUSY, CANCEL, DISCARD, HANG_UP, saying } from "./words";

/** What only a press may do. */
const WEIGHTY =
  /remove|delete|clear|archive|answer|create|pay|install|connect|revoke|reset|rotate|respond|decide|approve|set[A-Z]|update|sign-out|complete/;
/** The same once more changes nothing. */
const REPEATABLE = /set[A-Z]|update|complete|archive/;
/** What is sent when there is a network again. */
const BY_ITSELF = /^artifacts\/create$|sign-out$/;
/** Fields in which nobody minds to lose words. A half answer waits in the memory of the app. */
const REPLACEABLE = saying(
  "Search",
  "Search apps",
  "Search artifacts…",
  "Search bots",
  "Search skills",
  "Filter bots",
  "Section name",
  "Server",
  "Answer",
);
const QUIET_MS = 400;
const PATIENCE_MS = 15_000;
const REQUESTS_A_MINUTE = 45;
/** Times Back until the first screen. */
const WAY_HOME = 40;

export class Rules {
  private readonly sent: SentRules;
  private readonly freshness: Freshness;
  /** Texts in the fields before this step, by their marks, with the place of each. */
  private shownBefore = new Map<string, string>();
  private hasFaults = false;
  /** What time it was, and how many requests and changes there had been, before this step. */
  private passed = 0;
  private asked = 0;
  private written = 0;
  private wasWaiting = false;

  constructor(
    private readonly monkey: Monkey,
    private readonly findings: Findings,
  ) {
    this.sent = new SentRules(monkey, findings);
    this.freshness = new Freshness(monkey, findings);
  }

  private get phone() {
    return this.monkey.phone;
  }

  private report(rule: string, what: string) {
    this.findings.report(rule, what);
  }

  /** Of the whole screen, for a finding. */
  private get shown() {
    return `${this.phone.top}: ${this.phone.texts().join(" | ").slice(0, 300)}`;
  }

  afterStep(step: Step) {
    const { monkey, phone } = this;
    this.findings.follow(monkey.step, step, phone.top);
    this.checkErrors();
    if (step.do === "fault") this.hasFaults = true;
    const { network, time } = phone;
    const asked = network.requests.slice(this.asked);
    if (step.do === "minutes") this.checkRequests(asked, time.passed - this.passed, 2);
    this.passed = time.passed;
    this.asked = network.requests.length;
    this.checkFields(step);
    this.checkWrites(step);
    if (monkey.isChild) this.checkChild();
  }

  /** Some are let through, since what one comes from may go on for a while. */
  private checkRequests(asked: string[], duration: number, patience = 1) {
    const often = Math.round((asked.length * 60_000) / duration);
    if (often <= patience * REQUESTS_A_MINUTE) return;
    this.report("many requests", `${this.phone.top}: ${often} a minute: ${mostOf(asked)}`);
  }

  /** Nothing is decided, taken away or paid for but by a press. */
  private checkWrites(step: Step) {
    const { writes } = this.monkey.wire;
    const fresh = writes.slice(this.written).filter(({ procedure }) => WEIGHTY.test(procedure));
    this.written = writes.length;
    const plain = ({ procedure, input }: Write) =>
      `${procedure} ${input.replace(/"clientNonce":"[^"]*"/g, "")}`;
    const texts = fresh.filter(({ procedure }) => !REPEATABLE.test(procedure)).map(plain);
    const twice = texts.find((text, at) => texts.indexOf(text) < at);
    if (twice && step.do === "press twice") {
      this.report("done twice", `${twice.slice(0, 200)} by ${wordsOf(step)}`);
    }
    const { wasWaiting } = this;
    this.wasWaiting = this.phone.network.waiting > 0;
    // What a press has asked for may need another answer first.
    if (wasWaiting || /^(press|press twice|choose|submit|say|child)$/.test(step.do)) return;
    // A PIN leaves with its last digit.
    if (step.do === "type" && step.text === PIN) return;
    for (const { procedure } of fresh) {
      if (BY_ITSELF.test(procedure)) continue;
      this.report("write without a press", `${procedure} at ${wordsOf(step)}`);
    }
  }

  /** Nothing of the parent's. */
  private checkChild() {
    const { truth, childs, phone } = this.monkey;
    const names = truth.chats.map(({ name }) => name).filter((name) => name.length > 3);
    for (const text of phone.texts()) {
      const [mark] = /\b[mfse]\d+x\b/.exec(text) ?? [];
      const isNamed =
        !childs.has(text) && [...names, phone.account.email].some((name) => text.includes(name));
      if ((mark && !childs.has(mark)) || isNamed) {
        this.report("seen by a child", text.slice(0, 200));
      }
    }
  }

  private checkErrors() {
    const errors = this.phone.device.errors.splice(0);
    for (const error of errors) {
      const { stack, message } = (error ?? {}) as Error;
      this.report("uncaught error", String(stack ?? message ?? error).slice(0, 1500));
    }
    if (errors.length > 0 && this.phone.screens().length === 0) this.restart();
  }

  /** As Android does after a crash. */
  private restart() {
    this.phone.kill();
    this.monkey.start();
  }

  /** Whoever goes back from what they have written is asked, or finds it again. */
  private checkFields(step: Step) {
    const { device, top } = this.phone;
    if (device.dialogs.open) return;
    const before = this.shownBefore;
    // Whoever leaves a small dialog cancels it.
    const fields = /AlertDialog/.test(windowOf(device)?.name ?? "") ? [] : fieldsOf(device);
    this.shownBefore = new Map(
      fields.flatMap(({ label, value }) => {
        const mark = /\b[fm]\d+x\b/.exec(value)?.[0];
        return mark && !REPLACEABLE.test(label) ? [[mark, `${top} / ${label}`]] : [];
      }),
    );
    const pressed = step.do === "press" ? step.words : "";
    if (!/^(back|arrow|press|link|size|theme|remake|away)$/.test(step.do)) return;
    // On a full phone a draft is kept until the app ends.
    if (DISCARD.test(pressed) || CANCEL.test(pressed) || this.phone.memory.isFull) return;
    for (const [mark, place] of before) {
      if (this.shownBefore.has(mark) || this.isKept(mark)) continue;
      this.report(`text gone after ${step.do}`, `${place} ${pressed.slice(0, 60)}`);
    }
  }

  /** Whether a request, the phone's memory or a screen below the top one holds a text. */
  private isKept(mark: string): boolean {
    const { wire, phone } = this.monkey;
    return (
      wire.writes.some(({ input }) => input.includes(mark)) ||
      phone.filesWith(mark).length > 0 ||
      phone.device.screen.open().some((screen) => JSON.stringify(screen, onlyTexts).includes(mark))
    );
  }

  /** What holds when everything is as it should be: a network, and nothing left to do. */
  async atRest() {
    const { monkey, phone } = this;
    const { isFull } = phone.memory;
    await this.mendAll();
    await this.quiet();
    this.checkErrors();
    this.checkScreen();
    await this.freshness.checkPage();
    await this.checkIdle();
    if (monkey.isChild) await monkey.leaveChild();
    await this.goHome();
    if (/^(sign-in|kids-pair)$/.test(phone.top)) await this.signIn();
    this.checkErrors();
    await this.sent.checkSent();
    if (isFull) monkey.drafts.clear();
    await this.sent.checkDraft();
    await this.freshness.checkInbox();
    this.shownBefore.clear();
  }

  private async mendAll() {
    const { monkey, phone } = this;
    const wasOnline = phone.network.state === "up" && !this.hasFaults;
    this.hasFaults = false;
    await monkey.truth.setFaults([]);
    phone.network.state = "up";
    phone.setSpeed(Number.POSITIVE_INFINITY);
    monkey.wire.lose(0);
    phone.memory.isFull = false;
    await phone.comeBack();
    phone.resize(WINDOW);
    if (!wasOnline) await phone.passMinutes(2);
  }

  /** Waits until nothing changes any more. */
  private async quiet() {
    const { phone } = this;
    const { pace } = phone.time;
    phone.time.pace = 10;
    const end = Date.now() + PATIENCE_MS;
    let since = Date.now();
    let before = "";
    while (Date.now() < end && Date.now() - since < QUIET_MS) {
      await phone.wait(50);
      const texts = phone.texts();
      const now = texts.join("|");
      const isBusy = phone.network.waiting > 0 || texts.some((text) => BUSY.test(text));
      if (isBusy || now !== before) since = Date.now();
      before = now;
    }
    phone.time.pace = pace;
  }

  private checkScreen() {
    const { device } = this.phone;
    const texts = this.phone.texts();
    // What a question is about waits for its answer.
    const isBusy = !device.dialogs.open && texts.some((text) => BUSY.test(text));
    if (isBusy) this.report("endless", this.shown);
    if (texts.length === 0) this.report("empty screen", this.phone.screens().join(" > "));
    if (windowOf(device) && touchesOf(device).length === 0) {
      this.report("nothing to press", this.shown);
    }
  }

  private async checkIdle() {
    const { network, time } = this.phone;
    const before = { requests: network.requests.length, passed: time.passed };
    await this.phone.passMinutes(2);
    this.checkRequests(network.requests.slice(before.requests), time.passed - before.passed);
  }

  private async goHome() {
    const { monkey, phone } = this;
    const isHome = () =>
      phone.screens().length <= 1 && !phone.device.dialogs.open && !windowOf(phone.device);
    const press = async (words: RegExp) => {
      const touch = touchesOf(phone.device).find((each) => words.test(each.words));
      return touch !== undefined && monkey.do({ ...touch, do: "press" });
    };
    await press(HANG_UP);
    for (let tries = 0; tries < WAY_HOME && !isHome(); tries += 1) {
      if (!phone.device.dialogs.open || !(await press(DISCARD))) await monkey.back();
      await phone.wait(80);
    }
    await press(HANG_UP);
    if (isHome()) return;
    this.report("no way out", `${phone.screens().join(" > ")} ${this.shown}`);
    this.restart();
    await phone.wait(300);
  }

  /** The account is left behind, and found again. What stays on the phone is told to be read. */
  private async signIn() {
    const { monkey, phone } = this;
    const { files, secrets } = phone.memory;
    const left = [...files.keys()].filter((path) => !/composer-drafts|outbox/.test(path));
    this.report("left after signing out", [...secrets.keys(), ...left].join(", "));
    phone.kill();
    // The way to another server may have been chosen there.
    phone.memory.secrets.set("tuvi.api_base", phone.server);
    monkey.start();
    await this.quiet();
    await monkey.signIn();
    await this.quiet();
    if (/^(sign-in|kids-pair)$/.test(phone.top)) this.report("can't sign in", this.shown);
  }
}

/** Of a view, for `JSON.stringify`. */
const onlyTexts = (key: string, value: unknown) =>
  key === "" || /^(\d+|children|props|text)$/.test(key) ? value : undefined;

/** Which were asked for most often. */
function mostOf(asked: string[]): string {
  const times = new Map<string, number>();
  for (const path of asked) times.set(path, (times.get(path) ?? 0) + 1);
  const most = [...times].sort(([, a], [, b]) => b - a).slice(0, 4);
  return most.map(([path, count]) => `${path} ${count}`).join(", ");
}
