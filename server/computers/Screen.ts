/** What a computer shows, as a stream of pictures, and what hands do there. */
import type { BrowserContext, CDPSession, Page } from "@playwright/test";
import { z } from "zod";
import { createTaskQueue } from "@/shared/state/taskQueue";
import { browser } from "./browser";

export const SCREEN_SIZE = { width: 800, height: 600 };

const point = { x: z.number(), y: z.number() };

/** What somebody's hands do on the screen. */
export const HandSchema = z.discriminatedUnion("type", [
  z.object({ type: z.literal("move"), ...point }),
  z.object({ type: z.literal("down"), ...point, clicks: z.int().min(1).max(3) }),
  z.object({ type: z.literal("up"), ...point }),
  z.object({ type: z.literal("scroll"), ...point, right: z.number(), down: z.number() }),
  /** Names as browsers know them, such as "Control+a". */
  z.object({ type: z.literal("press"), key: z.string().max(60) }),
  z.object({ type: z.literal("text"), text: z.string().max(10_000) }),
]);
type Hand = z.infer<typeof HandSchema>;

/** What outlives a computer's sleep. */
export interface Workspace {
  url: string;
  state: Awaited<ReturnType<BrowserContext["storageState"]>>;
}

type Watcher = (picture: string) => void;

export class Screen {
  private readonly watchers = new Set<Watcher>();
  private picture: string | undefined;
  private readonly inOrder = createTaskQueue();

  private constructor(
    private readonly context: BrowserContext,
    readonly page: Page,
    private readonly camera: CDPSession,
  ) {
    camera.on("Page.screencastFrame", ({ data, sessionId }) => {
      this.picture = data;
      for (const watcher of this.watchers) watcher(data);
      camera.send("Page.screencastFrameAck", { sessionId }).catch(() => {});
    });
  }

  static async open(url: string, state?: Workspace["state"]): Promise<Screen> {
    const size = { viewport: SCREEN_SIZE };
    const context = await (await browser()).newContext({
      ...size,
      ...(state && { storageState: state }),
    });
    const page = await context.newPage();
    // There is one window. What wants another one opens here.
    context.on("page", async (other) => {
      await other.waitForURL(/^https?:/, { timeout: 5_000 }).catch(() => {});
      if (/^https?:/.test(other.url())) await page.goto(other.url()).catch(() => {});
      await other.close().catch(() => {});
    });
    // A page that is gone by now shows that it is.
    await page.goto(url).catch(() => {});
    return new Screen(context, page, await context.newCDPSession(page));
  }

  async save(): Promise<Workspace> {
    return { url: this.page.url(), state: await this.context.storageState() };
  }

  close = () => this.context.close().catch(() => {});

  /** Gives the function that ends it. Pictures are only taken while somebody watches. */
  watch(watcher: Watcher): () => void {
    if (this.picture) watcher(this.picture);
    if (this.watchers.size === 0) void this.film(true);
    this.watchers.add(watcher);
    return () => {
      this.watchers.delete(watcher);
      if (this.watchers.size === 0) void this.film(false);
    };
  }

  private film(isOn: boolean) {
    const look = { format: "jpeg", quality: 70 } as const;
    const sent = isOn
      ? this.camera.send("Page.startScreencast", look)
      : this.camera.send("Page.stopScreencast");
    return sent.catch(() => {});
  }

  /** What the page refuses, such as a key that it doesn't know, holds up nothing after it. */
  use = (hand: Hand) => this.inOrder(() => this.carryOut(hand).catch(() => {}));

  private async carryOut(hand: Hand): Promise<void> {
    const { mouse, keyboard } = this.page;
    if (hand.type === "press") return keyboard.press(hand.key);
    if (hand.type === "text") return keyboard.type(hand.text);
    await mouse.move(hand.x, hand.y);
    if (hand.type === "down") await mouse.down({ clickCount: hand.clicks });
    if (hand.type === "up") await mouse.up();
    if (hand.type === "scroll") await mouse.wheel(hand.right, hand.down);
  }
}
