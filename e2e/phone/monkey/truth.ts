/** Another device of the same person: it says what the server holds, and does things by itself. */
import type { Person as Account } from "../../../server/dev/signUpPerson";

export interface Chat {
  id: string;
  kind: "bot" | "group";
  spaceId: string;
  name: string;
}

export type Deed =
  "write" | "rename" | "archive" | "restore" | "clear" | "delete" | "read" | "unread";

interface Message {
  role: string;
  seq: number;
  blocks: { kind: string; text?: string }[];
}

export class Truth {
  private token = "";
  /** All chats by every name that they have had. Several may have had the same. */
  readonly known = new Map<string, Set<string>>();
  chats: Chat[] = [];

  constructor(
    private readonly server: string,
    private readonly account: Account,
  ) {}

  /** This device has a session of its own, as the phone may end its own, and all others. */
  async signIn(): Promise<boolean> {
    const { email, password } = this.account;
    const reply = await fetch(`${this.server}/api/auth/sign-in/email`, {
      method: "POST",
      headers: { "content-type": "application/json", origin: "tuvi://" },
      body: JSON.stringify({ email, password }),
    });
    this.token = decodeURIComponent(reply.headers.get("set-auth-token") ?? "");
    return reply.ok && this.token !== "";
  }

  // biome-ignore lint/suspicious/noExplicitAny: answers of any procedure
  async call(procedure: string, input: object = {}, spaceId?: string, again = true): Promise<any> {
    const reply = await fetch(`${this.server}/rpc/${procedure}`, {
      method: "POST",
      headers: {
        "content-type": "application/json",
        authorization: `Bearer ${this.token}`,
        ...(spaceId && { "x-tuvi-space-id": spaceId }),
      },
      body: JSON.stringify({ json: input }),
    });
    if (reply.status === 401 && again && (await this.signIn())) {
      return this.call(procedure, input, spaceId, false);
    }
    if (!reply.ok) throw new Error(`${procedure}: ${reply.status} ${await reply.text()}`);
    return (await reply.json()).json;
  }

  /** Empty where everything shall be well again. */
  async setFaults(faults: object[]) {
    await fetch(`${this.server}/dev/faults`, { method: "POST", body: JSON.stringify(faults) });
  }

  async refresh(): Promise<Chat[]> {
    const { spaces } = await this.call("spaces/list");
    this.chats = spaces.flatMap(
      ({ id: spaceId, bots, groups }: Record<string, { id: string; name: string }[]>) => [
        ...(bots ?? []).map(({ id, name }) => ({ id, name, spaceId, kind: "bot" })),
        ...(groups ?? []).map(({ id, name }) => ({ id, name, spaceId, kind: "group" })),
      ],
    ) as Chat[];
    for (const { name, id } of this.chats) {
      this.known.set(name, (this.known.get(name) ?? new Set()).add(id));
    }
    return this.chats;
  }

  /** A chat that was renamed in another run is known by its first word. */
  chat(name: string): Chat | undefined {
    const [word = name] = name.split(" ");
    const isLike = (each: Chat) => each.name === word || each.name.startsWith(`${word} `);
    return this.chats.find((each) => each.name === name) ?? this.chats.find(isLike);
  }

  targetOf = ({ id, kind }: Chat): Record<string, string> =>
    kind === "bot" ? { botId: id } : { groupId: id };

  isNamed = (id: string, name: string) => this.known.get(name)?.has(id) === true;

  /** What the user has written in a chat, in order. */
  async written(chat: Chat): Promise<string[]> {
    const texts: string[] = [];
    let before: number | null | undefined;
    while (before !== null) {
      const input = { ...this.targetOf(chat), ...(before !== undefined && { before }) };
      const page = await this.call("threads/messages", input, chat.spaceId);
      const found = (page.messages as Message[])
        .filter(({ role }) => role === "user")
        .map(({ blocks }) => blocks.map(({ text = "" }) => text).join("\n"));
      texts.unshift(...found);
      before = page.olderCursor;
    }
    return texts;
  }

  /** Says whether the deed could be done. */
  async act(deed: Deed, name: string, text: string): Promise<boolean> {
    const chat = this.chat(name);
    try {
      if (deed === "restore") await this.restoreAll();
      else if (chat) await this.change(chat, deed, text);
      else return false;
    } catch {
      return false;
    } finally {
      await this.refresh();
    }
    return true;
  }

  private async restoreAll() {
    for (const { id } of await this.call("bots/listArchived")) {
      await this.call("bots/restore", { botId: id });
    }
  }

  private async change(chat: Chat, deed: Exclude<Deed, "restore">, text: string) {
    const target = this.targetOf(chat);
    const things = chat.kind === "bot" ? "bots" : "groups";
    const name = `${chat.name.split(" ")[0]} ${text}`;
    const [procedure, more]: [string, object?] = {
      write: ["threads/send", { text: `${text} hi` }] as [string, object],
      rename: [`${things}/update`, { name }] as [string, object],
      archive: [`${things}/archive`] as [string],
      clear: ["threads/clear"] as [string],
      delete: [`${things}/remove`] as [string],
      read: ["threads/markRead"] as [string],
      unread: ["threads/markUnread"] as [string],
    }[deed];
    await this.call(procedure, { ...target, ...more }, chat.spaceId);
  }
}
