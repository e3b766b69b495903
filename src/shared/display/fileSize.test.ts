/*
 * Checks file sizes in words at the borders between units and for sizes that can't be shown.
 */
import { fileSizeParts, formatFileSize } from "./fileSize";

// 1,048,575 bytes round to 1024 KB and so move up to "1 MB"; TB has no larger unit.
test.each([
  [0, "0 B"],
  [1023.4, "1023 B"],
  [1023.5, "1024 B"],
  [1024, "1 KB"],
  [1536, "1.5 KB"],
  [1_048_575, "1 MB"],
  [10_485_760, "10 MB"],
  [1024 ** 5, "1024 TB"],
  [2 ** 53, "8192 TB"],
  [-1, ""],
  [Number.POSITIVE_INFINITY, ""],
  [undefined, ""],
])("%s bytes read %j", (bytes, text) => {
  expect(formatFileSize(bytes)).toBe(text);
});

test("the decimal sign follows the locale", () => {
  expect(fileSizeParts(1536, "de")).toEqual({ amount: "1,5", unit: "KB" });
});
