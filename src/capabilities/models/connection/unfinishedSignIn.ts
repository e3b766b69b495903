/** The sign-in that is under way at a provider. Android may end the app while its page is open. */
import { createReturnNote } from "@/client/returnNote";
import { isRecord } from "@/shared/records/recordOf";
import type { ModelLogin } from "./modelSignInCalls";

interface Unfinished {
  /** Whose connection it makes, and which one. */
  place: string;
  login: ModelLogin;
  endsAt: number;
}

const note = createReturnNote(
  "tuvi.model_sign_in",
  (value): value is Unfinished => isRecord(value) && isRecord(value.login),
);

export const forgetSignIn = note.forget;

export function keepSignIn(place: string, login: ModelLogin) {
  const lastsMs = login.expiresInSeconds * 1_000;
  return note.keep({ place, login, endsAt: Date.now() + lastsMs }, lastsMs);
}

export async function unfinishedSignIn(place: string): Promise<ModelLogin | undefined> {
  const kept = await note.read();
  if (kept?.place !== place) return undefined;
  return { ...kept.login, expiresInSeconds: (kept.endsAt - Date.now()) / 1_000 };
}
