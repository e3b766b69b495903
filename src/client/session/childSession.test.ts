import { links } from "@/platform/links";
import { beginAuthFlow } from "../auth/authFlow";
import { openWebPage } from "../openWebPage";
import { setChildSessionActive } from "./childSession";

test.each([
  ["a web page", () => openWebPage("https://example.com")],
  ["a sign-in elsewhere", async () => beginAuthFlow().check()],
])("%s that the parent asked for doesn't open over the child's screen", async (_, open) => {
  jest.spyOn(links, "open").mockResolvedValue();
  await expect(open()).resolves.toBeUndefined();
  setChildSessionActive(true);
  await expect(open()).rejects.toThrow();
  setChildSessionActive(false);
});
