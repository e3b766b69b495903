import { messagingProviderLabel } from "./providers";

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
