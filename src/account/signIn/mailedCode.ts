/**
 * What the sign-in screen needs to go on with a code that was mailed, since Android may end the app
 * while the mail is read. The password is not kept.
 */
import { createReturnNote } from "@/client/returnNote";
import { isText, oneOf, orAbsent, recordOf } from "@/shared/records/recordOf";

export interface MailedCode {
  mode: "in" | "up";
  email: string;
  name: string;
  invite?: string | undefined;
}

export const mailedCodeNote = createReturnNote<MailedCode>(
  "tuvi.mailed_code",
  recordOf({
    mode: oneOf(["in", "up"]),
    email: isText,
    name: isText,
    invite: orAbsent(isText),
  }),
);
