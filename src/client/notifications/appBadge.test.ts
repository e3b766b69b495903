import { notifications } from "@/platform/notifications";
import {
  appBadgeGeneration,
  clearAppBadge,
  forgetAppBadge,
  syncAppBadge,
  syncInboxAppBadge,
  unreadChatCount,
} from "./appBadge";

const chat = (unread: boolean) => ({ unread });
let sent: number[];
let isSet = true;

beforeEach(() => {
  sent = [];
  isSet = true;
  jest.spyOn(notifications, "setBadge").mockImplementation(async (count) => {
    sent.push(count);
    return isSet;
  });
  forgetAppBadge();
});

test("unread chats are counted over all spaces", () => {
  const spaces = [
    { bots: [chat(true), chat(false)], groups: [chat(true)] },
    { bots: [chat(true)], groups: [] },
  ];
  expect(unreadChatCount(spaces)).toBe(3);
});

test("a number is sent once, and again after it was forgotten or refused", async () => {
  await syncAppBadge(2);
  await syncAppBadge(2);
  forgetAppBadge();
  isSet = false;
  await syncAppBadge(2);
  await syncAppBadge(2);
  expect(sent).toEqual([2, 2, 2]);
});

test("an inbox from before a change of session counts no more", async () => {
  const before = appBadgeGeneration();
  await clearAppBadge();
  await syncInboxAppBadge(5, before);
  expect(sent).toEqual([0]);
});
