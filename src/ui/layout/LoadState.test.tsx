/*
 * Checks where a failed load shows and that its button calls `reload` once. With nothing else on
 * the page the failure stands in place; otherwise it goes through `PageMessages` to the lower
 * edge.
 */
import { fireEvent, render, screen } from "@testing-library/react-native";
import { Text } from "react-native";
import { SafeAreaInsetsContext } from "react-native-safe-area-context";
import { LoadState } from "./LoadState";
import { PageMessages } from "./PageMessages";

test.each([
  ["in an empty page", {}, 0],
  ["below a page that shows other things", { inline: true }, 1],
  ["below a page that shows what it held", { data: "held" }, 1],
])("%s stands why it could not be read, with another try", (_, props, place) => {
  const reload = jest.fn(async () => {});
  render(
    <SafeAreaInsetsContext value={{ top: 0, bottom: 0, left: 0, right: 0 }}>
      <PageMessages>
        <LoadState {...props} error="Could not reach the server" reload={reload} />
        <Text>End of the page</Text>
      </PageMessages>
    </SafeAreaInsetsContext>,
  );
  // Texts come in the order they are drawn, so 0 is in place before the closing text, and 1 is
  // after it, at the edge.
  const texts = screen.getAllByText(/^(Could not|End of)/).map(({ props }) => props.children);
  expect(texts.indexOf("Could not reach the server")).toBe(place);
  fireEvent.press(screen.getByRole("button"));
  expect(reload).toHaveBeenCalledTimes(1);
});
