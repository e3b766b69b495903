import { act, fireEvent, render, screen } from "@testing-library/react";
import type { ReactNode } from "react";
import { dialogs } from "@/platform/dialogs";
import { links } from "@/platform/links";
import { MarkdownLinkPromptProvider } from "../links/linkPrompt";
import { ChatMarkdown } from "./ChatMarkdown";
import { LinkFaviconsContext } from "./contexts";

beforeEach(() => {
  jest.spyOn(links, "open").mockResolvedValue();
  jest.spyOn(dialogs, "alert").mockReturnValue();
});
afterEach(() => jest.restoreAllMocks());

test("a reply that grows draws only its last blocks again", () => {
  const renderMention = jest.fn((_id: string, name: string): ReactNode => name);
  const text = "Ask [Ana](tuvi-mention:a).\n\nThen **wait**.\n\nOr ";
  const markdown = (more: string) => (
    <ChatMarkdown streaming renderMention={renderMention}>
      {text + more}
    </ChatMarkdown>
  );
  const { rerender, container } = render(markdown(""));
  const first = screen.getByText("Ana", { exact: false });
  renderMention.mockClear();
  rerender(markdown("**go"));
  expect(container.textContent).toContain("Or go");
  expect(renderMention).not.toHaveBeenCalled();
  expect(screen.getByText("Ana", { exact: false })).toBe(first);
});

test("a link to a site that nobody trusts asks, and can be trusted for good", async () => {
  const text = "[known](https://a.example.org) [new](https://bücher.example/x)";
  const trustSite = jest.fn().mockResolvedValue(undefined);
  render(
    <MarkdownLinkPromptProvider trustedSites={["example.org"]} trustSite={trustSite}>
      <ChatMarkdown>{text}</ChatMarkdown>
    </MarkdownLinkPromptProvider>,
  );
  await act(async () => fireEvent.click(screen.getByRole("link", { name: "known" })));
  expect(links.open).toHaveBeenCalledWith("https://a.example.org/");
  expect(dialogs.alert).not.toHaveBeenCalled();

  fireEvent.click(screen.getByRole("link", { name: "new" }));
  const [title, message, buttons = []] = jest.mocked(dialogs.alert).mock.calls[0] ?? [];
  expect([title, message]).toEqual([
    "Open external link?",
    "xn--bcher-kva.example\n\nhttps://xn--bcher-kva.example/x",
  ]);
  expect(buttons.map(({ text }) => text)).toEqual([
    "Cancel",
    "Always open xn--bcher-kva.example",
    "Open",
  ]);
  await act(async () => buttons[1]?.onPress?.());
  expect(links.open).toHaveBeenLastCalledWith("https://xn--bcher-kva.example/x");
  expect(trustSite).toHaveBeenCalledWith("https://xn--bcher-kva.example/x");
});

test("unsafe links are text, and images from elsewhere wait for a tap", () => {
  const text = "[bad](javascript:alert(1)) ![Chart](https://img.example/a.png)";
  render(<ChatMarkdown>{text}</ChatMarkdown>);
  expect(screen.queryByRole("link")).toBeNull();
  expect(document.querySelector("img")).toBeNull();
  fireEvent.click(screen.getByRole("button", { name: "Chart, img.example" }));
  expect(document.querySelector("img")?.src).toBe("https://img.example/a.png");
});

test("links to one site share one icon, which is asked for when the text is complete", async () => {
  jest.useFakeTimers();
  // What stands in front of a site could tell it what a bot knows.
  const text =
    "https://site.example/a https://my-pin-is-4711.site.example/b [c](https://site.example/c)";
  const load = jest.fn().mockResolvedValueOnce({ icon: null, retry: true });
  load.mockResolvedValue({ icon: "https://icons.example/1.png" });
  const favicons = { endpoint: "https://api.example", load, globe: () => null };
  const markdown = (streaming: boolean) => (
    <LinkFaviconsContext value={favicons}>
      <ChatMarkdown streaming={streaming}>{text}</ChatMarkdown>
    </LinkFaviconsContext>
  );
  const { rerender } = render(markdown(true));
  expect(load).not.toHaveBeenCalled();
  rerender(markdown(false));
  expect(load.mock.calls).toEqual([["https://site.example"]]);
  await act(() => jest.advanceTimersByTimeAsync(10_000));
  expect(load).toHaveBeenCalledTimes(2);
  expect(document.querySelectorAll("img")).toHaveLength(3);
  jest.useRealTimers();
});
