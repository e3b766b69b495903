/** What a client sends to a remote terminal: a type, the payload's length, the payload. */

export const TERMINAL_INPUT = 0;
export const TERMINAL_RESIZE = 1;

export function encodeTerminalFrame(type: number, payload: Uint8Array): Uint8Array {
  const frame = new Uint8Array(5 + payload.length);
  const view = new DataView(frame.buffer);
  view.setUint8(0, type);
  view.setUint32(1, payload.length);
  frame.set(payload, 5);
  return frame;
}

export const encodeTerminalInput = (text: string): Uint8Array =>
  encodeTerminalFrame(TERMINAL_INPUT, new TextEncoder().encode(text));

const inRange = (size: number) => Math.min(1000, Math.max(1, Math.round(size) || 1));

/** The terminal's size in character cells, in the order in which its reader expects it. */
export function encodeTerminalResize(first: number, second: number): Uint8Array {
  const payload = new DataView(new ArrayBuffer(4));
  payload.setUint16(0, inRange(first));
  payload.setUint16(2, inRange(second));
  return encodeTerminalFrame(TERMINAL_RESIZE, new Uint8Array(payload.buffer));
}
