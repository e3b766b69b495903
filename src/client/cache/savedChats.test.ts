import { secureStorage } from "@/platform/secureStorage";
import { currentApiBase } from "../server/apiBase";
import { selectSpace } from "../server/spaceSelection";
import { currentSessionGeneration } from "../session/sessionGeneration";
import { saveSessionToken } from "../session/sessionToken";
import { saveVerifiedIntegrationsScope } from "../session/verifiedScope";
import { readSavedFile, SAVED_CHATS, writeSavedFile } from "./savedChatFiles";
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

test("the chats that were saved last are kept, and the inbox", async () => {
  await selectSpace("home");
  const own = { userId: "ada", spaceId: "home", selectionId: "home", namespace: "a-1" };
  const sessionGeneration = currentSessionGeneration();
  const scope = { ...own, apiBase: currentApiBase(), sessionGeneration };
  const save = (target: string) => writeSavedFile(scope, target, {});
  save("inbox");
  for (let chat = 0; chat < SAVED_CHATS; chat += 1) save(`bot:${chat}`);
  save("bot:0");
  save("bot:new");
  const isKept = (target: string) => readSavedFile(scope, target) !== null;
  expect(["inbox", "bot:0", "bot:1", "bot:2", "bot:new"].map(isKept)).toEqual([
    true,
    true,
    false,
    true,
    true,
  ]);
});
