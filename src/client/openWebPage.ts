import { links } from "@/platform/links";
import { refuseToChild } from "./session/childSession";

/** Servers, bots and other people name addresses. Only web pages among them are opened. */
export function isWebAddress(address: string): boolean {
  try {
    return /^https?:$/.test(new URL(address).protocol);
  } catch {
    return false;
  }
}

/** Fails for any other address, and when no app takes it. */
export async function openWebPage(address: string): Promise<void> {
  if (!isWebAddress(address)) throw new Error("Not a web link.");
  refuseToChild();
  await links.open(address);
}
