import { closeUnterminatedFence } from "./closeUnterminatedFence";

test.each([
  ["an open one", "```ts\nlet a;", "\n```"],
  ["one that a shorter mark can't close", "````\n```", "\n````"],
  ["one that another mark can't close", "~~~\n```", "\n~~~"],
  ["one whose end would have words behind it", "```\n``` ts", "\n```"],
  ["none that is closed by a longer mark", "```\na\n  ````  ", ""],
  ["none in indented code", "    ```", ""],
])("closes %s", (_, text, added) => {
  expect(closeUnterminatedFence(text)).toBe(text + added);
});
