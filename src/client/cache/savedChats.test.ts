import { secureStorage } from "@/platform/secureStorage";
import { currentApiBase } from "../server/apiBase";
import { selectSpace } from "../server/spaceSelection";
import { currentSessionGeneration } from "../session/sessionGeneration";
import { saveSessionToken } from "../session/sessionToken";
import { saveVerifiedIntegrationsScope } from "../session/verifiedScope";
import { savedChatsScope } from "./savedChats";

test("whose chats are saved is read once for each session and space, and never taken over", async () => {
  await saveSessionToken("ada");
  await selectSpace("home");
  const scope = { apiBase: currentApiBase(), userId: "ada", spaceId: "home", selectionId: "home" };
  await saveVerifiedIntegrationsScope(currentSessionGeneration(), scope);
  expect(await savedChatsScope()).toMatchObject(scope);

  const read = jest.spyOn(secureStorage, "get");
  expect(await savedChatsScope()).toMatchObject(scope);
  expect(read).not.toHaveBeenCalled();

  await selectSpace("work");
  expect(await savedChatsScope()).toMatchObject({ userId: "ada", spaceId: "work" });
  await saveSessionToken("bob");
  expect(await savedChatsScope()).toBeNull();
});
