import { render, screen, userEvent } from "@testing-library/react-native";
import { dialogs } from "@/platform/dialogs";
import { lightTokens } from "@/ui/tokens/tokens";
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
