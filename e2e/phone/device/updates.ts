/** The system's half of the app's updates: asks where they are, and keeps newer code for the next start. */
import { type Code, INSTALLED, type NetworkAnswer, type Start, type World } from "./world";

async function textOf({ body }: NetworkAnswer): Promise<string> {
  const decoder = new TextDecoder();
  let text = "";
  for await (const piece of body) text += decoder.decode(piece, { stream: true });
  return text;
}

export function updatesModule(world: World, { updatesFrom }: Start) {
  const { code = INSTALLED, memory } = world;
  const ask = async (url: string) => {
    const headers: [string, string][] = [["expo-runtime-version", code.runtimeVersion]];
    return textOf(await world.request(url, { method: "GET", headers, body: undefined }).answer);
  };
  const newer = async (): Promise<Code | undefined> => {
    const manifest = await ask(updatesFrom ?? "");
    const found: Code | undefined = manifest ? JSON.parse(manifest) : undefined;
    return found && found.createdAt > code.createdAt ? found : undefined;
  };

  return {
    isEnabled: updatesFrom !== undefined,
    isEmbeddedLaunch: code === INSTALLED,
    isEmergencyLaunch: false,
    ...(updatesFrom && { updateId: code.id, commitTime: Date.parse(code.createdAt) }),
    channel: "",
    manifestString: null,
    runtimeVersion: updatesFrom ? code.runtimeVersion : "",
    launchDuration: 0,
    emergencyLaunchReason: null,
    initialContext: {},
    checkForUpdateAsync: async () => ({ isAvailable: (await newer()) !== undefined }),
    fetchUpdateAsync: async () => {
      const found = await newer();
      if (found) memory.codes.push({ ...found, script: await ask(found.url ?? "") });
      return { isNew: found !== undefined };
    },
    reload: async () => world.reload?.(),
  };
}
