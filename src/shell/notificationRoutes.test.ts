import {
  notificationOpenTarget,
  notificationOpenTargetFromLink,
  occurrenceKey,
} from "./notificationRoutes";

const bot = (params: object) => ({ pathname: "/thread", params });
const group = (params: object) => ({ pathname: "/group-thread", params });

test.each<[string, unknown, object | null]>([
  [
    "a group and a bot",
    { groupId: "g1", botId: "b1", threadId: " t1 " },
    group({ groupId: "g1", threadId: "t1" }),
  ],
  [
    "prefixed keys",
    { "tuvi.botId": "b1", "tuvi.name": "Nora" },
    bot({ botId: "b1", name: "Nora" }),
  ],
  ["a number beside the prefixed key", { botId: 5, "tuvi.botId": "b2" }, bot({ botId: "b2" })],
  ["a blank beside the prefixed key", { botId: " ", "tuvi.botId": "b2" }, null],
  ["no chat", { threadId: "t1", spaceId: "s1" }, null],
  ["a list", ["b1"], null],
])("a notification with %s", (_, data, target) => {
  expect(notificationOpenTarget(data)).toEqual(target);
});

test.each<[string, object | null]>([
  ["tuvi://thread?botId=b1&groupId=g1", bot({ botId: "b1" })],
  ["tuvi:///group-thread/?groupId=g1", group({ groupId: "g1" })],
  ["tuvi://vault?botId=b1", null],
  ["https://thread?botId=b1", null],
  ["thread?botId=b1", null],
])("the link %s", (link, target) => {
  expect(notificationOpenTargetFromLink(link)).toEqual(target);
});

test("each delivery of a notification counts", () => {
  expect(occurrenceKey({ id: "n1", data: { deliveryId: " d1 " } })).toBe("n1\0d1");
  expect(occurrenceKey({ id: "n1", data: ["d1"] })).toBe("n1");
});
