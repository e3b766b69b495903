/** The demo's family, in the hands of its parent on another device. */
import type { Person } from "../server/dev/signUpPerson";
import { KIDS_CONSENT_VERSION } from "../src/contract/kids/kidsValues";

export const FAMILY_PIN = "246810";

export async function childNamed({ call }: Person, name: string): Promise<string> {
  const child = (await call("kids/summary")).profiles.find((each) => each.name === name);
  if (!child) throw new Error(`There is no child named ${name}`);
  return child.id;
}

export async function pairingCode(person: Person, name: string): Promise<string> {
  const profileId = await childNamed(person, name);
  return (await person.call("kids/pairing/create", { profileId })).code;
}

/** Deletes a child, which also ends its sessions. */
export async function removeChild(person: Person, name: string) {
  const profileId = await childNamed(person, name);
  await person.call("kids/profile/delete", { profileId, confirmName: name });
}

/** Adds a child of twelve years. The first child needs a PIN for the family. */
export const addChild = ({ call }: Person, name: string, pin?: string) =>
  call("kids/profile/create", {
    name,
    birthYear: new Date().getFullYear() - 12,
    avatarId: "coruja",
    colorKey: "#10B981",
    guardianConsent: { version: KIDS_CONSENT_VERSION, attestedAdult: true, deepseekDirect: false },
    pin,
  });
