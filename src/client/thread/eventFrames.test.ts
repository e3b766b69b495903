import { EventFrames, frameData } from "./eventFrames";

const bytes = new TextEncoder().encode(
  'data: {"a":\ndata: "é"}\n\n: a comment\n\n\ndata: [DONE]\n\ndata: 2\r\n\nevent: x\ndata: 3\n\ndata: cut',
);

function read(chunks: Uint8Array[], maxFrameBytes = 100) {
  const frames = new EventFrames(maxFrameBytes);
  const found: string[] = [];
  for (const chunk of chunks) frames.read(chunk, (frame) => found.push(frameData(frame) ?? ""));
  return found.filter(Boolean);
}

test("each event arrives once, wherever the network cuts the stream", () => {
  const events = ['{"a":"é"}', "2", "3"];
  for (let at = 0; at <= bytes.length; at += 1) {
    expect(read([bytes.subarray(0, at), bytes.subarray(at)])).toEqual(events);
  }
  expect(read([...bytes].map((byte) => Uint8Array.of(byte)))).toEqual(events);
});

test("a frame may be as long as the limit, and no longer", () => {
  const frame = new TextEncoder().encode("data: 1234\n\n");
  const halves = [frame.subarray(0, 7), frame.subarray(7)];
  expect(read(halves, frame.length)).toEqual(["1234"]);
  expect(() => read(halves, frame.length - 1)).toThrow(RangeError);
});
