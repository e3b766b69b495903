import type { Device } from "../device/device";
import type { Memory } from "../device/world";
import { Phone } from "../phone";
import type { PhoneTime } from "../time";

const PIXELS = 2.625;

export const WINDOW = { width: 411, height: 914, fontScale: 1 };

/** Hides nothing: the random user presses whatever is there, and the rules look into its memory. */
export class OpenPhone extends Phone {
  declare device: Device;
  declare memory: Memory;
  declare readonly server: string;
  declare readonly time: PhoneTime;

  /** The route of the screen on top. */
  get top() {
    return this.screens().at(-1) ?? "";
  }

  /** Android draws the titles of most pages. */
  get titles(): string[] {
    return this.device.screen.visible().flatMap(([view]) => {
      const title = view?.props.title;
      return typeof title === "string" ? title : [];
    });
  }

  /** In bytes a second. */
  setSpeed(speed: number) {
    this.network.up.speed = speed;
    this.network.down.speed = speed * 4;
  }

  /** Turned, folded open, or with larger text. */
  resize({ width, height, fontScale }: typeof WINDOW) {
    const pixels = {
      width: width * PIXELS,
      height: height * PIXELS,
      scale: PIXELS,
      fontScale,
      densityDpi: 420,
    };
    this.device.activity.tell("didUpdateDimensions", {
      windowPhysicalPixels: pixels,
      screenPhysicalPixels: pixels,
    });
  }

  setTheme(colorScheme: "light" | "dark") {
    this.device.activity.tell("appearanceChanged", { colorScheme });
  }

  /** Another phone of the same person, on which the app has just been started. */
  newTwin(): OpenPhone {
    const twin = new OpenPhone(this.server, this.account);
    twin.clock.ahead = this.clock.ahead + this.time.lead;
    if (this.clock.zone) twin.clock.zone = this.clock.zone;
    twin.start({ kept: Object.fromEntries(this.memory.secrets) });
    return twin;
  }

  /** Where in the files of the app a text stands. */
  filesWith = (text: string) =>
    [...this.memory.files].flatMap(([path, bytes]) =>
      Buffer.from(bytes).includes(text) ? path : [],
    );
}
