/** Somebody new, who finds the demo's bots, chats and months of messages in an account of their own. */
import { randomUUID } from "node:crypto";
import type { ProcedureInput, ProcedurePath, ProcedureReply } from "@/contract/procedures/types";

export interface Person {
  email: string;
  password: string;
  token: string;
  /** Asks the server as another device of this person would. */
  call<P extends ProcedurePath>(
    procedure: P,
    input?: ProcedureInput<P>,
  ): Promise<ProcedureReply<P>>;
  /** The app's path to the chat with a bot or a group, in whichever space it is. */
  chat(name: string, more?: Record<string, string>): Promise<string>;
}

const PASSWORD = "tuvi-demo-1";

/** Whose address doesn't begin with "demo" finds an empty account. */
export async function signUpPerson(server: string, beginning = "demo+"): Promise<Person> {
  const email = `${beginning}${randomUUID()}@tuvi.test`;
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
  const chat: Person["chat"] = async (name, more) => {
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
  };
  return { email, password: PASSWORD, token, call, chat };
}
