/** The passkeys of the signed-in account. */
import { cannotContinue } from "@/client/auth/authFlow";
import { currentApiBase } from "@/client/server/apiBase";
import { authHeaders } from "@/client/server/requestContext";
import { askServer } from "./requests";

export interface Passkey {
  id: string;
  name: string | null;
  createdAt: string;
}

const ask = async (path: string, body?: object) =>
  askServer(currentApiBase(), `passkey/${path}`, {
    headers: await authHeaders(),
    ...(body && { body }),
  });

export async function listPasskeys(): Promise<Passkey[]> {
  const { body } = await ask("list-user-passkeys");
  if (!Array.isArray(body)) throw cannotContinue();
  return body.flatMap(readPasskey);
}

function readPasskey(record: unknown): Passkey[] {
  const { id, name, createdAt } = (record ?? {}) as Record<keyof Passkey, unknown>;
  if (typeof id !== "string") return [];
  const isNamed = typeof name === "string" && name.trim() !== "";
  return [
    { id, name: isNamed ? name : null, createdAt: typeof createdAt === "string" ? createdAt : "" },
  ];
}

export const renamePasskey = async (id: string, name: string) =>
  void (await ask("update-passkey", { id, name }));

export const deletePasskey = async (id: string) => void (await ask("delete-passkey", { id }));
