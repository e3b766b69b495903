import { activateUiLocale } from "@/i18n/activeLocale";
import { formatNativeVersionLabel, formatUpdateLabel, shortUpdateId } from "./appVersion";

beforeAll(() => activateUiLocale("en"));

test("a version tells what is known of it", () => {
  expect(formatNativeVersionLabel("2.4.1", "311")).toBe("2.4.1 (311)");
  expect(formatNativeVersionLabel(" 1.2.0 ", " ")).toBe("1.2.0");
  expect(formatNativeVersionLabel(null, undefined)).toBeUndefined();
});

test("an update has a short name", () => {
  expect(shortUpdateId("ABCD1234-56EF-7890")).toBe("abcd1234");
  expect(shortUpdateId("---------")).toBe("--------");
  const update = { id: "abcd1234", channel: "beta", createdAt: "2026-05-09" };
  expect(formatUpdateLabel(update)).toBe("beta abcd1234, 2026-05-09");
  expect(formatUpdateLabel({ id: "abcd1234" })).toBe("OTA abcd1234");
  expect(formatUpdateLabel(undefined)).toBe("Embedded");
});
