/** What bots ask for, as the server has it. */
import { expect } from "@playwright/test";
import type { ProcedureInput } from "@/contract/procedures/types";
import type { Person } from "../server/dev/signUpPerson";
import { SOON } from "./speech";

export type Chat = ProcedureInput<"threads/get">;

/** What the server wants to know of an address that leads to a chat. */
export const chatOf = (address: string) =>
  Object.fromEntries(
    [...new URLSearchParams(address.split("?")[1])].filter(([key]) => key !== "spaceId"),
  ) as Chat;

/** What came of each question for leave in a chat, the oldest first. */
export async function answers(person: Person, chat: Chat) {
  const { messages } = await person.call("threads/get", chat);
  const asked = messages.flatMap(({ blocks }) => blocks.filter((block) => block.kind === "ask"));
  return asked.map(({ answer, status }) => answer ?? status);
}

export const latestAnswer = async (person: Person, chat: Chat) =>
  (await answers(person, chat)).at(-1);

/** Lets a bot ask, from another device. */
export async function ask(person: Person, chat: Chat, text = "approve") {
  await person.call("threads/send", { ...chat, text, clientNonce: crypto.randomUUID() });
  await expect.poll(() => latestAnswer(person, chat), SOON).toBe("pending");
}
