/**
 * Scrolling a chat after going back through its 5,000 messages, against the frames that the same
 * browser draws while nothing moves; and how many rows the list holds on to meanwhile.
 */
import type { CDPSession, Page } from "@playwright/test";
import { compare, DENSITY, report, withSlowPhone } from "./slowPhone";

/** 55 frames where there could be 60. */
const LIMIT = 1.09;
const MOST_ROWS = 80;
/** Two screens a second, in the screen's own dots. */
const SPEED = 1_800 * DENSITY;
const SECONDS = 3;

async function loadEverything(page: Page) {
  await page.getByRole("button", { name: "Load earlier messages" }).waitFor();
  await page.evaluate(async () => {
    const findButton = () =>
      [...document.querySelectorAll<HTMLElement>('[role="button"]')].find(
        ({ textContent }) => textContent === "Load earlier messages",
      );
    for (let button = findButton(); button; button = findButton()) {
      if (button.ariaDisabled !== "true") button.click();
      await new Promise(requestAnimationFrame);
    }
  });
}

/** The time that a frame takes, and the most rows, during some seconds. */
const watch = (page: Page) =>
  page.evaluate(
    ({ milliseconds }) =>
      new Promise<{ frameTime: number; rows: number }>((resolve) => {
        const isList = (element: Element) => getComputedStyle(element).overflowY === "auto";
        const list = document.elementsFromPoint(200, 400).find(isList);
        const start = performance.now();
        let frames = 0;
        let rows = 0;
        const next = () => {
          frames += 1;
          rows = Math.max(rows, list?.firstElementChild?.childElementCount ?? 0);
          const passed = performance.now() - start;
          if (passed < milliseconds) requestAnimationFrame(next);
          else resolve({ frameTime: passed / frames, rows });
        };
        requestAnimationFrame(next);
      }),
    { milliseconds: SECONDS * 1_000 },
  );

const scrollBack = (devtools: CDPSession) =>
  devtools.send("Input.synthesizeScrollGesture", {
    x: 200,
    y: 400,
    gestureSourceType: "mouse",
    yDistance: SPEED * SECONDS,
    speed: SPEED,
  });

void withSlowPhone(async ({ openPage, setSlow }) => {
  const { page, devtools } = await openPage();
  await setSlow(devtools, false);
  await page.goto("/");
  await page.getByRole("button", { name: /^Diary/ }).click();
  await loadEverything(page);
  await setSlow(devtools, true);

  let mostRows = 0;
  await compare("A frame while scrolling 5,000 messages, to one at rest", LIMIT, async () => {
    const atRest = await watch(page);
    const [moving] = await Promise.all([watch(page), scrollBack(devtools)]);
    mostRows = Math.max(mostRows, moving.rows);
    return { reference: atRest.frameTime, own: moving.frameTime };
  });
  report(`Rows mounted, to ${MOST_ROWS}`, mostRows / MOST_ROWS, 1);
});
