/*
 * Compares whole frames in hex: one byte of type, four of length with the highest first, then the
 * payload. For "ls" these are 00, 00000002 and 6c73.
 */
import { encodeTerminalInput, encodeTerminalResize } from "./terminalFrames";

test.each([
  ["letters", encodeTerminalInput("ls"), "00000000026c73"],
  ["a letter of two bytes", encodeTerminalInput("é"), "0000000002c3a9"],
  ["nothing", encodeTerminalInput(""), "0000000000"],
  ["a size", encodeTerminalResize(79.5, 24), "010000000400500018"],
  ["a size out of range", encodeTerminalResize(5000, -3), "010000000403e80001"],
  ["no size", encodeTerminalResize(Number.NaN, 0), "010000000400010001"],
])("a frame with %s", (_, frame, bytes) => {
  expect(Buffer.from(frame).toString("hex")).toBe(bytes);
});
