// Makes the sounds of a call: `node scripts/sounds.mjs` writes them all anew, always the same.
import { mkdirSync, writeFileSync } from "node:fs";

const RATE = 12_000;
const FOLDER = "src/voice/sounds/files";

/** A struck or plucked tone: sines that fade, each with its pitch, loudness and seconds of fading. */
const tone = (parts) => (time) =>
  Math.min(1, time / 0.003) *
  parts.reduce(
    (sum, [pitch, loudness, fade]) =>
      sum + loudness * Math.sin(2 * Math.PI * pitch * time) * Math.exp(-time / fade),
    0,
  );

const wood = (pitch) =>
  tone([
    [pitch, 0.5, 0.035],
    [pitch * 2.71, 0.2, 0.012],
  ]);
const hollow = (pitch) =>
  tone([
    [pitch * 0.52, 0.5, 0.07],
    [pitch * 1.53, 0.14, 0.02],
  ]);
const warm = (pitch) =>
  tone([
    [pitch, 0.32, 0.22],
    [pitch * 2, 0.1, 0.12],
    [pitch * 3, 0.03, 0.06],
  ]);

/** `notes` are [seconds, sound, loudness]. */
function write(name, length, notes) {
  const count = Math.round(length * RATE);
  const file = Buffer.alloc(44 + count * 2);
  file.write("RIFF");
  file.writeUInt32LE(file.length - 8, 4);
  file.write("WAVEfmt ", 8);
  file.writeUInt32LE(16, 16);
  file.writeUInt16LE(1, 20);
  file.writeUInt16LE(1, 22);
  file.writeUInt32LE(RATE, 24);
  file.writeUInt32LE(RATE * 2, 28);
  file.writeUInt16LE(2, 32);
  file.writeUInt16LE(16, 34);
  file.write("data", 36);
  file.writeUInt32LE(count * 2, 40);
  for (let at = 0; at < count; at += 1) {
    const time = at / RATE;
    const sum = notes.reduce(
      (all, [start, sound, loudness]) => all + (time < start ? 0 : loudness * sound(time - start)),
      0,
    );
    const ending = Math.min(1, (length - time) / 0.02);
    file.writeInt16LE(Math.round(Math.max(-1, Math.min(1, sum * ending)) * 32_767), 44 + at * 2);
  }
  writeFileSync(`${FOLDER}/${name}.wav`, file);
}

/** Where in eight steps something is struck, and how high: a small figure for each pattern. */
const PATTERNS = [
  "0a 3b",
  "0b 4a",
  "0a 2a 5b",
  "0c 3a",
  "0b 2c 4b",
  "0a 5c",
  "0c 2b 3a",
  "0b 3b 5a",
];
PATTERNS.push("0a 1b 4c", "0c 4b 6a");
const PITCHES = { a: 700, b: 785, c: 930 };
const STEP = 0.09;

mkdirSync(FOLDER, { recursive: true });
write("warm-start", 0.7, [
  [0, warm(392), 1],
  [0.14, warm(587), 1],
]);
write("warm-end", 0.5, [
  [0, warm(523), 0.8],
  [0.1, warm(392), 0.8],
]);
for (const [name, strike] of Object.entries({ wood, hollow })) {
  for (const [at, pattern] of PATTERNS.entries()) {
    const notes = pattern.split(" ").map((note, number) => {
      return [Number(note[0]) * STEP, strike(PITCHES[note[1]]), number === 0 ? 0.55 : 0.4];
    });
    write(`wait-${name}-${String(at + 1).padStart(2, "0")}`, 8 * STEP, notes);
  }
}
