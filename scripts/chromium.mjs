// Where Chromium or Chrome is, unless CHROMIUM says so. Whatever starts a browser reads it there.
import { existsSync } from "node:fs";

const PLACES = [
  "/usr/bin/chromium",
  "/usr/bin/google-chrome",
  "/Applications/Google Chrome.app/Contents/MacOS/Google Chrome",
];
process.env.CHROMIUM ??= PLACES.find((place) => existsSync(place)) ?? PLACES[0];
