/**
 * Somebody who uses the phone. Whatever they do waits for what it needs, and fails with what is on the
 * screen. Words name a text or a label: all of it, or what a pattern finds in it.
 */
import type { Device } from "./device/device";
import type { LentFile } from "./device/files";
import type { Shared } from "./device/otherApps";
import type { View } from "./device/views";
import { hearingFaults } from "./hearing";

type Words = string | RegExp;

const STEP_MS = 20;
/** A finger needs a moment between two touches, and the app draws meanwhile. */
const FINGER_MS = 60;
/** Far more than anything takes, so that a busy machine fails nothing. */
const PATIENCE_MS = 30_000;

const isSaid = (words: Words, text: string) =>
  typeof words === "string" ? words === text : words.test(text);

/** Icons are letters of a font of their own. */
const isIcon = (text: string) => /^[\uE000-\uF8FF]$|^[\u{F0000}-\u{10FFFF}]$/u.test(text);

const isText = (value: unknown): value is string =>
  typeof value === "string" && value !== "" && !isIcon(value);

export const addressOf = (link: string) =>
  link.includes(":") ? link : `tuvi://${link.replace(/^\//, "")}`;

const textsOf = ({ props }: View) => [
  ...new Set([props.accessibilityLabel, props.text, props.placeholder].filter(isText)),
];

/** How the app hears of a press, by what the view has asked for. */
const PRESSES = {
  onClick: "topClick",
  onItemPressed: "topItemPressed",
  onButtonPressed: "topButtonPressed",
};

function pressOf(path: View[]): [View, string] | undefined {
  for (const view of path) {
    const found = Object.entries(PRESSES).find(([property]) => view.props[property]);
    if (found) return view.props.enabled === false ? undefined : [view, found[1]];
  }
  return undefined;
}

export class Person {
  protected device!: Device;

  /** All that can be read, from top to bottom. */
  texts(): string[] {
    const { dialogs, screen } = this.device;
    const written = screen.visible().flatMap(([view]) => (view ? textsOf(view) : []));
    return [...written, ...Object.values(dialogs.open?.dialog ?? {}).filter(isText)];
  }

  /** What is wrong on the screen for somebody who can't see it. */
  hearingFaults = () => hearingFaults(this.device.screen.visible());

  /** What a screen reader was told to say, beside what it reads. */
  get announced(): readonly string[] {
    return this.device.announced;
  }

  /** The routes of the screens that are open, the one that can be seen last. */
  screens(): string[] {
    const names = this.device.screen.open().map(({ props }) => String(props.screenId));
    return Array.from(names, (name) => name.replace(/-.{21}$/, ""));
  }

  isShown = (words: Words) => this.texts().some((text) => isSaid(words, text));

  sees(words: Words, patience?: number) {
    return this.until(`${words} is shown`, () => this.isShown(words), patience);
  }

  seesNo(words: Words, patience?: number) {
    return this.until(`${words} is gone`, () => !this.isShown(words), patience);
  }

  async press(words: Words) {
    const touch = await this.until(`${words} can be pressed`, () => this.touchOf(words));
    touch();
    await this.wait(FINGER_MS);
  }

  /** One of the actions that a screen reader offers beside a press. */
  async act(words: Words, actionName: string) {
    const isOffered = ({ props }: View) =>
      (props.accessibilityActions as { name: string }[] | undefined)?.some(
        ({ name }) => name === actionName,
      );
    const offering = () => this.find(words).flatMap((path) => path.filter(isOffered))[0];
    const view = await this.until(`${words} offers ${actionName}`, offering);
    this.device.screen.send(view, "topAccessibilityAction", { actionName });
    await this.wait(FINGER_MS);
  }

  async type(field: Words, text: string) {
    await this.write(field, text, 1);
  }

  /** Fills in a field as Android does with a password that it has kept. */
  async fillIn(field: Words, text: string) {
    await this.write(field, text, text.length);
  }

  /** With the key on the keyboard. */
  async submit(field: Words) {
    this.device.screen.send(await this.fieldOf(field), "topSubmitEditing");
    await this.wait(FINGER_MS);
  }

  private fieldOf(field: Words): Promise<View> {
    return this.until(`${field} can be filled in`, () =>
      this.find(field)
        .find(([view]) => view?.name === "AndroidTextInput")
        ?.at(0),
    );
  }

  private async write(field: Words, text: string, first: number) {
    const input = await this.fieldOf(field);
    const { screen } = this.device;
    screen.send(input, "topFocus");
    for (let end = first; end <= text.length; end += 1) {
      screen.send(input, "topChange", { text: text.slice(0, end), eventCount: end });
      screen.send(input, "topSelectionChange", { selection: { start: end, end } });
    }
    await this.wait(FINGER_MS);
  }

