/** The password of the account, for a parent who has forgotten the family PIN. */
import { fetchAccountSecurity } from "@/client/auth/account";
import { postSignedIn } from "@/client/auth/requests";
import { kidsCopy } from "@/shared/kids/kidsCopy";
import { type PinAnswer, pinRefusal, pinText } from "../familyPin";

export type PasswordAnswer = PinAnswer | "mailed";

/** A child may hold the parent's mailbox, so a password that came from there proves nothing. */
export async function checkPassword(password: string): Promise<PasswordAnswer> {
  try {
    const { response } = await postSignedIn("confirm-identity", { password });
    if (!response.ok) return pinRefusal(response);
    const { passwordFromMail } = await fetchAccountSecurity();
    return passwordFromMail ? "mailed" : "right";
  } catch (failure) {
    return pinRefusal(failure);
  }
}

export const passwordText = (answer: PasswordAnswer): string | undefined =>
  ({
    right: undefined,
    wrong: kidsCopy.forgot.wrongPassword,
    locked: pinText("locked"),
    offline: kidsCopy.lock.offline,
    failed: kidsCopy.states.error,
    mailed: kidsCopy.lock.mailed,
  })[answer];
