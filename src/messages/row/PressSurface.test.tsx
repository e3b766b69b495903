import { render, screen, userEvent } from "@testing-library/react-native";
import { memo, useContext } from "react";
import { dialogs } from "@/platform/dialogs";
import { lightTokens } from "@/ui/tokens/tokens";
import { LongPressContext } from "../markdown/contexts";
import { LinkifiedText } from "../markdown/LinkifiedText";
import { PressSurface } from "./PressSurface";

const ADDRESS = "https://example.com";

test("a long press on a link opens the menu of its message, and not the link", async () => {
  jest.useFakeTimers();
  const ask = jest.spyOn(dialogs, "alert").mockReturnValue(undefined);
  const openMenu = jest.fn();
  render(
    <PressSurface width={undefined} onLongPress={openMenu} onDoubleTap={undefined}>
      <LinkifiedText color="black" linkColor="black" palette={lightTokens}>
        {ADDRESS}
      </LinkifiedText>
    </PressSurface>,
  );
  const user = userEvent.setup();
  await user.longPress(screen.getByRole("link"));
  expect(openMenu).toHaveBeenCalledTimes(1);
  expect(ask).not.toHaveBeenCalled();
  await user.press(screen.getByRole("link"));
  expect(ask).toHaveBeenCalledTimes(1);
});

test("a message that grows has a new menu each time, and draws no link again for it", () => {
  const seen: unknown[] = [];
  const Link = memo(function Link() {
    seen.push(useContext(LongPressContext));
    return null;
  });
  const openMenu = jest.fn();
  const surface = (onLongPress: () => void) => (
    <PressSurface width={undefined} onLongPress={onLongPress} onDoubleTap={undefined}>
      <Link />
    </PressSurface>
  );
  const { rerender } = render(surface(() => {}));
  rerender(surface(openMenu));
  expect(seen).toHaveLength(1);
  (seen[0] as () => void)();
  expect(openMenu).toHaveBeenCalled();
});
