/** A phone with the app on it, which runs in Node until its process ends, and then once more. */
import { randomBytes } from "node:crypto";
import { setTimeout as wait } from "node:timers/promises";
import vm from "node:vm";
import type { Person as Account } from "../../server/dev/signUpPerson";
import { appCode, deviceScript, handledChanges, scriptOf } from "./build";
import type { Device, makeDevice } from "./device/device";
import type { Shared } from "./device/otherApps";
import {
  type Clock,
  type Code,
  INSTALLED,
  type Memory,
  newMemory,
  type Start,
  type World,
} from "./device/world";
import { Network } from "./network";
import { addressOf, Person } from "./person";
import { PhoneTime, type Timer } from "./time";

let scripts: { device: string; app: vm.Script } | undefined;
const loadScripts = () => {
  scripts ??= { device: deviceScript(), app: scriptOf(appCode()) };
  return scripts;
};

/** What the phone's engine has besides the language itself. */
const engineGlobals = () => ({
  atob,
  btoa,
  queueMicrotask,
  TextEncoder,
  // Bytes come and go, and the app asks whether they are of its own kind.
  ArrayBuffer,
  DataView,
  Float32Array,
  Float64Array,
  Int8Array,
  Int16Array,
  Int32Array,
  Uint8Array,
  Uint8ClampedArray,
  Uint16Array,
  Uint32Array,
  BigInt64Array,
  BigUint64Array,
  HermesInternal: { hasPromise: () => true, getRuntimeProperties: () => ({}) },
});

/** One life of the app's process. */
class Life implements World {
  isOver = false;
  private readonly exchanges = new Set<() => void>();

  constructor(
    readonly memory: Memory,
    private readonly network: Network,
    private readonly time: PhoneTime,
    readonly clock: Clock,
    readonly code: Code | undefined,
    readonly reload: () => void,
    private readonly logged: string[],
  ) {}

  later(run: () => void, delay: number): Timer | undefined {
    return this.isOver ? undefined : this.time.later(run, delay);
  }

  cancel(timer: Timer | undefined) {
    if (timer) this.time.cancel(timer);
  }

  randomBytes = (count: number) => new Uint8Array(randomBytes(count));

  request: World["request"] = (url, request) => {
    if (this.isOver) return { answer: new Promise(() => {}), stop() {} };
    const { answer, stop } = this.network.request(url, request);
    this.exchanges.add(stop);
    const received = async () => {
      const { body, ...head } = await this.whileAlive(answer);
      return { ...head, body: this.piecesOf(body) };
    };
    return { answer: received(), stop };
  };

  /** An app that has ended hears of nothing, not even that its requests have. */
  private whileAlive<Value>(promise: Promise<Value>): Promise<Value> {
    return new Promise((resolve, reject) => {
      promise.then(
        (value) => this.isOver || resolve(value),
        (error) => this.isOver || reject(error),
      );
    });
  }

  private async *piecesOf(body: AsyncIterable<Uint8Array>) {
    const pieces = body[Symbol.asyncIterator]();
    const next = () => this.whileAlive(pieces.next());
    for (let piece = await next(); !piece.done; piece = await next()) yield piece.value;
  }

  log = (text: string) => {
    this.logged.push(text);
    if (process.env.LOG) console.log(text);
  };

  isOnline = () => this.network.state === "up";

  end() {
    this.isOver = true;
    this.time.cancelAll();
    for (const stop of this.exchanges) stop();
  }
}

const textOf = new TextDecoder();

const QUICK_PACE = 150;
const STEP_MS = 10;

interface PhoneStart extends Start {
  isSignedIn?: boolean;
  /** What else the app has kept of an earlier time. */
  kept?: Record<string, string>;
  /** How much faster time passes on this phone. */
  pace?: number;
}

/** The system starts no other, whatever it has fetched. */
const isFitting = ({ runtimeVersion }: Code) => runtimeVersion === INSTALLED.runtimeVersion;

/** What the app has kept of the day when it was installed. */
const firstSecrets = (server: string, token: string) => ({
  "tuvi.api_base": server,
  "tuvi.uiLocale": "en",
  ...(token && { "tuvi.session_token": token }),
});

export class Phone extends Person {
  protected readonly time = new PhoneTime();
  readonly network = new Network(this.time);
  readonly clock: Clock = { ahead: 0 };
  /** How often the app's code has begun. */
  lives = 0;
  protected memory = newMemory();
  private life: Life | undefined;
  /** The window keeps the link that came last, and code that begins later opens it (`OpeningPackage`). */
  private lastLink: string | undefined;
  private readonly logged: string[] = [];
  /** Begins the app's code anew, in the window that it has. */
  reload = () => {};

  constructor(
    protected readonly server: string,
    readonly account: Account,
  ) {
    super();
  }

