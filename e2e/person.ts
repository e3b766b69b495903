/**
 * Somebody who uses the app. Each test has a person of its own, who finds the bots, chats and months
 * of messages of the demo, so tests run side by side and none sees what another has done.
 */
import { randomUUID } from "node:crypto";
import { test as base, expect, type Page } from "@playwright/test";
import type { ProcedureInput, ProcedurePath, ProcedureReply } from "@/contract/procedures/types";
import { startNetwork } from "./network";

const PASSWORD = "tuvi-demo-1";

export interface Person {
  email: string;
  password: string;
  token: string;
  /** Asks the server as another device of this person would. */
  call<P extends ProcedurePath>(
    procedure: P,
    input?: ProcedureInput<P>,
  ): Promise<ProcedureReply<P>>;
  /** The address of the chat with a bot or a group, in any space. */
  chat(name: string, more?: Record<string, string>): Promise<string>;
}

async function signUp(server: string): Promise<Person> {
  const email = `demo+${randomUUID()}@tuvi.test`;
  const signedUp = await fetch(`${server}/api/auth/sign-up/email`, {
    method: "POST",
    headers: { "content-type": "application/json", origin: "tuvi://" },
    body: JSON.stringify({ email, password: PASSWORD, name: "Ana" }),
  });
  const token = decodeURIComponent(signedUp.headers.get("set-auth-token") ?? "");
  const call: Person["call"] = async (procedure, input) => {
    const reply = await fetch(`${server}/rpc/${procedure}`, {
      method: "POST",
      headers: { "content-type": "application/json", authorization: `Bearer ${token}` },
      body: JSON.stringify({ json: input ?? {} }),
    });
    if (!reply.ok) throw new Error(`${procedure}: ${await reply.text()}`);
    return (await reply.json()).json;
  };
  return {
    ...{ email, password: PASSWORD, token, call },
    async chat(name, more) {
      const { spaces } = await call("spaces/list");
      for (const { id: spaceId, bots, groups } of spaces) {
        const bot = bots.find((each) => each.name === name);
        const group = groups.find((each) => each.name === name);
        if (bot) return `/thread?${new URLSearchParams({ botId: bot.id, spaceId, ...more })}`;
        if (group) {
          return `/group-thread?${new URLSearchParams({ groupId: group.id, spaceId, ...more })}`;
        }
      }
      throw new Error(`There is no chat with ${name}`);
    },
  };
}

interface Options {
  person: Person;
  /** A way to the server that can be cut. */
  network: Awaited<ReturnType<typeof startNetwork>>;
  /** Off for whoever comes to a device for the first time. */
  signedIn: boolean;
  language: string;
}

/** Pages and further contexts open as a device on which the person has signed in. */
export const test = base.extend<Options>({
  signedIn: [true, { option: true }],
  language: ["en", { option: true }],
  person: async ({ baseURL }, use) => use(await signUp(baseURL ?? "")),
  network: async ({ baseURL }, use) => {
    const network = await startNetwork(baseURL ?? "");
    await use(network);
    network.stop();
  },
  storageState: async ({ baseURL, person, signedIn, language }, use) => {
    const stored = {
      "tuvi.uiLocale": language,
      "tuvi.responseStreaming": "on",
      ...(signedIn && { "tuvi.session_token": person.token }),
    };
    const localStorage = Object.entries(stored).map(([name, value]) => ({ name, value }));
    await use({ cookies: [], origins: [{ origin: baseURL ?? "", localStorage }] });
  },
});

export { expect };

export async function write(page: Page, text: string) {
  await page.getByRole("textbox", { name: /^Message / }).fill(text);
  await page.getByRole("button", { name: "Send", exact: true }).click();
}
