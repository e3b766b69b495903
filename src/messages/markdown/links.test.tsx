import { render, screen } from "@testing-library/react-native";
import { lightTokens } from "@/ui/tokens/tokens";
import { ChatMarkdown } from "./ChatMarkdown";
import { LinkifiedText } from "./LinkifiedText";

const address = "Look at https://example.com";
const markdown = "Look at [example.com](https://example.com)";

// Android tells what a screen reader opens to the innermost text.
test.each([
  [
    "plain text",
    <LinkifiedText key="plain" color="black" linkColor="black" palette={lightTokens}>
      {address}
    </LinkifiedText>,
  ],
  [
    "Markdown",
    <ChatMarkdown key="markdown" palette={lightTokens} colorScheme="light">
      {markdown}
    </ChatMarkdown>,
  ],
])("a link in %s holds its words itself", (_, text) => {
  render(text);
  expect(screen.getByText(/^\W*example\.com\W*$/)).toBe(screen.getByRole("link"));
});
