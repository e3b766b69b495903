import { messagingConnectOptions, messagingProviderLabel } from "./providers";

test.each([
  ["lark", undefined, "Feishu"],
  ["telegram-support", undefined, "Telegram (support)"],
  ["telegram-", undefined, "telegram-"],
  ["constructor", undefined, "constructor"],
  ["sendblue", undefined, "iMessage"],
  ["sendblue", "SMS", "SMS"],
  ["sendblue", "sms", "iMessage"],
  ["whatsapp", "SMS", "WhatsApp"],
])("%s with transport %s is called %s", (provider, transport, label) => {
  expect(messagingProviderLabel(provider, transport)).toBe(label);
});

test("Slack is installed where it can be, and linked elsewhere", () => {
  expect(messagingConnectOptions(["slack", "whatsapp", "slack"], true)).toEqual([
    { provider: "slack", method: "install" },
    { provider: "whatsapp", method: "link" },
  ]);
  expect(messagingConnectOptions(["slack"], false)).toEqual([
    { provider: "slack", method: "link" },
  ]);
});
