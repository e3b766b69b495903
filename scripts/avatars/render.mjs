/** Turns the animals' drawings into the pictures from which parents choose one for a child. */
import { writeFileSync } from "node:fs";
import { chromium } from "@playwright/test";
import { ANIMALS, picture } from "./animals.mjs";

const SIZE = 256;
const folder = new URL("../../src/kids/avatars/", import.meta.url);
const browser = await chromium.launch({
  executablePath: process.env.CHROMIUM ?? "/usr/bin/chromium",
});
const page = await browser.newPage();
for (const [name, drawing] of Object.entries(ANIMALS)) {
  const address = await page.evaluate(
    async ([svg, size]) => {
      const image = new Image(size, size);
      image.src = `data:image/svg+xml,${encodeURIComponent(svg)}`;
      await image.decode();
      const canvas = Object.assign(document.createElement("canvas"), { width: size, height: size });
      canvas.getContext("2d").drawImage(image, 0, 0, size, size);
      return canvas.toDataURL("image/webp", 0.9);
    },
    [picture(drawing), SIZE],
  );
  writeFileSync(new URL(`${name}.webp`, folder), Buffer.from(address.split(",")[1], "base64"));
}
await browser.close();
