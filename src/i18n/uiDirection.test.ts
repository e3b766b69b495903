/** A phone in Arabic. It reads its settings when the app starts, as React Native does on Android. */
const mockPhone = { allowed: true, forced: false };
const mockRestart = jest.fn(async () => {});

jest.mock("react-native", () => ({
  I18nManager: {
    isRTL: mockPhone.forced || mockPhone.allowed,
    allowRTL: (allowed: boolean) => Object.assign(mockPhone, { allowed }),
    forceRTL: (forced: boolean) => Object.assign(mockPhone, { forced }),
  },
}));
jest.mock("@/platform/layoutDirection", () => jest.requireActual("../platform/layoutDirection"));
jest.mock("@/platform/updates", () => ({ updates: { reload: mockRestart } }));

test("a phone in Arabic starts the app anew once, and not again and again", async () => {
  for (const locale of ["pt-BR", "de", "de"]) {
    jest.isolateModules(() => require("./uiDirection").applyMobileUiDirection(locale));
    await Promise.resolve();
  }
  expect(mockRestart).toHaveBeenCalledTimes(1);
});
