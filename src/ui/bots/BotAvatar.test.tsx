import { render } from "@testing-library/react-native";
import { organicAvatarPath } from "@/shared/bots/avatarOutline";
import { BotAvatar } from "./BotAvatar";
import { BotAvatarStack } from "./BotAvatarStack";

const PICTURE = "data:image/png;base64,AAAA";
const drawn = (element: React.ReactElement) => JSON.stringify(render(element).toJSON());

test.each([
  ["its picture, whatever else was chosen", PICTURE, "tuvi", PICTURE],
  ["the mascot on its colour", "#F97316", "tuvi", "#F97316"],
  ["its own outline", "#F97316::shape_2", "organic", organicAvatarPath(98)],
] as const)("a bot shows %s", (_, color, avatarSet, expected) => {
  const avatar = drawn(<BotAvatar color={color} avatarSet={avatarSet} identity="b" />);
  expect(avatar).toContain(expected);
});

test("faces in a stack overlap, and share a given width", () => {
  const members = ["a", "b", "c"].map((botId) => ({ botId, color: "#F97316" }));
  expect(drawn(<BotAvatarStack members={members} size={30} width={44} max={2} />)).toContain(
    '"marginStart":-16',
  );
});