  /** Follows a link to this app, with or without "tuvi://". */
  async open(link: string) {
    this.device.activity.openLink(addressOf(link));
    await this.wait(FINGER_MS);
  }

  async back() {
    const { activity, dialogs } = this.device;
    if (dialogs.open) dialogs.leave();
    else activity.pressBack();
    await this.wait(FINGER_MS);
  }

  /** Android draws the header, and its arrow. */
  async pressArrow() {
    const { screen } = this.device;
    const shown = screen.open().at(-1);
    if (shown) screen.send(shown, "topHeaderBackButtonClicked");
    await this.wait(FINGER_MS);
  }

  async leave() {
    this.device.activity.setInFront(false);
    await this.wait(FINGER_MS);
  }

  async comeBack() {
    this.device.activity.setInFront(true);
    await this.wait(FINGER_MS);
  }

  /** Shares texts, addresses and files from another app with this one. */
  async shareInto(...items: Shared[]) {
    this.device.otherApps.share(items);
    await this.open("expo-sharing");
  }

  /** Chooses in the window of the system that the app has opened for it. */
  async choose(...files: LentFile[]) {
    const { otherApps } = this.device;
    await this.until("the files of the phone are shown", () => otherApps.isPickerOpen);
    otherApps.choose(files);
    await this.wait(FINGER_MS);
  }

  /** Attaches documents in the chat that is open. */
  async attach(...files: LentFile[]) {
    await this.press("Attach file");
    await this.press("File");
    await this.choose(...files);
    for (const { name } of files) await this.sees(`Remove ${name}`);
  }

  /** Gives the address of the page that the app has just opened in the browser. */
  async browses() {
    const { otherApps } = this.device;
    const page = await this.until("a page is open in the browser", () => otherApps.page);
    otherApps.page = undefined;
    return page;
  }

  /** Says something as soon as the phone listens. */
  async say(text: string) {
    const { recognizer } = this.device;
    await this.until("the phone listens", () => recognizer.isListening);
    recognizer.hear(text.split(" ")[0] ?? "", false);
    recognizer.hear(text, true);
  }

  /** Somebody else calls the phone, or has hung up. */
  async ring(isRinging: boolean) {
    this.device.speaker.ring(isRinging);
    await this.wait(FINGER_MS);
  }

  get isHeard() {
    return this.device.recognizer.isListening;
  }

  /** Whether a call has the headset to itself, and music waits. */
  get hasCallLine() {
    return this.device.speaker.hasLine;
  }

  /** Whether the list of recent apps shows what is on the screen. */
  get isPictured() {
    return this.device.activity.isPictured;
  }

  /** All that the phone has said aloud. */
  get spoken() {
    return this.device.speaker.spoken.map(({ text }) => text);
  }

  /** Gives what the phone says aloud, and in which language. */
  hears(words: Words) {
    const find = () => this.device.speaker.spoken.find(({ text }) => isSaid(words, text));
    return this.until(`the phone says ${words}`, find);
  }

  /** For what leaves no trace on the screen. */
  wait(delay: number): Promise<void> {
    return this.device.wait(delay);
  }

  /** Waits until there is something. */
  async until<Found>(
    what: string,
    find: () => Found | undefined | false,
    patience = PATIENCE_MS,
  ): Promise<Found> {
    const end = Date.now() + patience;
    while (Date.now() <= end) {
      this.checkErrors();
      const found = find();
      if (found) return found;
      await this.wait(STEP_MS);
    }
    throw new Error(`Waited until ${what}. The screen shows:\n${this.texts().join(" | ")}`);
  }

  /** Fails with the first error that nobody in the app has caught. */
  checkErrors() {
    const [error] = this.device.errors;
    if (error) throw error;
  }

  /** What lies on top comes first. */
  private find(words: Words): View[][] {
    const isNamed = ([view]: View[]) =>
      view !== undefined && textsOf(view).some((text) => isSaid(words, text));
    return this.device.screen.visible().filter(isNamed).reverse();
  }

  private touchOf(words: Words): (() => void) | undefined {
    const { dialogs, screen } = this.device;
    if (dialogs.open) {
      const at = dialogs.buttons.findIndex((text) => text !== undefined && isSaid(words, text));
      return at < 0 ? undefined : () => dialogs.press(at);
    }
    for (const path of this.find(words)) {
      const press = pressOf(path);
      if (press) return () => screen.send(...press);
    }
    return undefined;
  }
}
