/**
 * Turns the mascot's drawings into the pictures that the app shows. A picture is decoded once for
 * all the rows of a list, where a drawing would be laid out anew in each.
 */
import { writeFileSync } from "node:fs";
import { chromium } from "@playwright/test";
import { HEAD, ICON, ICON_OUTLINE, POSES, picture, SPLASH } from "./drawings.mjs";

const folder = new URL("../../src/ui/brand/art/", import.meta.url);

const browser = await chromium.launch({
  executablePath: process.env.CHROMIUM ?? "/usr/bin/chromium",
});
const page = await browser.newPage();

async function render(file, drawing, size) {
  const type = `image/${file.split(".").at(-1)}`;
  const address = await page.evaluate(
    async ([svg, size, type]) => {
      const image = new Image(size, size);
      image.src = `data:image/svg+xml,${encodeURIComponent(svg)}`;
      await image.decode();
      const canvas = Object.assign(document.createElement("canvas"), { width: size, height: size });
      canvas.getContext("2d").drawImage(image, 0, 0, size, size);
      return canvas.toDataURL(type, 0.9);
    },
    [picture(drawing), size, type],
  );
  writeFileSync(new URL(file, folder), Buffer.from(address.split(",")[1], "base64"));
}

await render("head-small.webp", HEAD, 192);
for (const [name, drawing] of Object.entries(POSES)) await render(`${name}.webp`, drawing, 480);
await render("icon.png", ICON, 1024);
await render("icon-outline.png", ICON_OUTLINE, 1024);
await render("splash.png", SPLASH, 1024);
await browser.close();
