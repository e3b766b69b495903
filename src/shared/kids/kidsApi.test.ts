import { kidsErrorCode } from "./kidsApi";

test.each([
  ["the feature's own code", { code: "FORBIDDEN", data: { code: "pin_locked" } }, "pin_locked"],
  ["the failure's code", { code: "pairing_expired", data: {} }, "pairing_expired"],
  ["no code but a number", { code: "FORBIDDEN", data: { code: 42 } }, undefined],
  ["nothing", null, undefined],
  ["a text", "pin_locked", undefined],
])("reads from a failure %s", (_, error, code) => {
  expect(kidsErrorCode(error)).toBe(code);
});