  /** Opens the app. What it has kept of an earlier start is still there. */
  start(given: PhoneStart = {}) {
    const { isSignedIn = true, kept = {}, pace = 1, ...start } = given;
    const { secrets } = this.memory;
    const first = firstSecrets(this.server, isSignedIn ? this.account.token : "");
    for (const [key, value] of Object.entries({ ...(secrets.size === 0 && first), ...kept })) {
      secrets.set(key, value);
    }
    this.lastLink = start.link;
    const reload = () => {
      this.kill();
      // Minutes may be passing quickly meanwhile.
      setImmediate(() => this.start({ ...start, pace: this.time.pace, link: this.lastLink }));
    };
    this.reload = reload;
    this.lives += 1;
    this.time.pace = pace;
    const code = this.memory.codes.findLast(isFitting);
    this.life = new Life(
      this.memory,
      this.network,
      this.time,
      this.shownClock,
      code,
      reload,
      this.logged,
    );
    const { device, app } = loadScripts();
    const engine = vm.createContext(engineGlobals());
    const module: { exports: { makeDevice?: typeof makeDevice } } = { exports: {} };
    const options = { parsingContext: engine, filename: "device.js" };
    vm.compileFunction(device, ["module"], options)(module);
    this.device = module.exports.makeDevice?.(this.life, start) as Device;
    (code?.script ? scriptOf(code.script) : app).runInContext(engine);
    this.checkErrors();
    this.device.showApp();
  }

  async openByIcon() {
    if (this.life?.isOver) this.start();
    else await this.comeBack();
  }

  /** Also starts the app. */
  override async open(link: string) {
    const address = addressOf(link);
    if (this.life?.isOver) return this.start({ link: address });
    this.lastLink = address;
    await super.open(address);
  }

  override async shareInto(...items: Shared[]) {
    if (!this.life?.isOver) return super.shareInto(...items);
    this.start({ link: addressOf("expo-sharing"), shared: items });
  }

  /** The phone's clock, which also shows the time that was made to pass quickly. */
  private get shownClock(): Clock {
    const { clock, time } = this;
    return Object.create(clock, { ahead: { get: () => clock.ahead + time.lead } });
  }

  /** Ten minutes pass in some seconds. */
  async passMinutes(count: number) {
    const end = this.time.passed + count * 60_000;
    const { pace } = this.time;
    this.time.pace = QUICK_PACE;
    while (this.time.passed < end) await this.wait(STEP_MS);
    this.time.pace = pace;
  }

  fillUp() {
    this.memory.isFull = true;
  }

  /** The user does this in Android's settings, or the phone for want of room. The app has ended. */
  emptyCache() {
    const { files } = this.memory;
    for (const path of files.keys()) if (path.startsWith("file:///data/cache/")) files.delete(path);
  }

  /** Android ends the process at this very moment. */
  kill() {
    this.memory = structuredClone(this.memory);
    this.life?.end();
  }

  /** Android runs the job that the app has asked for, and starts the app where it has ended. */
  async runSendJob() {
    await this.until("the app wants to send", () => this.device.notifications.hasSendJob);
    if (this.life?.isOver) this.start({ hasWindow: false });
    this.device.activity.runTask("TuviSend");
  }

  /** Also goes on when the app's process has ended. */
  override async wait(delay: number) {
    await wait(delay);
  }

  /** Files that the app or its libraries have kept. */
  files = () => [...this.memory.files.keys()];

  /** Where a text stands: in the storage, in the log, and in what was sent. */
  placesOf(text: string): string[] {
    const { secrets, files } = this.memory;
    const kept = Array.from(secrets, (entry) => entry.join(" "));
    const read = (bytes: Uint8Array) => new TextDecoder().decode(bytes);
    const written = Array.from(files, ([name, bytes]) => `${name} ${read(bytes)}`);
    const places = [...kept, ...written, ...this.logged, ...this.network.sent];
    const found = places.filter((place) => place.includes(text));
    return found.map((place) => place.split(/\s/, 2).join(" "));
  }

  get hasNewCode() {
    return this.memory.codes.length > 0;
  }

  /** All that can be read in the files that were kept. */
  keptTexts = () => [...this.memory.files.values()].map((bytes) => textOf.decode(bytes)).join("\n");

  /** Titles of the notices that the app's own module has posted. */
  get notices() {
    return this.device.notifications.own;
  }

  /** Taps a notice that the app's own module has posted, as `Notices.kt` makes it. */
  async tapNotice(chat: string, name = chat) {
    const [path, where] = (await this.account.chat(chat)).split("?");
    await this.open(`tuvi:/${path}?threadId=1&name=${encodeURIComponent(name)}&${where}`);
  }

  /** Taps a notification that the server has pushed. */
  async tapNotification(chat: string) {
    const where = new URL(await this.account.chat(chat), "tuvi://").searchParams;
    this.device.notifications.tap({ name: chat, ...Object.fromEntries(where) });
  }

  /** Android makes the screens anew, unless the app says that it can do without. */
  changeTextSize() {
    if (!handledChanges().includes("fontScale")) this.moveToOtherDisplay();
  }

  /** For a display of another density, Android always makes the screens anew. */
  moveToOtherDisplay() {
    this.device.activity.remake();
  }

  /** Without its screens, the process lives as long as the service of a call. */
  swipeAway() {
    const { notifications } = this.device;
    this.device.activity.setInFront(false);
    if (!notifications.isCallServiceRunning) return this.kill();
    notifications.onCallServiceEnd = () => this.kill();
    notifications.follower.emit("onAppRemoved");
  }

  end() {
    this.life?.end();
  }
}
