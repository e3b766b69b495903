/**
 * Changing a password and deleting an account end the session on the server. Where the answer gets
 * lost, or the app ends before it, this note tells later why the server refuses the session.
 */
import { files } from "@/platform/files";
import { isId, isText, oneOf, orAbsent, recordOf } from "@/shared/records/recordOf";
import { createStore } from "@/shared/state/store";
import { draftFolder } from "../cache/draftFolder";
import { isSameOwner, type OutboxOwner } from "../outbox/outboxOwner";
import { removeSends } from "../outbox/outboxStore";
import { createReturnNote } from "../returnNote";
import { loadSessionToken } from "../session/sessionToken";
import { getSignedIn } from "./requests";

interface Change {
  kind: "password" | "deletion";
  /** Whose texts go with the account. */
  owner?: OutboxOwner | undefined;
}

const note = createReturnNote<Change>(
  "tuvi.unconfirmed_change",
  recordOf({
    kind: oneOf(["password", "deletion"]),
    owner: orAbsent(recordOf({ apiBase: isText, userId: isId })),
  }),
);
const LASTS_MS = 30 * 86_400_000;

export const unconfirmedChange = {
  begin: (change: Change) => note.keep(change, LASTS_MS),
  settle: note.forget,
  /** Whether the answer to such a change is missing. */
  isMissing: async (kind: Change["kind"]) => (await note.read())?.kind === kind,
};

/** Why the last session ended, if its user didn't end it. */
export const sessionEnd = createStore<Change["kind"] | "elsewhere" | undefined>(undefined);

/** To be asked when the server has refused the session. */
export async function explainSessionEnd(): Promise<void> {
  const change = await note.read();
  await note.forget();
  if (change?.kind === "deletion") removeTexts(change.owner);
  sessionEnd.set(change?.kind ?? "elsewhere");
}

/** A session that still counts proves that nothing has come of the change. */
export async function settleWhileSignedIn(): Promise<void> {
  if (!(await note.read()) || !(await loadSessionToken())) return;
  const { response, body } = await getSignedIn("get-session");
  if (response.ok && (body as { user?: unknown } | null)?.user) await note.forget();
}

/** All that somebody has written here and not sent. */
export function removeTexts(owner: OutboxOwner | null | undefined) {
  if (!owner) return;
  removeSends((send) => isSameOwner(send, owner));
  try {
    files.remove(draftFolder(owner));
  } catch {}
}
