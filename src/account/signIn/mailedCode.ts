/** Whoever reads the mail with the code may find this app ended, and goes on from here. Without the password. */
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
